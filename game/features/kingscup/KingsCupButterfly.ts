import type { Next } from '../../core/ActionPlayer';
import { once } from '../../core/callbacks';
import { EventEmitter } from '../../core/EventEmitter';
import { PseudoRandom } from '../../core/PseudoRandom';
import type { Cell } from '../../levels/model/LevelEntry';
import { vandrel } from '../../vandrel';
import { Board } from '../../words/board/Board';
import type { Position } from '../../words/board/BoardRules';
import { WordGame } from '../../words/WordGame';
import { KingsCupButterflyView } from './KingsCupButterflyView';

interface ButterflyEvents {
  addButterfly: [...cell: Cell, silent?: boolean];
  moveButterfly: [...cell: Cell];
  hideButterfly: [];
  /** `onArrived` is due when the mark has reached its counter. */
  collectButterfly: [...cell: Cell, onArrived: Next];
}

/** Sits on a closed cell of the running level. Opening that cell scores a mark, and it flies on to another. */
export class KingsCupButterfly extends EventEmitter<ButterflyEvents> {
  /** The code of its cell. */
  static readonly KINGSCUP_BUTTERFLY = '$';

  readonly game = WordGame.currentGame!;
  readonly board = this.game.board;
  /** Places of the latest word. Its cells open one by one, and the butterfly must not be caught on each. */
  wordLettersPositions?: readonly Cell[];
  private view?: KingsCupButterflyView;

  constructor() {
    super();
    const { board } = this;
    if (!Board.unguessedLetters.includes(CODE)) Board.unguessedLetters.push(CODE);
    board.on('afterShowUp', (silent) => this.showUp(silent));
    board.on('collect', (row, column) => this.collect(row, column));
    board.on('beforeDiscover', (word) => this.setFilterForPositions(word));
    board.on('hide', () => this.trigger('hideButterfly'));
  }

  setFilterForPositions(word: string): void {
    this.wordLettersPositions = this.board.listWordIndexes(word);
  }

  showUp(silent?: boolean): void {
    const cell = this._choosePosition();
    if (!cell) return;
    this.board.addState(cell.row, cell.column, CODE);
    this.view = this.createView();
    this.trigger('addButterfly', cell.row, cell.column, silent);
  }

  /** None for a board that is on no screen. */
  createView(): KingsCupButterflyView | undefined {
    return this.board.getView() ? new KingsCupButterflyView(this) : undefined;
  }

  collect(row: number, column: number): void {
    const { board, game } = this;
    if (board.getCode(row, column) !== CODE) return;
    const next = this._choosePosition();
    vandrel.eventBus.trigger('collectKingsCupMark', 1);
    game.saveStable();
    // The level may be complete: its end waits for the last mark.
    if (!next) game.counter.inc();
    const onArrived = once(() => {
      vandrel.eventBus.trigger('kingsCupMarkArrived', 1);
      if (!next) game.counter.dec();
    });
    this.trigger('collectButterfly', row, column, onArrived);
    if (!this.view) onArrived();
    if (next) {
      board.addState(next.row, next.column, CODE);
      this.trigger('moveButterfly', next.row, next.column);
    } else this.trigger('hideButterfly');
  }

  _choosePosition(): Position | undefined {
    const opening = this.wordLettersPositions ?? [];
    const free = this.board
      .listEmptyUnguessedPositions()
      .filter(({ row, column }) => !opening.some((cell) => cell[0] === row && cell[1] === column));
    return free.length ? PseudoRandom.GET().choose(free) : undefined;
  }
}

const CODE = KingsCupButterfly.KINGSCUP_BUTTERFLY;
// The board's other codes are its own static members.
Object.assign(Board, { KINGSCUP_BUTTERFLY: CODE });
