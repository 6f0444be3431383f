import {
  type Action,
  CallFunc,
  DelayTime,
  easeIn,
  FadeOut,
  type FrameHandle,
  MoveBy,
  MoveTo,
  Node,
  RemoveSelf,
  ScaleTo,
  Sequence,
  Sprite,
} from '#engine';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import type { Current } from './Current';
import { CurrentLetterView } from './CurrentLetterView';

type Callback = () => void;

const bottom = (dy: number) => ({ x: { align: 'center' }, y: { align: 'bottom', dy } }) as const;

const STYLE = defineStyles('CurrentView', {
  width: 500,
  height: 80,
  position: [bottom(475), bottom(500), bottom(550)],
  statusIcon: { offsetX: 25 },
  /** Room beside a long word. */
  indent: 400,
  zOrder: 2,
});

const MOVE_SECONDS = 0.1;
const FADE_SECONDS = 0.2;
const SHAKE_SECONDS = 0.08;
/** Where it goes from side to side, in steps of 9 units from its place. */
const SHAKE = [1, -2, 2, -2, 2, -1, 0];
const SHAKE_STEP = 9;
const ICON_SCALE = 0.4;
const ICON_SECONDS = 0.07;

const fadeOut = () => new FadeOut(FADE_SECONDS).easing(easeIn(2));

/** The word that is being joined, letter by letter, and how it was judged. */
export class CurrentView extends Node {
  /** In the order of the word. One that has flown away stays in the list until the next word. */
  letters: CurrentLetterView[] = [];
  readonly lettersHolder = new Node();
  /** All that were made; those without a parent are free. */
  private readonly made: CurrentLetterView[] = [];

  constructor(readonly current: Current) {
    super();
    this.avoidNode = 'CurrentView';
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(STYLE.width, STYLE.height);
    this.setLocalZOrder(STYLE.zOrder);
    this.lettersHolder.setAnchorPoint(0.5, 0.5);
    this.lettersHolder.setPosition(this.width / 2, this.height / 2);
    this.addChild(this.lettersHolder);
    for (const node of [this, this.lettersHolder]) {
      node.cascadeOpacityEnabled = true;
      node.cascadeColorEnabled = true;
    }
    this.setAlignment(STYLE.position);
    this.subscribe();
    this.addCleaner(() => {
      for (const view of this.made)
        if (!view.parent) Node.PerformRecursiveFromLeaves(view, (node) => node.cleanup());
    });
  }

  private subscribe(): void {
    const { current } = this;
    current.on('push', (letter: string, silent?: boolean) => this.push(letter, silent), this);
    current.on('pop', () => this.pop(), this);
    current.on('reset', () => this.reset(), this);
    current.on('clear', (done: Callback) => this.clear(done), this);
    current.on(
      'right',
      (icon: FrameHandle | undefined, done: Callback) => this.runStatusAnimation(icon, done),
      this,
    );
    current.on(
      'wrong',
      (icon: FrameHandle | undefined, done: Callback) => this.runWrongAnimation(icon, done),
      this,
    );
    current.onGetLetterView = this.createListener((letter: string) => this.getLetterAndMark(letter));
  }

  onResize(): void {
    this.adjustScale();
  }

  /** Drawing a letter for the first time costs more than all else that happens under a moving finger. */
  prepareLetters(letters: readonly string[]): void {
    for (const letter of letters) this.takeLetterView(letter.toUpperCase()).charView.letter.prepare();
  }

  private takeLetterView(char: string): CurrentLetterView {
    let view = this.made.find((candidate) => candidate.char === char && !candidate.parent);
    if (view) view.reuse();
    else {
      view = new CurrentLetterView(char);
      this.made.push(view);
    }
    return view;
  }

  // The word grows and shrinks

  push(letter: string, silent?: boolean): void {
    const view = this.takeLetterView(letter.toUpperCase());
    this.letters.push(view);
    this.lettersHolder.addChild(view);
    view.setPosition(this.calcLetterPositionX(this.letters.length - 1), 0);
    if (silent) this.lettersHolder.x = this.calcHolderX();
    else {
      view.showUp();
      this.animateMoveX();
    }
    this.adjustScale();
  }

  pop(): void {
    const view = this.letters.pop();
    if (!view) return;
    this.animateMoveX();
    if (this.letters.length) this.adjustScale();
    view.stopAllActions();
    view.runAction(new Sequence(fadeOut(), new RemoveSelf(false)));
  }

  /** Makes room for the next word at once. */
  reset(done?: Callback): void {
    const { lettersHolder } = this;
    this.letters = [];
    for (const child of [...lettersHolder.children]) {
      lettersHolder.removeChild(child, !(child instanceof CurrentLetterView));
    }
    lettersHolder.stopAllActions();
    lettersHolder.setPosition(this.width / 2, this.height / 2);
    this.stopAllActions();
    this.setScale(1);
    this.setOpacity(255);
    done?.();
  }

  private get letterWidth(): number {
    const [first] = this.letters;
    return first ? first.width * first.baseScale : 0;
  }

  calcLetterPositionX(index: number): number {
    return index * this.letterWidth;
  }

  /** The letters begin at the holder, and the word shall stand in the middle. */
  private calcHolderX(): number {
    return this.width / 2 - this.calcLetterPositionX(Math.max(0, this.letters.length - 1)) / 2;
  }

  animateMoveX(): void {
    const { lettersHolder } = this;
    lettersHolder.stopAllActions();
    lettersHolder.runAction(new MoveTo(MOVE_SECONDS, { x: this.calcHolderX(), y: this.height / 2 }));
  }

  /** A long word shrinks on a narrow screen, and keeps its size while letters are taken back. */
  adjustScale(): void {
    const width = this.letters.length * this.letterWidth + STYLE.indent;
    const scale = vandrel.resolution.getSceneSize().width / width;
    if (this.letters.length && scale < this.scaleX) this.runAction(new ScaleTo(MOVE_SECONDS, scale));
  }

  // How it was judged

  animateHide(): Action {
    return fadeOut();
  }

  clear(done: Callback): void {
    this.stopAllActions();
    this.runAction(new Sequence(this.animateHide(), this.resetAfter(done)));
  }

  runStatusAnimation(icon: FrameHandle | undefined, done: Callback): void {
    this.stopAllActions();
    const scale = this.scaleX;
    this.runAction(
      new Sequence(
        new DelayTime(0.2),
        new ScaleTo(0.2, 1.2 * scale),
        new ScaleTo(0.2, scale),
        this.animateHide(),
        new ScaleTo(0.3, 1.2 * scale),
        this.resetAfter(done),
      ),
    );
    this.runIconsStatusAnimation(icon);
  }

  runWrongAnimation(icon: FrameHandle | undefined, done: Callback): void {
    this.stopAllActions();
    const shake = SHAKE.map(
      (to, index) => new MoveBy(SHAKE_SECONDS, { x: (to - (SHAKE[index - 1] ?? 0)) * SHAKE_STEP, y: 0 }),
    );
    const action = new Sequence([...shake, this.animateHide(), this.resetAfter(done)]);
    this.runAction(action.setFinalize(() => this.doAlignment()));
    this.runIconsStatusAnimation(icon);
  }

  private resetAfter(done: Callback): Action {
    return new CallFunc(() => this.reset(done));
  }

  runIconsStatusAnimation(icon?: FrameHandle): void {
    if (!icon || !this.letters.length) return;
    const sprite = new Sprite(icon);
    sprite.setPosition(this.calcLetterPositionX(this.letters.length) + STYLE.statusIcon.offsetX, 0);
    sprite.setScale(ICON_SCALE);
    this.lettersHolder.addChild(sprite);
    sprite.runAction(new ScaleTo(ICON_SECONDS, 1));
  }

  /** Each letter flies once, so that a word with two of them gives two. */
  getLetterAndMark(letter: string): CurrentLetterView | undefined {
    const char = letter.toUpperCase();
    const view = this.letters.find((candidate) => candidate.char === char && !candidate.isFlying());
    view?.setFlying();
    return view;
  }
}
