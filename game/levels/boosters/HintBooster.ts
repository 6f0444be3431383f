import { EMPTY_FUNCTION } from '../../core/callbacks';
import { vandrel } from '../../vandrel';
import type { UseType } from './BaseBooster';
import { Booster } from './Booster';

interface Position {
  row: number;
  column: number;
}

/** The letter flies to its cell, and the word that it may complete waits for it. */
const FLIGHT_MS = 800;

/** Opens one cell. */
export class HintBooster extends Booster {
  execute(useType: UseType): void {
    const { isFreePrice } = this;
    vandrel.tutorial.trigger('executeBooster');
    // Without a closed cell there is nothing to pay for.
    if (!this.onExecute()) return;
    this.use(useType, isFreePrice);
    this.onExecuteListener();
  }

  /** Also a prize of its own, which takes nothing from the player. Tells whether a cell has opened. */
  onExecute(): boolean {
    const position = this.findHint();
    if (position && this.addHint(position)) return true;
    this.trigger('noHintFound');
    return false;
  }

  findHint(): Position | undefined {
    return vandrel.Game.currentGame?.board.selectHintPosition();
  }

  addHint({ row, column }: Position): boolean {
    const game = vandrel.Game.currentGame!;
    const isOpened = game.board.addHint(row, column);
    if (isOpened) game.counter.setTimeout(EMPTY_FUNCTION, FLIGHT_MS);
    return isOpened;
  }
}
