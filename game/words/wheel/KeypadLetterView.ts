import {
  DelayTime,
  easeBackOut,
  easeOut,
  FadeIn,
  FadeOut,
  MoveBy,
  Node,
  type Point,
  RepeatForever,
  ScaleTo,
  Sequence,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { shake } from '../../media/animations/moves';
import type { PointerHandler } from '../../ui/input/PointerHandler';
import { applyHover } from '../../ui/input/pointers';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { type CharNode, CharView } from '../CharView';
import { STATUSES, type Status } from '../statuses';
import type { KeypadLetter } from './KeypadLetter';
import type { KeypadView } from './KeypadView';

const STYLE = defineStyles('KeypadLetterView', {
  width: 90,
  height: 90,
  wrongAnimation: { dx: 10 },
  /** Larger than the letter, and further out: the middle of the wheel belongs to no letter. */
  hitBox: { radius: 60, offset: 15 },
  glow: { x: { align: 'center' }, y: { align: 'center' } } as const,
});

const DIMMED = 55;
const HOVER_SCALE = 1.2;
const CHOICE_TAG = 'choice';
const CHOICE = {
  power: 0.5,
  moveTime: 0.09,
  points: [
    { x: 3, y: 3, r: 0 },
    { x: 3, y: -3, r: 0 },
    { x: 0, y: 0, r: 0 },
    { x: 0, y: 3, r: 0 },
    { x: 3, y: -3, r: 0 },
    { x: 0, y: 0, r: 0 },
  ],
};

/** A letter of the wheel. */
export class KeypadLetterView extends Node {
  readonly charView: CharNode;
  /** Lights up while the player's stroke goes through the letter. */
  readonly glow?: Sprite;
  private hover?: PointerHandler;

  constructor(
    readonly letter: KeypadLetter,
    private readonly keypadView: KeypadView,
  ) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(STYLE.width, STYLE.height);
    this.cascadeOpacityEnabled = true;
    const glow = bundles.letters?.frames.letter_bg_glow_png;
    if (glow) {
      this.glow = new Sprite(glow);
      this.glow.setOpacity(0);
      this.addChild(this.glow);
      this.glow.setAlignment(STYLE.glow);
    }
    this.charView = CharView.Create(letter.symbol, { noBg: true, whiteLetter: true });
    this.charView.setPosition(this.width / 2, this.height / 2);
    this.addChild(this.charView);
    letter.on('select', () => this.select(), this);
    letter.on('unselect', () => this.unselect(), this);
    letter.on('status', (status: Status) => this.status(status), this);
    letter.onLocateView = this.createListener(() => this);
  }

  // Its place

  onResize(): void {
    this.calcPosition();
  }

  calcPosition(): void {
    this.setPosition(this.getPathPosition());
  }

  /** In the wheel's space. */
  getPathPosition(): Point {
    const { radius, width, height, letters } = this.keypadView;
    const angle = (this.letter.index * 2 * Math.PI) / letters.length;
    return { x: width / 2 + radius * Math.sin(angle), y: height / 2 + radius * Math.cos(angle) };
  }

  getShuffleFinishPosition(): Point {
    return this.getPathPosition();
  }

  /** Takes a point of the wheel's space. Every move of the finger asks every letter. */
  isTouched({ x, y }: Point): boolean {
    const { width, height } = this.keypadView;
    const outX = this.x - width / 2;
    const outY = this.y - height / 2;
    const share = 1 + STYLE.hitBox.offset / (Math.hypot(outX, outY) || 1);
    const dx = x - (width / 2 + outX * share);
    const dy = y - (height / 2 + outY * share);
    return dx * dx + dy * dy <= STYLE.hitBox.radius ** 2;
  }

  // In a word

  select(): void {
    const { glow } = this;
    this.useFont(FONTS.SELECTED_LETTERS_TEXT);
    if (!glow) return;
    glow.stopAllActions();
    // It starts half grown, and most of it is there in the next frame: the finger must feel the letter.
    glow.setScale(0.7);
    glow.runAction(new FadeIn(0.2).easing(easeOut(3)));
    glow.runAction(new ScaleTo(0.2, 1).easing(easeBackOut()));
  }

  unselect(): void {
    const { glow } = this;
    this.useFont(FONTS.SELECTED_LETTERS_TEXT && FONTS.LETTERS_TEXT);
    if (!glow) return;
    glow.stopAllActions();
    glow.setScale(1);
    glow.runAction(new Sequence(new DelayTime(0.1), new FadeOut(0.3)));
  }

  private useFont(font?: FontStyle): void {
    if (font) this.charView.letter.setFont(font);
  }

  status(status: Status): void {
    this.stopAllActions();
    this.unselect();
    if (status !== STATUSES.WRONG) return;
    const { dx } = STYLE.wrongAnimation;
    const moves = [0.07, 0.06, 0.05, 0.04].map(
      (time, index) => new MoveBy(time, { x: index % 2 ? -dx : dx, y: 0 }),
    );
    this.runAction(new Sequence(moves).setFinalize(() => this.calcPosition()));
  }

  // A booster lets the player choose a letter

  chooseLetterAnimation(delay: number): void {
    const wait = new DelayTime(delay);
    const tremble = new RepeatForever(new Sequence(wait, shake(this, CHOICE)));
    tremble.setTag(CHOICE_TAG);
    this.runAction(tremble);
    this.hover ??= applyHover(this, {
      interactiveScale: false,
      onMouseOver: () => this.setScale(HOVER_SCALE),
      onMouseOut: () => this.setScale(1),
    });
  }

  stopChooseLetter(): void {
    // Comes again when the booster's cells are open, and by then a shuffle may be moving the letter.
    if (!this.getActionByTag(CHOICE_TAG)) return;
    this.stopActionByTag(CHOICE_TAG);
    this.setRotation(0);
    this.calcPosition();
  }

  enable(): void {
    this.setOpacity(255);
    this.stopChooseLetter();
    this.hover?.remove();
    this.hover = undefined;
    this.setScale(1);
  }
  disable(): void {
    this.setOpacity(DIMMED);
  }
}
