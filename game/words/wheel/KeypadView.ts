/*
 * Shows the wheel and carries the finger's moves to `Keypad`, which decides what they mean:
 * touches go in as `touchBegan`, `swipe`, `letterTouched` and `touchEnded`, and the joined letters
 * come back as `push`, `pop` and `status` events. `keypad.indexes` holds the stroke; the path node
 * follows it point by point and is rebuilt from it after a resize. The wheel is built invisible,
 * takes the pointer only once `showUp` has brought it in, and leaves its parent at the end of
 * `hide`. Letter places are reckoned from the wheel's size, radius and number of letter views, so
 * these must be set before a place is asked for.
 */
import {
  CallFunc,
  easeBackIn,
  easeBackOut,
  easeIn,
  easeOut,
  FadeIn,
  FadeOut,
  Node,
  type Point,
  RemoveSelf,
  ScaleTo,
  Sequence,
  Spawn,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { PseudoRandom } from '../../core/PseudoRandom';
import { Path } from '../../hud/Path';
import type { PointerTouch } from '../../ui/input/PointerTouch';
import { onDrag } from '../../ui/input/pointers';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { defineStyles } from '../../ui/styles/styles';
import { Button } from '../../ui/widgets/Button';
import { BUTTON_STYLE, type ButtonSkin } from '../../ui/widgets/buttonStyles';
import { vandrel } from '../../vandrel';
import { STATUSES, type Status } from '../statuses';
import { animateShuffle } from './animateShuffle';
import { Keypad } from './Keypad';
import type { KeypadLetter } from './KeypadLetter';
import { KeypadLetterView } from './KeypadLetterView';
import { ShuffleButton } from './ShuffleButton';

type Callback = () => void;

const control = (dx: number) => ({ x: { align: 'center', dx }, y: { align: 'bottom', dy: 70 } }) as const;

const STYLE = defineStyles('KeypadView', {
  scale: [0.8, 0.9, 1],
  /** So far a finger may slip in a tap. */
  moveEps: 30,
  offset: 30,
  /** By the number of letters. */
  radius: { default: 190, 3: 160, 4: 170, 5: 185, 6: 200 } as Record<string, number>,
  bg: { diameter: 120 },
  controls: {
    width: 100,
    height: 100,
    submit: [control(300), control(400), control(400)],
    cancel: [control(-300), control(-400), control(-400)],
  },
});

const BACKGROUND_ZORDER = -10;
const SMALL = 0.5;
const SHOW_SECONDS = 0.3;
const CONTROL_SECONDS = 0.2;

/** The wheel of letters and the player's stroke through them. */
export class KeypadView extends Node {
  /** Radius of the circle on which the letters stand. */
  readonly radius: number;
  readonly background = new Sprite(bundles.game?.frames.keypad_bg_png);
  readonly letters: KeypadLetterView[];
  readonly submitButton: Button;
  readonly cancelButton: Button;
  readonly shuffleButton: ShuffleButton;
  readonly pathNode = new Path(COLORS.PATH_COLOR!);
  /** Names of the notes: a word climbs a scale. */
  readonly effects: string[] = [];
  /**
   * Where the touch began, in the space of `getLocation` and not the wheel's, so that `moveEps` is
   * measured without the wheel's scale.
   */
  private beginPoint: Point = { x: 0, y: 0 };

  constructor(readonly keypad: Keypad) {
    super();
    this.avoidNode = 'KeypadView';
    this.setAnchorPoint(0.5, 0.5);
    const amount = keypad.amountKeys();
    // Three letters stand on a radius of 160, which makes the wheel 2 * 160 + 120 = 440 wide.
    // Seven have no entry and take the default 190, so 500.
    this.radius = STYLE.radius[amount] ?? STYLE.radius.default!;
    const size = 2 * this.radius + STYLE.bg.diameter;
    this.setContentSize(size, size);
    this.addChild(this.background, BACKGROUND_ZORDER);
    // While this `map` runs `this.letters` is still unset, and a letter's angle needs its length.
    // The letters therefore get their places later, from `onResize`.
    this.letters = keypad.letters.map((letter) => new KeypadLetterView(letter, this));
    for (const letter of this.letters) this.addChild(letter);
    const { button_green, button_red } = BUTTON_STYLE.Images;
    this.cancelButton = this.addControl('cancel', button_red, () => keypad.cancel());
    this.submitButton = this.addControl('submit', button_green, () => keypad.submit());
    this.shuffleButton = new ShuffleButton(keypad);
    this.addChild(this.shuffleButton);
    // `onShowUp` takes a visible wheel for one that has already come in, so it has to start
    // invisible.
    this.setVisible(false);
    // Counts `nota_0`, `nota_1` and so on up to the first gap; notes after a gap are not found.
    // Without any the list stays empty and the wheel is mute.
    while (bundles.game?.urls[`nota_${this.effects.length}`])
      this.effects.push(`board.nota.${this.effects.length}`);
    this.addChild(this.pathNode);
    this.setCascadeOpacityEnabledRecursively();
    this.onResize();
    this.subscribe();
  }

  private addControl(name: 'submit' | 'cancel', type: ButtonSkin | undefined, onClicked: Callback): Button {
    const { width, height } = STYLE.controls;
    const content = new Sprite(bundles.game?.frames[`${name}_icon_png`]);
    // A sign may be larger than a text.
    const padding = { left: 0.2, right: 0.2, top: 0.05, bottom: 0.05 };
    const skin = { ...type, SKIP_RESOLUTION: { padding } };
    const button = new Button({ type: skin, content, width, height, onClicked });
    button.name = name;
    button.avoidNode = 'KeypadView';
    button.setAlignment(STYLE.controls[name]);
    button.setVisible(false);
    // A mode without controls still gets both buttons, just outside the tree, so
    // `onChangeControlType` can treat them alike in every mode.
    if (!vandrel.gameModes.hideKeypadControls) this.addChild(button);
    return button;
  }

  private subscribe(): void {
    const { keypad } = this;
    keypad.on('push', (letter: KeypadLetter) => this.onPush(letter), this);
    keypad.on('pop', (_letter, silent) => this.onPop(silent), this);
    keypad.on('showUp', (done?: Callback, silent?: boolean) => this.onShowUp(done, silent), this);
    keypad.on('controlTypeChanged', (type?: number) => this.onChangeControlType(type), this);
    keypad.on('hide', (done: Callback) => this.animateHide(done), this);
    keypad.on('grabFocus', () => this.grabFocus(), this);
    keypad.on('shuffle', () => this.shuffle(), this);
    keypad.on('status', (status: Status) => this.onStatus(status), this);
    keypad.on('touchBegan', () => this.shuffleButton.toggle(false), this);
    keypad.on('chooseLetter', () => this.chooseLetterAnimation(), this);
    keypad.on('stopChooseLetter', () => this.stopChooseLetter(), this);
  }

  onResize(): void {
    const { background, pathNode } = this;
    // The resting scale for the current layout. Showing and hiding animate relative to it, so it
    // must be set before either runs.
    this.baseScale = forMode(STYLE.scale);
    this.setScale(this.baseScale);
    for (const letter of this.letters) letter.calcPosition();
    this.setAlignment({ x: { align: 'center' }, y: { align: 'bottom', dy: STYLE.offset } });
    background.setPosition(this.width / 2, this.height / 2);
    // The picture has room for its shadow above and below.
    if (background.width) background.setScale(this.width / background.width);
    // The stroke is laid anew from the keypad's own list, so a word begun before the resize keeps
    // its line. Without the reset its points would be there twice.
    pathNode.reset();
    for (const letter of this.keypad.indexes) pathNode.push(this.findView(letter).getPathPosition());
  }

  private findView(letter: KeypadLetter): KeypadLetterView {
    const view = letter.onLocateView() as KeypadLetterView | undefined;
    if (view) return view;
    const { outcome } = this.keypad.game;
    const amounts = `${this.letters.length} views, ${this.keypad.letters.length} letters`;
    throw new Error(`No letter view: ${this.stopListeners} ${outcome} ${amounts}`);
  }

  // Coming and going

  onShowUp(done?: Callback, silent?: boolean): void {
    // No wheel in this mode, or it is already there: whoever waits for `done` must still go on,
    // but the pointer is not attached a second time.
    if (vandrel.gameModes.noKeypad || (this.visible && !vandrel.silentIntro)) {
      done?.();
      return;
    }
    // The pointer comes last, so no letter can be touched while the wheel is still growing.
    const end = () => {
      this.attachPointer();
      done?.();
    };
    if (silent) {
      this.setVisible(true);
      end();
      return;
    }
    const scale = this.baseScale!;
    this.setVisible(true);
    // Half faded, what stands on the disc would show twice: it is there at once, and grows.
    this.setOpacity(0);
    this.setScale(SMALL * scale);
    const grow = new ScaleTo(SHOW_SECONDS, scale).easing(easeBackOut());
    this.runAction(
      new Sequence(new Spawn(new FadeIn(SHOW_SECONDS).easing(easeOut(3)), grow), new CallFunc(end)),
    );
  }

  animateHide(done: Callback): void {
    vandrel.effects.fire('board.keypad.hide');
    const shrink = new ScaleTo(SHOW_SECONDS, SMALL * this.baseScale!).easing(easeBackIn());
    // `done` runs while the wheel is still in its parent; only then does it remove itself.
    this.runAction(
      new Sequence(
        new Spawn(new FadeOut(SHOW_SECONDS).easing(easeIn(3)), shrink),
        new CallFunc(done),
        new RemoveSelf(),
      ),
    );
  }

  // The finger

  private attachPointer(): void {
    onDrag(this, {
      instantDrag: true,
      onDragStart: (touch) => this.onTouchBegan(touch),
      // Each move tests just the point where the finger is, not the way since the last one. With
      // moves left out, a quick finger could jump over a letter.
      onDragMoveNotThrottled: (touch) => this.onTouchMoved(touch),
      onDragEnd: () => this.onTouchEnded(),
    });
  }

  onTouchBegan(touch: PointerTouch): boolean {
    this.beginPoint = touch.getLocation();
    return this.keypad.touchBegan(this.calcLetterTouched(this.convertToNodeSpace(this.beginPoint)));
  }

  onTouchMoved(touch: PointerTouch): void {
    const { keypad, beginPoint } = this;
    const place = touch.getLocation();
    // The sum of both directions, not the straight distance: 20 across and 15 up make 35 and count
    // as a swipe, 30 straight across does not. Beyond the limit `swipe` is called again with every
    // move.
    const way = Math.abs(place.x - beginPoint.x) + Math.abs(place.y - beginPoint.y);
    if (way > STYLE.moveEps) keypad.swipe();
    const point = this.convertToNodeSpace(place);
    const letter = this.calcLetterTouched(point);
    if (letter) keypad.letterTouched(letter);
    // Read after `swipe` and `letterTouched`, so a type they change already counts for this move.
    if (keypad.controlType === Keypad.CONTROL_TYPES.MOVE) this.pathNode.draw(point);
  }

  onTouchEnded(): void {
    this.pathNode.draw();
    this.keypad.touchEnded();
  }

  /** The point is of the wheel's space. */
  calcLetterTouched(point: Point): KeypadLetter | undefined {
    // The first hit in the keypad's order wins. Six letters at rest have hit circles 120 wide with
    // centres 215 apart, so none meet, but a shuffle draws the letters together and `isTouched`
    // goes by where they are at the moment.
    for (const letter of this.keypad.letters) if (this.findView(letter).isTouched(point)) return letter;
    return undefined;
  }

  grabFocus(): void {
    vandrel.focusManager.setEventNodes([this]);
  }

  // The stroke

  onPush(letter: KeypadLetter): void {
    // The list already holds the new letter here: the first one finds a length of 1, and the third
    // plays note 2.
    const length = this.keypad.indexes.length;
    // The last word's may still be fading.
    if (length === 1) this.pathNode.reset();
    this.pathNode.push(this.findView(letter).getPathPosition());
    this.playNote(length - 1);
  }

  onPop(silent?: boolean): void {
    // Here the letter is already gone from the list. Going back from three letters to two plays
    // note 2, the same that the third letter played when it was joined.
    const { length } = this.keypad.indexes;
    this.pathNode.pop();
    if (!length) this.pathNode.reset();
    if (!silent) this.playNote(length);
  }

  private playNote(index: number): void {
    // A word longer than the scale begins it again: with 8 notes the ninth letter plays note 0.
    // With no notes the index is NaN, which finds nothing.
    const note = this.effects[index % this.effects.length];
    // After the frame under the finger: all that a sound needs is an eighth of what the touch of a letter takes.
    if (note) setTimeout(() => vandrel.effects.fire(note), 0);
  }

  onStatus(status: Status): void {
    // A short word's line goes at once, any other fades; `onPush` cuts that fade off when the next
    // word begins.
    if (status === STATUSES.SHORT) this.pathNode.reset();
    else this.pathNode.animateFadeOut(0.3);
  }

  // The buttons

  onChangeControlType(type?: number): void {
    const { CLICK, UNDEFINED } = Keypad.CONTROL_TYPES;
    for (const button of [this.cancelButton, this.submitButton]) {
      button.setVisible(type === CLICK);
      if (type !== CLICK) continue;
      button.setScale(SMALL);
      button.runAction(new ScaleTo(CONTROL_SECONDS, 1).easing(easeBackOut()));
    }
    this.shuffleButton.toggle(type === UNDEFINED);
  }

  shuffle(): void {
    // The end places are read from each letter's `index` as the animation starts, so the keypad
    // must have given out the new indexes before it sends `shuffle`.
    animateShuffle(this.letters);
  }

  // A booster lets the player choose a letter

  chooseLetterAnimation(): void {
    // `hide` and not `toggle`: a touch or a change of control type during the choice must not
    // bring the button back.
    this.shuffleButton.hide();
    const { board } = this.keypad.game;
    const hasClosedCell = ({ letter }: KeypadLetterView) =>
      board.selectLettersPositions(letter.symbol).length > 0;
    for (const view of this.letters) if (!hasClosedCell(view)) view.disable();
    const order = PseudoRandom.GET().shuffle(this.letters.filter(hasClosedCell));
    for (const [index, view] of order.entries()) {
      // In random order, the first letter waits 0.16 to 0.26 seconds and the fourth 0.64 to 0.74.
      // The wait is part of the repeated sequence, so it also parts one tremble from the next.
      view.chooseLetterAnimation(0.16 * (index + 1) + 0.1 * Math.random());
    }
    this.grabFocus();
  }

  stopChooseLetter(): void {
    // Ends the trembling only. Dimmed letters stay dimmed until their own `enable`, and those that
    // do not tremble ignore the call.
    for (const letter of this.letters) letter.stopChooseLetter();
  }
}
