import type { Next } from '../../core/ActionPlayer';
import { EMPTY_FUNCTION, wait } from '../../core/callbacks';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { Cell } from '../../levels/model/LevelEntry';
import { Reward } from '../../player/rewards/Reward';
import { vandrel } from '../../vandrel';
import type { WordGame } from '../WordGame';
import type { KeypadLetter } from '../wheel/KeypadLetter';
import { BoardRules } from './BoardRules';
import { scatterStars } from './scatterStars';

/** How a letter comes into its cell. */
type LetterAnimation = 0 | 1 | 2;

export interface OpenLetterOptions {
  type?: LetterAnimation;
  /** From the save: it counts for nothing. */
  saved?: boolean;
  silent?: boolean;
  /** The wheel's letter that flies, and its place in the word. */
  keypadLetter?: KeypadLetter;
  index?: number;
}

const LETTER_POINTS = 10;
const HINT_MS = 800;
/** What a coin on a cell is worth. */
export const BOARD_COIN = 1;

/**
 * The board of a running level. The view follows its events; where one brings a call-back, the view calls it when the
 * movement has ended, and the level waits for that.
 */
export class Board extends BoardRules {
  static readonly DISCOVER_LETTER_ANIMATION = 0;
  static readonly HINT_LETTER_ANIMATION = 1;
  static readonly SPAWN_LETTER_ANIMATION = 2;
  /** Layers of a cell's nodes. */
  static readonly PLACEHOLDER_LAYER = 0;
  static readonly LETTER_LAYER = 1;
  static readonly ANIMATION_LAYER = 2;
  /** Flight of a collected star, in milliseconds. */
  static readonly FLIGHT_DURATION = 700;
  /** By layout. */
  static readonly MAX_SCALE = [1.1, 1.1, 1.3];

  /** Set by the view. */
  getView: () => unknown = () => undefined;

  constructor(
    readonly game: WordGame,
    foundWords: readonly string[],
    hints?: readonly Cell[],
    /** Cells that are paid for, and open in a moment. */
    readonly promised: Cell[] = [],
  ) {
    super(game.levelContent, game.level.isHard(), foundWords, hints);
    const hasDuplicates = this.words.length < game.levelContent.words.length;
    if (hasDuplicates && vandrel.config.debugMode) throw new Error('Duplicate board words');
  }

  get level(): WordGame['level'] {
    return this.game.level;
  }
  get levelContent(): WordGame['levelContent'] {
    return this.game.levelContent;
  }

  // Coming and going

  showUp(done: Next, silent?: boolean): void {
    const fill = () => {
      this.showUpLetters(silent);
      this.showUpCoins(silent);
      this.showUpStars(silent);
      this.openPromised();
      this.trigger('afterShowUp', silent);
      done();
    };
    this.trigger('showUp', fill, silent);
  }

  hide(done: Next): void {
    this.trigger('hide', done);
  }

  showUpLetters(silent?: boolean): void {
    const open = (cell: Cell) => this.openLetter(cell, { saved: true, silent: true });
    for (const word of this.foundWordsSet) {
      this.listWordIndexes(word).forEach(open);
      this.trigger('afterDiscover', word, true);
    }
    this.hints.forEach(open);
    this.levelContent.opened?.forEach(open);
    if (!silent) this.trigger('showUpLetters');
  }

  showUpCoins(silent?: boolean): void {
    const { gold = [] } = this.levelContent;
    const all = this.listEmptyPositions().map(({ row, column }) => [row, column] as const);
    const isAllGold = this.level.isBonus() || this.level.isBonusRound();
    for (const [row, column] of isAllGold ? all : gold) this.addCoin(row, column);
    if (!silent) this.trigger('showUpCoins');
  }

  showUpStars(silent?: boolean): void {
    if (this.game.lightingRushMission) this.addMissionStars();
    if (!silent) this.trigger('showUpStars');
  }

  /** After coins and stars have been laid, so that the player gets those that lie there. */
  private openPromised(): void {
    const promised = this.listPromised();
    for (const cell of promised) this.openLetter(cell, { silent: true });
    if (promised.length) this.game.saveStable();
  }

  // What lies in closed cells

  addCoin(row: number, column: number): void {
    if (this.addState(row, column, Board.GOLD)) this.trigger('addCoin', row, column);
  }
  addStar(row: number, column: number): void {
    if (this.addState(row, column, Board.STAR)) this.trigger('addStar', row, column);
  }
  /** Whether the cell was free for it. */
  addState(row: number, column: number, code: string): boolean {
    if (!this.isEmptyLetterUnguessed(row, column)) return false;
    this.setCode(row, column, code);
    return true;
  }
  addMissionStars(): void {
    scatterStars(this, this.level.getHumanReadableNumber());
  }

  private collectCoin(row: number, column: number): void {
    const { bonusLevelCounter } = this.game;
    const target = bonusLevelCounter ? vandrel.BonusLevelView.getTarget() : undefined;
    const reward = new Reward('hard', BOARD_COIN, {
      event: vandrelEvents.EARN.BOARD_COIN,
      withoutDelta: true,
      target,
    });
    // What a bonus level counts, its chest pays at the end.
    if (bonusLevelCounter) bonusLevelCounter.addCoins(BOARD_COIN);
    else reward.receiveReward();
    this.trigger('collectCoin', row, column, reward);
  }

  private collectStar(row: number, column: number): void {
    const { eventBus } = vandrel;
    // Counted before its flight, so that it is saved together with the word or hint that caught it.
    eventBus.trigger('collectMark', 1);
    this.game.counter.setTimeout(() => eventBus.trigger('markArrived', 1), Board.FLIGHT_DURATION);
    this.trigger('collectStar', row, column);
  }

  // Opening

  /** False when the cell was open already. The call-back comes in any case. */
  openLetter(cell: Cell, options?: OpenLetterOptions, done?: () => void): boolean;
  openLetter(row: number, column: number, options?: OpenLetterOptions, done?: () => void): boolean;
  openLetter(place: Cell | number, ...others: unknown[]): boolean {
    const cell = typeof place === 'number' ? ([place, others.shift()] as [number, number]) : place;
    return this.open(cell, ...(others as [OpenLetterOptions?, (() => void)?]));
  }

  private open(
    [row, column]: Cell,
    options: OpenLetterOptions = {},
    done: () => void = EMPTY_FUNCTION,
  ): boolean {
    const code = this.isLetterUnguessed(row, column);
    if (!code) {
      done();
      return false;
    }
    if (!options.saved) this.game.score.addPoints(LETTER_POINTS);
    if (code === Board.GOLD) this.collectCoin(row, column);
    if (code === Board.STAR) this.collectStar(row, column);
    this.trigger('collect', row, column);
    this.setCode(row, column, Board.GUESSED);
    this.trigger('openLetter', row, column, options, done);
    return true;
  }

  /** Opens a cell for a booster. The level's stages, which count a word that it completes, wait until the letter has landed. */
  addHint(row: number, column: number, type: LetterAnimation = Board.HINT_LETTER_ANIMATION): boolean {
    const isOpened = this.openLetter(row, column, { type });
    if (!isOpened) return false;
    vandrel.userStatus.reportUserAction();
    // Its coin is the player's by now, so the cell must not come back closed.
    this.game.saveStable();
    this.game.counter.setTimeout(EMPTY_FUNCTION, HINT_MS);
    return true;
  }

  listPromised(): Cell[] {
    return this.promised.filter((cell) => this.isLetterUnguessed(...cell));
  }

  /** The level's stages wait until the last letter has landed. */
  discover(word: string, letters: readonly KeypadLetter[] = [], done?: Next): void {
    const { counter } = this.game;
    const cells = this.listWordIndexes(word);
    this.foundWordsSet.add(word);
    this.trigger('beforeDiscover', word);
    counter.inc();
    // Before the cells open: those of a word that hints have completed are open, and end the wait at once.
    counter.onceZero = () => this.trigger('afterDiscover', word, this.isComplete(), done);
    const onLanded = wait(cells.length, () => counter.dec());
    for (const [index, [row, column]] of cells.entries()) {
      this.openLetter(row, column, { keypadLetter: letters[index], index }, onLanded);
    }
  }

  highlightWord(word: string): void {
    for (const cell of this.listWordIndexes(word)) this.trigger('highlightLetter', ...cell);
  }
  clearHighlight(): void {
    this.trigger('clearHighlight');
  }

  setColumnsAmount(amount: number): void {
    this.trigger('setColumnsAmount', amount);
  }

  alreadyDiscovered(word: string): void {
    this.trigger('alreadyDiscovered', this.listWordIndexes(word));
  }
}
