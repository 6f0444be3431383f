import type { FrameHandle } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { Next } from '../../core/ActionPlayer';
import { EventEmitter } from '../../core/EventEmitter';
import { vandrel } from '../../vandrel';
import { STATUSES, type Status } from '../statuses';
import type { Keypad } from './Keypad';
import type { KeypadLetter } from './KeypadLetter';

interface Reaction {
  event: 'right' | 'wrong';
  sound?: string;
  message?: string;
  /** With a cross behind the word. */
  isCrossed?: boolean;
}

const { BOARD, BOARD_FOUND, EXTRA, EXTRA_FOUND, WRONG, SHORT } = STATUSES;
const MISS = { event: 'wrong', sound: 'tile3.wrong', isCrossed: true } as const;
const FOUND_SOUND = 'board.word.already_found';

const REACTIONS: Record<Status, Reaction> = {
  [BOARD]: { event: 'right' },
  [BOARD_FOUND]: { event: 'right', sound: FOUND_SOUND, message: 'CurrentView.BoardFound' },
  [EXTRA]: { event: 'right', sound: 'board.word.extra' },
  [EXTRA_FOUND]: { event: 'wrong', sound: FOUND_SOUND, message: 'CurrentView.ExtraFound' },
  [WRONG]: { ...MISS, message: 'CurrentView.Wrong' },
  [SHORT]: { ...MISS, message: 'CurrentView.Short' },
};

interface CurrentEvents {
  reset: [];
  push: [symbol: string, silent?: boolean];
  pop: [];
  clear: [done: Next];
  right: [icon: FrameHandle | undefined, done: Next];
  wrong: [icon: FrameHandle | undefined, done: Next];
}

/**
 * The word above the wheel. Its view follows the events, and calls back when the animation of "clear", "right" or
 * "wrong" has ended, unless a new word has cut it short: this ends the wheel's focus.
 */
export class Current extends EventEmitter<CurrentEvents> {
  letters: string[] = [];
  /** Letters of the last extra word, which the jar shows. */
  lastWord: string[] = [];
  /** The banner about the last word that brought nothing. */
  private lastAnswer?: string;
  /** Set by the view: it gives a letter that may fly. */
  onGetLetterView: (letter: string) => unknown = () => undefined;

  constructor(private readonly keypad: Keypad) {
    super();
    keypad.on('push', (letter: KeypadLetter, silent?: boolean) => this.push(letter, silent), this);
    keypad.on('pop', () => this.pop(), this);
    keypad.on('reset', () => this.clear(), this);
  }

  push({ symbol }: KeypadLetter, silent?: boolean): void {
    if (!this.letters.length) {
      this.trigger('reset');
      // Praise for the last word stands where this one is going to.
      vandrel.exclamation.remove();
    }
    this.letters.push(symbol);
    this.trigger('push', symbol, silent);
  }

  pop(): void {
    if (this.letters.pop() !== undefined) this.trigger('pop');
  }

  clear(): void {
    this.letters = [];
    this.trigger('clear', () => this.finishControl());
  }

  status(status: Status, word: string): void {
    this.letters = [];
    if (status === EXTRA || status === EXTRA_FOUND) this.lastWord = [...word];
    const { event, sound, message, isCrossed } = REACTIONS[status];
    const picture: FrameHandle | undefined = isCrossed ? bundles.game?.frames.word_wrong_png : undefined;
    if (sound) vandrel.effects.fire(sound);
    this.trigger(event, picture, () => this.finishControl());
    if (status === BOARD || status === EXTRA) this.forgetAnswers();
    // On a bonus level the banner would lie over the chest and its clock. Word, cells and jar show the same.
    if (!message || this.keypad.game.bonusTimer) return;
    this.lastAnswer = Messages.get(message, { word: word.toUpperCase() });
    vandrel.notification.create(this.lastAnswer);
  }

  /** What was said of former words is of no interest any more, and would lie over what the new one brings. */
  private forgetAnswers(): void {
    const { notification } = vandrel;
    notification.forgetWaiting();
    if (notification.current && notification.current.msg === this.lastAnswer) notification.clear();
  }

  finishControl(): void {
    this.keypad.onceControlFinished?.();
  }

  /** Place of a letter in the last extra word; -1 if it has none. */
  getIndex(letter: string): number {
    return this.lastWord.indexOf(letter);
  }

  getLetterView(letter: string): unknown {
    return this.onGetLetterView(letter);
  }
}
