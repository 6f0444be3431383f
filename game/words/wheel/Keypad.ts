import type { Next } from '../../core/ActionPlayer';
import { PseudoRandom } from '../../core/PseudoRandom';
import { WideMode } from '../../media/WideMode';
import type { ControlName } from '../../scenes/focus/HudControls';
import { vandrel } from '../../vandrel';
import type { Status } from '../statuses';
import type { WordGame } from '../WordGame';
import { KeypadInterface } from './KeypadInterface';
import { KeypadLetter } from './KeypadLetter';

declare module '../../scenes/focus/HudControls' {
  interface Controls {
    tournamentPlayersView: true;
    flyingAd: true;
    rewardElementKingsCupMarks: true;
    rewardElementLightningRushMarks: true;
  }
}

type ControlType = 0 | 1 | 2 | 3 | undefined;

/** The wheel in a snapshot. */
export interface KeypadInfo {
  /** In the order of the wheel. */
  letters: string;
  /** Places of the chosen letters, in the order of the word. */
  indexes: number[];
}

/** Held while a word is joined and judged. */
export const KEYPAD_FOCUS = 'KeypadControl';
/** The first letter is Cyrillic. Whoever looks for this focus must take the name from here. */
export const CHOOSE_LETTER_FOCUS = '\u0421hooseBoosterLetter';

const SHUFFLE_SECONDS = 1.5;
/** Around the board while a word is being joined. */
const CONTROLS: ControlName[] = [
  'MenuBarGoldItem',
  'MenuBarBonusRoundTimerItem',
  'cookieJar',
  'cookieJarTooltip',
  'ControlButtonsView',
  'tournamentPlayersView',
  'flyingAd',
];
const CONTROLS_WHILE_TAPPING: ControlName[] = ['MenuBarGoldItem', 'flyingAd'];

interface KeypadEvents {
  showUp: [done?: Next, silent?: boolean];
  hide: [done: Next];
  touchBegan: [];
  controlTypeChanged: [type: ControlType];
  push: [letter: KeypadLetter, silent?: boolean];
  pop: [letter: KeypadLetter | undefined, silent?: boolean];
  attempt: [letters: KeypadLetter[]];
  status: [status: Status];
  reset: [];
  grabFocus: [];
  shuffle: [];
  hideShuffleButton: [];
  showShuffleButton: [];
  chooseLetter: [];
  stopChooseLetter: [];
}

/**
 * The wheel of letters. Its view tells it what the finger touches; it makes a path of letters from that, and raises
 * "attempt" with the path when the word is finished. One focus covers a word from its first letter to the end of the
 * animation that judges it.
 */
export class Keypad extends KeypadInterface<KeypadEvents> {
  static readonly CONTROL_TYPES = {
    /** Across the letters; the release submits the word. */
    MOVE: 0,
    /** Letter by letter; a button submits the word. */
    CLICK: 1,
    /** The next gesture decides. */
    UNDEFINED: 2,
    /** A path from a snapshot; the finger goes on with it as with its own. */
    SNAPSHOT_CLICK: 3,
  } as const;

  /** In the order of the wheel. */
  letters: KeypadLetter[];
  /** The chosen letters, in the order of the word. */
  indexes: KeypadLetter[] = [];
  /** None while the wheel turns. */
  controlType: ControlType = Keypad.CONTROL_TYPES.UNDEFINED;
  /** Ends the focus of the word. */
  onceControlFinished?: Next;
  /** Ends the choice of a letter. */
  openLetterChoosed?: Next;
  /** A tap changes one letter, however far the finger slides. */
  private letterTouchBlocked = false;

  constructor(
    readonly game: WordGame,
    /** Only a snapshot has it. */
    readonly saved?: Partial<KeypadInfo>,
  ) {
    super();
    const symbols = [...(saved?.letters ?? game.levelContent.base.toLowerCase())];
    this.letters = symbols.map((symbol, index) => new KeypadLetter(symbol, index));
  }

  // The finger

  /** With the letter under it, if there is one. Whether the press belongs to a word. */
  touchBegan(letter?: KeypadLetter): boolean {
    const { counter, outcome, openLetterBooster } = this.game;
    if (counter.isActive() || outcome) return false;
    vandrel.centerHint.finishCenterHint();
    if (!letter || !this.grabFocus()) return false;
    // A finger that has chosen for the booster may slip or stay, and must not join letters then.
    const isChoice = openLetterBooster?.isActive();
    this.letterTouched(letter);
    return !isChoice;
  }

  /** At the beginning of a press, and whenever the finger is on a letter. */
  letterTouched(letter: KeypadLetter): void {
    const { openLetterBooster, outcome } = this.game;
    if (outcome) return;
    if (openLetterBooster?.isActive()) {
      if (!this.game.board.selectLettersPositions(letter.symbol).length) return;
      openLetterBooster.open(letter);
      vandrel.tutorial.trigger('chooseLetter');
      this.openLetterChoosed?.();
      return;
    }
    if (openLetterBooster?.isAnimating()) return;
    if (!this.letterTouchBlocked) {
      this.move(letter);
      this.trigger('touchBegan');
    }
    if (this.controlType === Keypad.CONTROL_TYPES.CLICK) this.letterTouchBlocked = true;
  }

  /** The finger has gone too far for a tap. */
  swipe(): void {
    const { UNDEFINED, MOVE } = Keypad.CONTROL_TYPES;
    if (this.controlType === UNDEFINED) this.setControlType(MOVE);
  }

  touchEnded(): void {
    const { openLetterBooster } = this.game;
    if (openLetterBooster?.isActive() || openLetterBooster?.isAnimating()) return;
    const { UNDEFINED, MOVE, CLICK, SNAPSHOT_CLICK } = Keypad.CONTROL_TYPES;
    if (this.controlType === UNDEFINED) this.setControlType(CLICK);
    if (!this.indexes.length) this.cancel();
    else if (this.controlType === MOVE || this.controlType === SNAPSHOT_CLICK) this.submit();
    this.letterTouchBlocked = false;
  }

  setControlType(type: ControlType, silent?: boolean): void {
    this.controlType = type;
    if (type === Keypad.CONTROL_TYPES.CLICK) {
      vandrel.focusManager.hideAllControls(silent);
      vandrel.focusManager.showControlsWhileFocused(CONTROLS_WHILE_TAPPING);
    }
    this.trigger('controlTypeChanged', type);
  }

  // The path

  move(letter: KeypadLetter): void {
    const { indexes } = this;
    const last = indexes.length - 1;
    const isTap = this.controlType === Keypad.CONTROL_TYPES.CLICK;
    if (!letter.selected) {
      const wanted = this.findTutorialWord();
      if (wanted === undefined || wanted[indexes.length] === letter.symbol) this.push(letter);
    } else if (letter === indexes[last - 1] || (isTap && letter === indexes[last])) this.pop();
  }

  push(letter: KeypadLetter, silent?: boolean): void {
    this.indexes.push(letter);
    letter.select();
    this.trigger('push', letter, silent);
  }

  pop(silent?: boolean): void {
    const letter = this.indexes.pop();
    letter?.unselect();
    this.trigger('pop', letter, silent);
  }

  listIndexes(): readonly KeypadLetter[] {
    return this.indexes;
  }

  combineWord(path: readonly KeypadLetter[]): string {
    return path.map(({ symbol }) => symbol).join('');
  }

  /** The wheel's letters that spell the word. */
  override findWordIndexes(word: string): KeypadLetter[] {
    const free = [...this.letters];
    return [...word].flatMap((symbol) => {
      const index = free.findIndex((letter) => letter.symbol === symbol);
      return index < 0 ? [] : free.splice(index, 1);
    });
  }

  private findTutorialWord(): string | undefined {
    return vandrel.tutorial.getCurrentStep()?.word;
  }

  // Snapshots

  getInfo(): KeypadInfo {
    return { letters: this.combineWord(this.letters), indexes: this.indexes.map(({ index }) => index) };
  }

  load(): void {
    const places = this.saved?.indexes;
    if (!places?.length) return;
    this.grabFocus();
    this.setControlType(Keypad.CONTROL_TYPES.SNAPSHOT_CLICK, true);
    if (this.indexes.length) return;
    for (const letter of places.flatMap((place) => this.letters[place] ?? [])) this.push(letter, true);
  }

  // The word is finished

  submit(): void {
    this.stopped();
    this.setControlType(Keypad.CONTROL_TYPES.UNDEFINED);
  }

  cancel(): void {
    this.reset();
    this.setControlType(Keypad.CONTROL_TYPES.UNDEFINED);
  }

  stopped(): void {
    this.freeFocus();
    const isWanted = this.findTutorialWord() === this.combineWord(this.indexes);
    if (vandrel.tutorial.isActive() && !isWanted) this.reset();
    else this.trigger('attempt', this.indexes);
  }

  override reset(): void {
    this.freeFocus();
    this.trigger('reset');
    while (this.indexes.length) this.pop(true);
  }

  /** The verdict ends the path. */
  override status(status: Status): void {
    for (const letter of this.indexes) letter.status(status);
    this.trigger('status', status);
    this.indexes = [];
  }

  // The focus

  grabFocus(): boolean {
    const { focusManager, tutorial, boosters, resolution } = vandrel;
    const { focus } = focusManager;
    if (focus === KEYPAD_FOCUS || focus === CHOOSE_LETTER_FOCUS || tutorial.isActive()) return true;
    const control = [...CONTROLS, ...boosters.listBoosters().map((booster) => booster.getControlId())];
    if (resolution.mode !== WideMode.VERTICAL)
      control.push('rewardElementKingsCupMarks', 'rewardElementLightningRushMarks');
    const action = (next: Next) => {
      this.trigger('grabFocus');
      for (const booster of boosters.listBoosters()) {
        booster.onToggleArrowListener();
        booster.onToggleTintListener();
      }
      this.onceControlFinished = next;
    };
    focusManager.display({ focus: KEYPAD_FOCUS, stack: true, control, action });
    return focusManager.focus === KEYPAD_FOCUS;
  }

  /** A complete board needs no more touches. */
  freeFocus(): void {
    if (!this.game.board.isComplete()) return;
    const { onceControlFinished } = this;
    this.onceControlFinished = undefined;
    onceControlFinished?.();
  }

  // The buttons around the wheel

  getShuffleDuration(): number {
    return SHUFFLE_SECONDS;
  }

  shuffle(): void {
    this.letters = PseudoRandom.GET().shuffle(this.letters);
    for (const [index, letter] of this.letters.entries()) letter.shuffle(index);
    const finish = () => this.setControlType(Keypad.CONTROL_TYPES.UNDEFINED);
    this.game.counter.setTimeout(finish, 1000 * SHUFFLE_SECONDS);
    this.setControlType(undefined);
    this.trigger('shuffle');
  }

  hideShuffleButton(): void {
    this.trigger('hideShuffleButton');
  }
  showShuffleButton(): void {
    this.trigger('showShuffleButton');
  }

  /** For a booster; `letterTouched` hands it over. */
  chooseBoosterLetter(): void {
    const action = (next: Next) => {
      this.openLetterChoosed = () => {
        this.trigger('stopChooseLetter');
        next();
      };
      this.trigger('chooseLetter');
    };
    vandrel.focusManager.display({ focus: CHOOSE_LETTER_FOCUS, stack: true, action });
  }

  override showUp(done?: Next, silent?: boolean): void {
    this.trigger('showUp', done, silent);
    this.load();
  }
  hide(done: Next): void {
    this.trigger('hide', done);
  }
  override amountKeys(): number {
    return this.letters.length;
  }
}
