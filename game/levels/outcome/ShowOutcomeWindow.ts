import type { Next } from '../../core/ActionPlayer';
import { windowStep } from '../../scenes/focus/windowStep';
import { Boatswain } from '../game/Boatswain';
import type { GameBase } from '../game/GameBase';
import { LoseWindow } from '../windows/LoseWindow';
import { VictoryWindow } from '../windows/VictoryWindow';
import type { VictoryWindowRewards } from '../windows/VictoryWindowRewards';
import { OUTCOMES } from './outcomes';

/** Whoever gave up wants no window. */
export function ShowOutcomeWindow(
  game: GameBase,
  rewards: VictoryWindowRewards | undefined,
  next: Next,
): void {
  if (game.outcome === OUTCOMES.LOST) ShowLoseWindow(next);
  else if (rewards) ShowVictoryWindow(game, rewards, next);
  else {
    // The first levels follow each other without a pause.
    if (game.outcome === OUTCOMES.VICTORY)
      game.boatswain.setIntent(Boatswain.NEXT_INTENT, { interstitial: false });
    next();
  }
}

export function ShowVictoryWindow(game: GameBase, rewards: VictoryWindowRewards, next: Next): void {
  windowStep(() => new VictoryWindow(rewards))(next);
  game.logCurrencyReward();
}

export function ShowLoseWindow(next: Next): void {
  windowStep(() => new LoseWindow())(next);
}
