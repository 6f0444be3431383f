import { parseInterval } from '../../core/intervals';
import { vandrelEvents } from '../../core/vandrelEvents';
import { getRunningScene } from '../../media/runningScene';
import { vandrel } from '../../vandrel';
import type { GameBase } from '../game/GameBase';
import { OUTCOMES } from './outcomes';

const { STATS, BONUS_LEVEL_FINISH } = vandrelEvents;
const MINUTE = 60000;
const MAX_MINUTES = 512;
/** Who takes longer has been away. */
const FINISH_LIMIT = parseInterval('5 minutes');

/** In the moment in which the outcome is known. The save stays until the result is stored. */
export function BeforeOutcomeAction(game: GameBase): void {
  const scene = getRunningScene();
  if (scene?.startMusicAction) {
    scene.stopAction(scene.startMusicAction);
    scene.startMusicAction = undefined;
  }
  if (!game.shouldSkipVictoryWindow()) vandrel.audio.fadeOutAndEject(0);
  vandrel.placements.run(vandrel.Placements.AFTER_GAME_FINISH);
  if (game.outcome !== OUTCOMES.LOST) game.giveLife();
  game.cancelInput();
  if (game.outcome === OUTCOMES.VICTORY) BeforeWinAction(game);
}

export function BeforeWinAction(game: GameBase): void {
  const { metrics } = vandrel;
  const { level } = game;
  const ms = game.timer.getTime();
  const parameters = game.getLevelStatsParams();
  const itemId = level.getTag() ?? 'normal';
  metrics.logEvent(STATS.LEVEL_PASSED_TIME, { ...parameters, value: calcMinutes(ms), itemId });
  if (level.isRegular()) {
    const { leftMoves } = game;
    if (leftMoves !== undefined) {
      metrics.logEvent(STATS.LEVEL_LEFT_MOVES, { ...parameters, value: leftMoves });
    }
    if (ms <= FINISH_LIMIT) metrics.logEvent(STATS.LEVEL_FINISH, parameters);
    metrics.logEvent(STATS.UNIQUE_FINISH, parameters);
    if (level.isBonus()) metrics.logEvent(BONUS_LEVEL_FINISH);
  }
  game.addBasicReward();
}

/** The next power of two. */
function calcMinutes(ms: number): number {
  let minutes = 1;
  while (minutes < MAX_MINUTES && minutes * MINUTE <= ms) minutes *= 2;
  return minutes;
}
