import type { UseType } from '../../levels/boosters/BaseBooster';
import { Booster } from '../../levels/boosters/Booster';
import { Boosters, registerBooster } from '../../levels/boosters/Boosters';
import { BOOSTER_TYPES } from '../../levels/boosters/boosterTable';
import { Forces } from '../../tutorials';
import { vandrel } from '../../vandrel';
import type { KeypadLetter } from '../wheel/KeypadLetter';
import { OpenLetterButtonBooster } from './OpenLetterButtonBooster';

declare module '../../core/config' {
  interface Availables {
    OPEN_LETTER_BOOSTER: Availability;
  }
}

type State = 0 | 1 | 2;

const FIRST_CELL_MS = 750;
const COLUMN_MS = 100;
const LAST_CELL_MS = 800;
const CANCEL_MS = 500;

/**
 * Opens every cell with a letter that the player chooses on the wheel. It is paid when the letter is chosen, so that who
 * changes their mind keeps their money. Raises "afterExecute" with whether the choice was cancelled.
 */
export class OpenLetterBooster extends Booster {
  static readonly INACTIVE = 0;
  /** The player is choosing. */
  static readonly ACTIVE = 1;
  /** Cells are opening, or the choice is closing. */
  static readonly ANIMATION = 2;

  state: State = OpenLetterBooster.INACTIVE;
  private useType!: UseType;
  private wasFreeAtPress = false;

  isActive(): boolean {
    return this.state === OpenLetterBooster.ACTIVE;
  }
  isAnimating(): boolean {
    return this.state === OpenLetterBooster.ANIMATION;
  }

  /** Only shows whether the player could pay. */
  override buy(): boolean {
    const { amount } = this.getPrice();
    const { user } = vandrel;
    if (user.canTakeHard(amount)) return true;
    user.onCantTakeGold(amount - user.gold);
    return false;
  }

  override execute(useType: UseType): void {
    this.useType = useType;
    this.wasFreeAtPress = this.isFreePrice;
    this.onExecute();
    this.onExecuteListener();
    vandrel.tutorial.trigger('executeOpenLetterBooster');
  }

  onExecute(): boolean {
    this.state = OpenLetterBooster.ACTIVE;
    vandrel.Game.currentGame!.keypad.chooseBoosterLetter();
    return true;
  }

  open({ symbol }: KeypadLetter): void {
    this.state = OpenLetterBooster.ANIMATION;
    if (!this.wasFreeAtPress && this.getAmount() <= 0 && !super.buy()) {
      this.afterExecute(0);
      this.trigger('afterExecute', true);
      return;
    }
    const game = vandrel.Game.currentGame!;
    const { board } = game;
    const cells = board.selectLettersPositions(symbol);
    let longest = 0;
    for (const [row, column] of cells) {
      const delay = COLUMN_MS * column + FIRST_CELL_MS;
      longest = Math.max(longest, delay);
      game.setTimeout(() => board.addHint(row, column, vandrel.Board.SPAWN_LETTER_ANIMATION), delay);
    }
    this.use(this.useType, this.wasFreeAtPress);
    // A level that ends before they have opened opens them when it is back.
    board.promised.push(...cells);
    game.saveStable();
    this.afterExecute(longest + LAST_CELL_MS);
    this.trigger('afterExecute', false);
  }

  cancel(): void {
    this.state = OpenLetterBooster.ANIMATION;
    this.afterExecute(CANCEL_MS);
    this.trigger('afterExecute', true);
  }

  /** The level has gone, and nobody chooses any more. */
  override clear(): void {
    super.clear();
    this.state = OpenLetterBooster.INACTIVE;
  }

  afterExecute(ms: number): void {
    const { counter, keypad } = vandrel.Game.currentGame!;
    counter.setTimeout(() => {
      this.state = OpenLetterBooster.INACTIVE;
      keypad.openLetterChoosed?.();
    }, ms);
  }
}

registerBooster(Boosters.TYPE_OPEN_LETTER, {
  model: OpenLetterBooster,
  type: BOOSTER_TYPES.EXPENSIVE,
  available: 'OPEN_LETTER_BOOSTER',
  limit: 'booster_3',
  force: Forces.FREE_OPEN_LETTER_FORCE,
  icon: { large: 'open_letter_icon_png' },
  createButton: (booster, scene) => new OpenLetterButtonBooster(booster, scene),
});
