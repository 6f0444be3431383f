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
    return vandrel.Game.currentGame!.board.addHint(row, column);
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
