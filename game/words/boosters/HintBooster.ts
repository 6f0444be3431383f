import { EMPTY_FUNCTION } from '../../core/callbacks';
import { Booster } from '../../levels/boosters/Booster';
import { Boosters, registerBooster } from '../../levels/boosters/Boosters';
import { BOOSTER_TYPES } from '../../levels/boosters/boosterTable';
import { Forces } from '../../tutorials';
import { vandrel } from '../../vandrel';
import { HintButtonBooster } from './HintButtonBooster';

declare module '../../core/config' {
  interface Availables {
    HINT_BOOSTER: Availability;
  }
}

interface Position {
  row: number;
  column: number;
}

/** The letter flies to its cell, and the word that it may complete waits for it. */
const FLIGHT_MS = 800;

/** Opens one cell. */
export class HintBooster extends Booster {
  /** Also a prize of its own, which takes nothing from the player. */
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

registerBooster(Boosters.TYPE_HINT, {
  model: HintBooster,
  type: BOOSTER_TYPES.CHEAP,
  available: 'HINT_BOOSTER',
  limit: 'booster_1',
  force: Forces.FREE_HINT_FORCE,
  icon: { large: 'hint_icon_png', small: 'hint_icon_png' },
  createButton: (booster, views) => new HintButtonBooster(booster, views),
});
