import type { Next } from '../../core/ActionPlayer';
import type { Cell } from '../../levels/model/LevelEntry';
import type { Reward } from '../../player/rewards/Reward';
import type { OpenLetterOptions } from './Board';

/** What the board tells its view. The level waits for each `done`. */
export interface BoardEvents {
  /** `fill` puts letters, coins and stars on the board. */
  showUp: [fill: Next, silent?: boolean];
  showUpLetters: [];
  showUpCoins: [];
  showUpStars: [];
  afterShowUp: [silent?: boolean];
  hide: [done: Next];

  addCoin: [...cell: Cell];
  addStar: [...cell: Cell];
  collect: [...cell: Cell];
  collectCoin: [...cell: Cell, reward: Reward];
  collectStar: [...cell: Cell];

  openLetter: [...cell: Cell, options: OpenLetterOptions, done: Next];
  beforeDiscover: [word: string];
  afterDiscover: [word: string, isComplete: boolean, done?: Next];
  alreadyDiscovered: [cells: Cell[]];
  lastWord: [cells: Cell[]];

  highlightLetter: [...cell: Cell];
  clearHighlight: [];
  setColumnsAmount: [amount: number];
}
