import type { Next } from '../../core/ActionPlayer';
import { parseInterval } from '../../core/intervals';
import { vandrelEvents } from '../../core/vandrelEvents';
import { vandrel } from '../../vandrel';
import type { GameBase } from '../game/GameBase';
import { OUTCOMES } from './outcomes';

/** The map that the player is on. */
interface PlayedLocation {
  locationId: string | number;
  gamePlayed(game: GameBase): void;
}

const QUICK_LOSE_TIMEOUT = parseInterval('30 seconds');

/**
 * The level counts from here on. Its save goes in the same step: an app that is killed before comes back to the solved
 * board and finishes again, one that is killed after is a level further.
 */
export function SaveFinalResultsAction(game: GameBase, next: Next): void {
  const { eventBus, metrics, meta, missionManager, restoreProgress } = vandrel;
  const { level, outcome } = game;
  const isVictory = outcome === OUTCOMES.VICTORY;
  if (isVictory && level.isDailyCup()) addCupStars(game);
  if (game.rewards.boosters) metrics.logEvent(vandrelEvents.BOOSTER_CELL_RECEIVED);
  if (outcome !== OUTCOMES.GAVEUP) game.removeSave();
  if (level.isRegular()) {
    if (isVictory) announcePass(game);
    eventBus.trigger('outcome', outcome);
    meta.getSelectedLocation<PlayedLocation>()?.gamePlayed(game);
    for (const mission of missionManager.getRunningMissions()) mission.gamePlayed(game, level);
  }
  if (outcome === OUTCOMES.LOST && game.timer.getTime() < QUICK_LOSE_TIMEOUT) {
    metrics.logEvent(vandrelEvents.STATS.LEVEL_QUICK_LOSE, game.getLevelStatsParams());
  }
  restoreProgress.update();
  next();
}

function announcePass({ level }: GameBase): void {
  const { eventBus, metrics } = vandrel;
  const isHard = level.isHard();
  eventBus.trigger('taskEvent', 'PASS_LEVEL', { level: level.getHumanReadableNumber() });
  eventBus.trigger('pass_level', isHard);
  if (isHard) {
    eventBus.trigger('taskEvent', 'PASS_LEVEL_HARD');
    eventBus.trigger('pass_hardlevel');
  }
  metrics.logEvent(vandrelEvents.META_LEVEL);
}

function addCupStars(game: GameBase): void {
  const { dailyCup, eventBus, playSession } = vandrel;
  if (dailyCup) {
    dailyCup.noteWon(game.level);
    dailyCup.addAmount(game.getDailyCupStars());
    dailyCup.reload(true);
    playSession.logEventOnce(vandrelEvents.CUP_PLAYERS + dailyCup.type);
  }
  eventBus.trigger('taskEvent', 'PASS_DAILY_CUP_LEVEL');
  eventBus.trigger('pass_dailycup_level');
}
