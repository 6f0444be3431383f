import type { Next } from '../../core/ActionPlayer';
import { isMergeGame } from '../../core/gameType';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrel } from '../../vandrel';
import type { GameBase } from '../game/GameBase';
import { OUTCOMES } from './outcomes';

export function reportScore(): void {
  const { instantTournament, scoreTracker } = vandrel;
  if (instantTournament.isAvailable()) instantTournament.reportScore();
  else scoreTracker.report();
}

/** For portals that follow the player's progress. In the app nothing leaves the device. */
export function ReportLevelOutcomeAction(game: Pick<GameBase, 'outcome'>, next: Next): void {
  reportScore();
  if (game.outcome === OUTCOMES.VICTORY) vandrel.platformLogic.reportLevelUp?.();
  else vandrel.platformLogic.reportGameOver?.();
  next();
}

/** Only games of the match-3 type tell the feed of their platform. */
export function postActivity({ level, score }: Pick<GameBase, 'level' | 'score'>): void {
  const { activities, config, Activities } = vandrel;
  if (config.type !== 'match3') return;
  const activity = { level: level.getHumanReadableNumber(), score: score.getPoints() };
  activities.send(Activities.TYPES.LVL_PASSED, activity);
}

registerPlacement('reportScore', {
  type: TRIGGERS.ONSHOW_OR_STARTUP,
  filter() {
    const { info, GAMESNACK, YOUTUBE, SAMSUNG } = connector;
    return info.source === SAMSUNG ? isMergeGame() : info.source !== GAMESNACK && info.source !== YOUTUBE;
  },
  action: reportScore,
});
