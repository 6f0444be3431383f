import { Messages } from '../../bundles/Messages';
import { atOnce, type Next } from '../../core/ActionPlayer';
import { addCleaner } from '../../core/cleaners';
import type { Availability } from '../../core/config';
import { PseudoRandom } from '../../core/PseudoRandom';
import { isHighscoreGame } from '../../player/levelGame';
import { vandrel } from '../../vandrel';
import { FPS } from './FPS';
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

/** What happens between a loaded level and the first touch, under one focus. */
export function listIntroActions(game: GameBase): IntroAction[] {
  const { counter } = game;
  return [
    atOnce(() => gameplayStart(game)),
    atOnce(() => {
      if (!vandrel.config.editorMode) counter.turnOn();
      counter.inc();
    }),
    atOnce(() => {
      for (const booster of vandrel.boosters.listBoosters()) booster.onGameStarted();
    }),
    atOnce(() => showDifficultyHint(game)),
    (next, silent) => game.showScreen(next, silent),
    atOnce(() => vandrel.restoreProgress.update()),
    atOnce(() => game.trigger('beforeStartActions')),
    (next, silent) => game.showStartGameMessage(next, silent),
    atOnce(() => {
      counter.dec();
      vandrel.userStatus.reportUserAction();
    }),
    // It takes a focus of its own, and the next action waits for its end.
    atOnce(() => vandrel.tutorial.startScenario()),
    (next) => (game.levelWithTutorial() ? game.displayTutorial(next) : next()),
    (next, silent) => runAfterStartActions(game, next, silent),
  ];
}

function gameplayStart(game: GameBase): void {
  const number = game.level.getHumanReadableNumber();
  connector.platform.gameplayStart(number);
  addCleaner(game, () => connector.platform.gameplayStop(number));
}

function runAfterStartActions(game: GameBase, next: Next, silent?: boolean): void {
  if (game.level.isRegular()) FPS.active.run();
  vandrel.focusManager.compound(next, silent ? [] : game.afterStartActions);
}

/** "60 % of the players finish this level." Without an "only": of the early levels it is 75 to 95. */
function showDifficultyHint(game: GameBase): void {
  if (!game.needDifficultyHint()) return;
  const share = game.calcCompletePercent(game.level.getHumanReadableNumber());
  // "85.3" in English, "85,3" in French.
  const percent = share.toLocaleString(vandrel.settings.language);
  const message = Messages.get('StatisticsHint.Text', { percent, level: vandrel.user.getVirtualLevel() });
  // A phone held sideways has the chest beside the board, and too little height between board and wheel to read a hint.
  const isChestAbove = game.level.isBonus() && !vandrel.resolution.isHorizontal();
  vandrel.centerHint.createTextHint(message, isChestAbove ? 'aboveWheel' : 'bottom');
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
