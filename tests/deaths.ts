/** The app is killed at a chosen moment, and from then on nothing reaches the phone's store or a server. */
import type { FocusStep } from '../game/scenes/focus/FocusManager';
import { collectsStickers, declines } from './goesTo';
import type { Player } from './Player';

export interface Death {
  /** Step of the way from the last word to the map, counted from 0. */
  step: number;
  /** Put away while the step runs, the app may still write what it has. Otherwise it is gone as the step begins. */
  isWarned: boolean;
}

export interface Ending {
  /** How many the way has. */
  steps: number;
  /** What the board showed when the way began, with "?" for a cell without its letter. */
  shown: string[];
  /** What it should show. */
  field: readonly string[];
  app: 'alive' | 'dying' | 'dead';
}

/** Runs in the page: follows the next ending of a level. */
function watchEnding(death?: Death): void {
  const { focusManager, Scenes, WordGameSceneComponent, Board } = vandrel;
  const { display } = focusManager;
  globalThis.ending = undefined;
  let isStopped = false;
  const die = () => {
    Object.assign(Storage.prototype, { setItem() {}, removeItem() {} });
    // The page lives until it is opened again, and would tell the server of a level that the phone has never stored.
    XMLHttpRequest.prototype.send = () => {};
    ending!.app = 'dead';
  };
  const putAway = () => {
    isStopped = true;
    phone.setForeground(false);
    // The bridge hands the last writes over.
    setTimeout(die, 200);
  };
  const endanger =
    (step: FocusStep, index: number): FocusStep =>
    (next) => {
      if (index === death?.step) {
        ending!.app = 'dying';
        isStopped = !death.isWarned;
        if (isStopped) die();
        else setTimeout(putAway);
      }
      if (!isStopped) step(next);
    };
  focusManager.display = (options) => {
    if (options.focus !== 'ChangeOutcome') return display.call(focusManager, options);
    focusManager.display = display;
    const steps = options.actions as FocusStep[];
    const { grid, board } = Scenes.GetSceneComponent(WordGameSceneComponent)!.boardView;
    const read = (row: number, column: number) => {
      const cell = grid.getCell(row, column, Board.LETTER_LAYER);
      const tiles = (cell?.children ?? []) as unknown as { letter: { getString(): string } }[];
      return cell ? tiles.map(({ letter }) => letter.getString().toLowerCase()).join('') || '?' : '.';
    };
    const { field } = board;
    const shown = field.map((letters, row) => [...letters].map((_, column) => read(row, column)).join(''));
    globalThis.ending = { steps: steps.length, shown, field, app: 'alive' };
    focusManager.display({ ...options, actions: steps.map(endanger) });
  };
}

/** Before the level is won. */
export async function awaitsEnding(player: Player, death?: Death): Promise<void> {
  await player.waitFor('waits for the game', () => globalThis.vandrel?.allInitialized, null);
  await player.page.evaluate(watchEnding, death);
}

/** After the last word: taps the victory away, until the app is dead or the screen is free. */
export async function seesEnding(player: Player): Promise<Ending> {
  const look = () => {
    if (!globalThis.ending || ending!.app === 'dying') return undefined;
    if (ending!.app === 'dead' || !vandrel.focusManager.findFocus('ChangeOutcome')) return { ending };
    const window = vandrel.focusManager.currentWindow();
    if (window instanceof vandrel.StickersRewardWindow) return { hasPack: true };
    const isReady = window && !window.closed && vandrel.focusManager.checkEventNode(window);
    if (isReady && window.name === 'ratewindow') return { isAskedToRate: true };
    const spot = eyes.sees('Level complete!') && eyes.findControl('Tap to continue');
    return spot ? { spot } : undefined;
  };
  for (;;) {
    const { ending, hasPack, isAskedToRate, spot } = await player.waitFor('sees the level end', look, null);
    if (ending) return ending;
    if (hasPack) await collectsStickers(player);
    else if (isAskedToRate) await declines(player);
    else await player.page.touchscreen.tap(spot!.x, spot!.y);
  }
}

declare global {
  var ending: Ending | undefined;
}
