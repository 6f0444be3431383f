/*
 * Lets tiles rise and sink over the cells of a word, letter by letter, at intervals. The view's
 * scheduler drives it, and each wave first checks whether the game has an outcome or the board is
 * complete, in which case the schedule ends.
 */
import {
  CallFunc,
  DelayTime,
  easeSineInOut,
  FadeTo,
  MoveBy,
  RemoveSelf,
  Sequence,
  Spawn,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { Cell } from '../../levels/model/LevelEntry';
import { vandrel } from '../../vandrel';
import { BOARD_STYLE, type BoardGrid } from './BoardGrid';
import type { BoardView } from './BoardView';

const FIRST_SECONDS = 2;
const NEXT_SECONDS = 10;
const LETTER_SECONDS = 0.1;
const RISE_SECONDS = 0.2;
/** Under what lies in the cell. */
const ZORDER = 5;

/** A wave runs over the last word now and then, until it is found. */
export function animateLastWord(view: BoardView, cells: readonly Cell[]): void {
  const { board, grid } = view;
  const runWave = () => {
    if (board.game.outcome || board.isComplete()) {
      view.unschedule(runWave);
      return;
    }
    vandrel.effects.fire('board.word.last');
    for (const [index, [row, column]] of cells.entries()) {
      addPhantom(grid, row, column, LETTER_SECONDS * index, () => board.isComplete());
    }
  };
  // The first wave comes after 2 seconds, the next ones 10 seconds apart. If the board is already
  // over at the first, the repeat still starts and stops itself at its next turn.
  view.scheduleOnce(() => {
    runWave();
    view.schedule(runWave, NEXT_SECONDS);
  }, FIRST_SECONDS);
}

/** The shine of a tile that comes up to the surface and sinks again. */
function addPhantom(
  grid: BoardGrid,
  row: number,
  column: number,
  delay: number,
  isOver: () => boolean,
): void {
  const { opacity, dy } = BOARD_STYLE.phantomLetter;
  const tile = new Sprite(bundles.letters?.frames.letter_bg_png);
  tile.setOpacity(0);
  grid.putInCell(row, column, tile, ZORDER);
  const move = (y: number, to: number) =>
    new Spawn(
      new MoveBy(RISE_SECONDS, { x: 0, y }).easing(easeSineInOut()),
      new FadeTo(RISE_SECONDS, to).easing(easeSineInOut()),
    );
  const rise = () => {
    // The board may be completed during the delay, so a tile checks again before it rises. The
    // letter at index 3 waits 0.3 seconds.
    if (isOver()) tile.removeFromParent();
    else tile.runAction(new Sequence(move(dy, opacity), move(-dy, 0), new RemoveSelf()));
  };
  tile.runAction(new Sequence(new DelayTime(delay), new CallFunc(rise)));
}
