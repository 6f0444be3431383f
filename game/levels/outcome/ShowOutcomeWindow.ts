import type { Next } from '../../core/ActionPlayer';
import { vandrel } from '../../vandrel';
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
  vandrel.focusManager.onceNoWindowsListener = next;
  new VictoryWindow(rewards);
  game.logCurrencyReward();
}

export function ShowLoseWindow(next: Next): void {
  vandrel.focusManager.onceNoWindowsListener = next;
  new LoseWindow();
}
