import { Messages } from '../../bundles/Messages';
import type { Next } from '../../core/ActionPlayer';
import type { Availability } from '../../core/config';
import { PseudoRandom } from '../../core/PseudoRandom';
import { isHighscoreGame } from '../../player/levelGame';
import { vandrel } from '../../vandrel';
import type { GameBase } from './GameBase';

declare module '../../core/config' {
  interface Availables {
    STATISTICS_MINIMAL: Availability;
  }
}

/** A silent one skips what moves. */
export type IntroAction = (next: Next, silent?: boolean) => void;

/** How often a plain level begins with the hint. */
const HINT_PROBABILITY = 0.25;

/** What happens between a loaded level and the first touch, under one focus: steps that a game may override. */
const INTRO_STEPS = [
  'gameplayStartIntroAction',
  'incCounter',
  'startBoosters',
  'showScreen',
  'restoreProgressUpdate',
  'runBeforeStartActions',
  'showStartGameMessage',
  // Only now: the banner of a hard level falls across the hint's place.
  'showDifficultyHint',
  'decCounter',
  'startIntroTutorial',
  'startOldTutorial',
  'runAfterStartActions',
] as const;

export function listIntroActions(game: GameBase): IntroAction[] {
  return INTRO_STEPS.map((step) => (next, silent) => game[step](next, silent));
}

/** "60 % of the players finish this level." Without an "only": of the early levels it is 75 to 95. */
export function showDifficultyHint(game: GameBase): void {
  const share = game.calcCompletePercent(game.level.getHumanReadableNumber());
  // "85.3" in English, "85,3" in French.
  const percent = share.toLocaleString(vandrel.settings.language);
  const message = Messages.get('StatisticsHint.Text', { percent, level: vandrel.user.getVirtualLevel() });
  vandrel.centerHint.createTextHint(message, 'bottom');
}

export function needDifficultyHint(game: GameBase): boolean {
  const { tutorial, user, config } = vandrel;
  const { level } = game;
  if (tutorial.getAvailableScenario() || game.levelWithTutorial() || isHighscoreGame()) return false;
  if (!(level.isRegular() || level.isHard())) return false;
  if (config.type === 'board' && !game.savedGame.empty) return false;
  if (!user.checkAvailable(config.availables.STATISTICS_MINIMAL)) return false;
  return level.isHard() || PseudoRandom.mathRandom() < HINT_PROBABILITY;
}
