import {
  type AlignmentRule,
  CallFunc,
  DelayTime,
  easeIn,
  easeOut,
  FadeIn,
  FadeOut,
  Hide,
  MoveBy,
  MoveTo,
  Node,
  type Point,
  type Rect,
  ScaleTo,
  Sequence,
  type Size,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { type Padding, rectAddPadding, rectGetCenter } from '../../core/geometry';
import type { Timeout } from '../../core/Timeouts';
import { interruptGameplay } from '../../scenes/windows/interruptGameplay';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { VERTICAL } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { Button, createButtonRow } from '../../ui/widgets/Button';
import { BUTTON_STYLE, type ButtonSkin } from '../../ui/widgets/buttonStyles';
import { HelpButton } from '../../ui/widgets/HelpButton';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { DialogueFigure } from './DialogueFigure';
import { createItem, type DialogueItem, findDialogueMode, shrinkItems } from './dialogueItems';
import { calcMaxDimensions, listAllPositions, pickVariant, rectAround } from './dialoguePlaces';

const POSITIONS = {
  TOP: 'top',
  TOP_LOWER: 'top_lower',
  BOTTOM: 'bottom',
  CENTER: 'center',
  CENTER_LEFT: 'center_left',
} as const;
const GRAVITATE = { BOTTOM: 'bottom', TOP: 'top' } as const;

type PositionName = (typeof POSITIONS)[keyof typeof POSITIONS];
export type DialoguePosition = PositionName | AlignmentRule;
export type Gravity = (typeof GRAVITATE)[keyof typeof GRAVITATE];

export interface MinimalDialogueOptions {
  /** Not a key: the words themselves. */
  text?: string;
  items?: readonly DialogueItem[];
  /** The role that speaks. */
  person?: string;
  /** Parts of the scene; the box covers none of them, unless it is given a position. */
  rects?: readonly Rect[];
  /** What it speaks of; the first of `rects` when absent. */
  targetRect?: Rect;
  position?: DialoguePosition | ((dialogue: MinimalDialogue) => DialoguePosition);
  /** Towards an edge of the scene instead of towards the target. */
  gravitate?: Gravity;
  /** For a place between board and wheel, in every layout. */
  isLow?: boolean;
  /** Seconds until it appears. */
  delay?: number;
  /** Stays, even where it is in the way. */
  persistent?: boolean;
  /** Seconds for which it may be in the way. */
  overlapDuration?: number;
  shortAnimations?: boolean;
  direction?: number;
  onOk?(): void;
  okText?: string;
  onCancel?(): void;
  cancelText?: string;
  onHelp?(): void;
}

const sides = (top: number, bottom: number, left: number, right: number): Padding => ({
  top,
  bottom,
  left,
  right,
});
const centered = (y: { align: 'top' | 'bottom' | 'center'; dy?: number }) =>
  ({ x: { align: 'center' }, y }) as const;

const STYLE = defineStyles('MinimalDialogue', {
  /** On a square screen it must fit between board and wheel: see `findDialogueMode`. */
  scale: [0.6, 0.57, 1],
  maxWidth: { wide: 1290, upright: 774 },
  /** On a square screen the boosters stand beside it. */
  low: { scale: 0.44, maxWidth: [774, 960, 1500] },
  height: 306,
  sceneMargin: 10,
  minTextWidth: 500,
  margin: 10,
  /** From what it keeps clear of. */
  distance: { wide: 10, upright: 5 },
  targetPadding: sides(15, 25, 15, 20),
  padding: { wide: sides(15, 25, 20, 50), upright: sides(15, 20, 0, 20) },
  helpPadding: { wide: sides(35, 35, 85, 85), upright: sides(25, 25, 60, 60) },
  /** `onBackground`: on the bubble's left end, else beside it, on the side of the screen's nearer edge. */
  person: { margin: 40, offset: 20, onBackground: false },
  // A phone held sideways shows everything small, and the finger stays as big.
  buttons: [
    { width: 260, height: 80, margin: 10 },
    { width: 260, height: 80, margin: 10 },
    { width: 430, height: 134, margin: 28 },
  ],
  helpButton: { x: { align: 'right', dx: 10 }, y: { align: 'top', dy: 10 } } as const,
  moveDistance: 20,
  positions: {
    top: centered({ align: 'top', dy: -100 }),
    top_lower: centered({ align: 'top', dy: -200 }),
    bottom: centered({ align: 'bottom', dy: 20 }),
    center: centered({ align: 'center' }),
    // Whatever its name says.
    center_left: { x: { align: 'right' }, y: { align: 'center' } },
  } satisfies Record<PositionName, AlignmentRule>,
});

const ZORDER = 20;
const DELAY_SECONDS = 0.5;
const OVERLAP_SECONDS = 3;
const FADE_SECONDS = 0.3;
const HIDE_SECONDS = 0.6;
/** A box that follows another so soon makes less of a show. */
const RECENT_MS = 30_000;

/** The speech box in which the hero explains one thing. Add it to a node of the scene's size, then `display` it. */
export class MinimalDialogue extends Node {
  static readonly POSITIONS = POSITIONS;
  static readonly GRAVITATE = GRAVITATE;
  static lastShown = Number.NEGATIVE_INFINITY;

  readonly items: readonly DialogueItem[];
  readonly showUpDelay: number;
  targetRect?: Rect;
  shown = false;
  /** No free place was found. */
  temporaryPosition = false;
  basePosition: Point = { x: 0, y: 0 };
  bg!: Node;
  content?: Layout;
  personNode!: DialogueFigure;
  okButton?: Button;
  cancelButton?: Button;
  helpButton?: Button;
  private hideTimeout?: Timeout;
  /** Waits for the end of the hiding. */
  private onceHidden?: () => void;

  constructor(private readonly options: MinimalDialogueOptions = {}) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.setLocalZOrder(ZORDER);
    this._setGlobalZOrder(true);
    this.avoidNode = 'MinimalDialogue';
    this.items = options.items ?? (options.text ? [options.text] : []);
    this.targetRect = options.targetRect ?? options.rects?.[0];
    this.showUpDelay = options.delay ?? DELAY_SECONDS;
    this.addCleaner(() => {
      this.clearHideTimeout();
      this.endHiding();
    });
  }

  display(): void {
    this.createContent();
    this.updatePosition();
    if (Date.now() - MinimalDialogue.lastShown < RECENT_MS) this.options.shortAnimations = true;
    MinimalDialogue.lastShown = Date.now();
    this.showUp();
    this.updateHideTimeout();
    if (this.okButton || this.cancelButton) interruptGameplay(this);
  }

  onResize(): void {
    if (!this.shown) return;
    this.stopAllActions();
    this.createContent();
    this.updatePosition();
    this.updateHideTimeout();
  }

  updateTargets(rects: readonly Rect[]): void {
    this.options.rects = rects;
    this.targetRect = rects[0];
    this.onResize();
  }

  // What is in it

  createContent(maxSize?: Size): void {
    for (const item of this.items) if (item instanceof Node) item.removeTemporarily(false);
    this.removeAllChildren();
    const { resolution } = vandrel;
    const layout = resolution.isVertical() ? 'upright' : 'wide';
    const { isLow } = this.options;
    const scale = isLow ? STYLE.low.scale : STYLE.scale[findDialogueMode()]!;
    const { top, bottom, left, right } = (this.options.onHelp ? STYLE.helpPadding : STYLE.padding)[layout];

    this.personNode = new DialogueFigure(this.options.person);
    this.personNode.setScale(scale);
    const personWidth = this.personNode.width * scale;
    const textLeft = personWidth + STYLE.person.margin + left;
    const room = resolution.getSceneSize().width - 2 * STYLE.sceneMargin;
    const widest = isLow ? forMode(STYLE.low.maxWidth) : STYLE.maxWidth[layout];
    const maxWidth = Math.min(room, widest, maxSize?.width ?? room);
    // Buttons keep a size for the finger on every screen, and take no room from the words.
    const { onOk, onCancel } = this.options;
    const height = STYLE.height * scale + (onOk || onCancel ? getButtonStyle().height : 0);
    const area = { width: maxWidth - textLeft - right, height: height - top - bottom };
    const content = this.createLayout(area);
    const textWidth = Math.max(content.width, Math.min(STYLE.minTextWidth * scale, area.width));
    this.setContentSize(textLeft + textWidth + right, height);

    this.bg = this.createBubble(scale, STYLE.person.onBackground ? 0 : STYLE.person.offset + personWidth);
    content.setPosition(textLeft + textWidth / 2, bottom + area.height / 2);
    this.content = content;
    this.bg.addChild(content);
    if (this.options.onHelp) this.createHelpButton(scale);
    this.bg.setCascadeOpacityEnabledRecursively();
    this.addChild(this.bg);
    this.addChild(this.personNode);
  }

  private createLayout(area: Size): Layout {
    const { onOk, okText, onCancel, cancelText, direction = VERTICAL } = this.options;
    const { button_green, button_red } = BUTTON_STYLE.Images;
    const margin = onOk || onCancel ? getButtonStyle().margin : STYLE.margin;
    this.cancelButton =
      onCancel && createActionButton(cancelText ?? Messages.get('Cancel'), button_red, onCancel);
    this.okButton = onOk && createActionButton(okText ?? Messages.get('OK'), button_green, onOk);
    const nodes = this.items.map((item) => createItem(item, area.width, margin));
    const buttons =
      onOk || onCancel ? createButtonRow([this.cancelButton, this.okButton], margin) : undefined;
    if (direction === VERTICAL) {
      // Only the words give way: a finger needs the whole button.
      const below = buttons ? buttons.height + margin : 0;
      shrinkItems(nodes, { width: area.width, height: area.height - below });
    } else for (const node of nodes) shrinkItems([node], area);
    return new Layout([...nodes, buttons], { direction, margin });
  }

  private createBubble(scale: number, left: number): Node {
    const { width, height } = this;
    const picture = createScale9Sprite(
      bundles.dialogues_minimal!.frames.bg_minimal_png!,
      Scale9Rect.TwoPixelXY,
    );
    picture.setContentSize((width - left) / scale, height / scale);
    picture.setScale(scale);
    const bubble = new Node();
    bubble.setContentSize(width, height);
    for (const node of [bubble, picture]) {
      node.setAnchorPoint(0.5, 0.5);
      node.setPosition(width / 2, height / 2);
    }
    picture.x += left / 2;
    bubble.addChild(picture);
    return bubble;
  }

  private createHelpButton(scale: number): void {
    const button = Object.assign(new HelpButton({ callback: this.options.onHelp }), { alwaysOn: true });
    button.baseScale = scale;
    button.setScale(scale);
    this.bg.addChild(button);
    button.setAlignment(STYLE.helpButton);
    this.helpButton = button;
  }

  // Its place

  updatePosition(): void {
    this.temporaryPosition = !this.calculatePosition() && !this.squeezeIn();
    if (this.temporaryPosition) this.defaultSlot();
    this.basePosition = this.getPosition();
    this.updateOrientation();
  }

  private updateOrientation(): void {
    const { bg, personNode, width } = this;
    const { onBackground, offset } = STYLE.person;
    const isMirrored = !onBackground && this.x > vandrel.resolution.getSceneSize().width / 2;
    const scale = personNode.scaleY;
    const personWidth = personNode.width * scale;
    const fromEnd = offset + personWidth / 2;
    personNode.setScale(isMirrored ? -scale : scale, scale);
    personNode.setPosition(isMirrored ? width - fromEnd : fromEnd, this.height / 2);
    bg.x = width / 2 - (isMirrored ? offset + personWidth : 0);
  }

  isDynamicPosition(): boolean {
    return !this.options.position && Boolean(this.options.rects?.length);
  }

  /** Whether it covers nothing that it should not. */
  private calculatePosition(): boolean {
    if (this.isDynamicPosition()) return this.calcDynamicPosition();
    const { position = POSITIONS.BOTTOM } = this.options;
    const place = typeof position === 'function' ? position(this) : position;
    const rule = typeof place === 'string' ? STYLE.positions[place] : place;
    const parentSize = vandrel.resolution.getSceneSize();
    this.setPosition(this.positionFromAlignment(rule, undefined, { parentSize }) as Point);
    return true;
  }

  private calcDynamicPosition(): boolean {
    const { resolution } = vandrel;
    const scene = resolution.getSceneSize();
    const distance = STYLE.distance[resolution.isVertical() ? 'upright' : 'wide'];
    const { gravitate } = this.options;
    const anchor = gravitate
      ? { x: scene.width / 2, y: gravitate === GRAVITATE.TOP ? scene.height : 0 }
      : rectGetCenter(this.targetRect!);
    const { center, overlap } = pickVariant(
      listAllPositions(this, this.listRects(), scene, distance),
      anchor,
    );
    this.setPosition(center);
    return !overlap;
  }

  /** Tries once more, with a narrower box. */
  private squeezeIn(): boolean {
    const size = calcMaxDimensions(rectAround(this.getPosition(), this), this.listRects());
    if (size.width < STYLE.minTextWidth) return false;
    this.createContent(size);
    return this.calculatePosition();
  }

  private defaultSlot(): void {
    this.createContent();
    this.setPosition(this.width / 2, (2 * vandrel.resolution.getSceneSize().height) / 3);
  }

  listRects(): Rect[] {
    const { rects = [] } = this.options;
    return rects.map((rect) => (rect === this.targetRect ? rectAddPadding(rect, STYLE.targetPadding) : rect));
  }

  // Coming and going

  /** A box that is in the way goes by itself, when there has been time to read it. */
  private updateHideTimeout(): void {
    const { persistent, overlapDuration = OVERLAP_SECONDS } = this.options;
    const delayMs = 1000 * (this.showUpDelay + overlapDuration);
    if (!this.temporaryPosition || persistent) this.clearHideTimeout();
    else this.hideTimeout ??= vandrel.timeouts.setTimeout(() => this.hide(), delayMs);
  }

  private clearHideTimeout(): void {
    vandrel.timeouts.clearTimeout(this.hideTimeout);
    this.hideTimeout = undefined;
  }

  showUp(): void {
    if (this.shown) return;
    this.shown = true;
    this.vanish();
    this.runAction(new Sequence(new DelayTime(this.showUpDelay), new CallFunc(() => this.fadeInShowUp())));
    this.endHiding();
  }

  private fadeInShowUp(): void {
    const { bg, basePosition } = this;
    this.setPosition(basePosition.x, basePosition.y - STYLE.moveDistance);
    this.runAction(new MoveTo(FADE_SECONDS, basePosition).easing(easeOut(2)));
    bg.setVisible(true);
    bg.runAction(new FadeIn(FADE_SECONDS));
    this.personNode.showUp(this.options.shortAnimations);
    vandrel.effects.fire('ui.minimaldialogue.show');
  }

  hide(callback: () => void = EMPTY_FUNCTION, instant?: boolean): void {
    this.clearHideTimeout();
    const wasShown = this.shown;
    this.shown = false;
    if (!wasShown || instant || !this.bg.visible) {
      if (wasShown) this.vanish();
      callback();
      return;
    }
    const { shortAnimations } = this.options;
    this.stopAllActions();
    this.bg.stopAllActions();
    if (shortAnimations) this.fadeOutHide();
    else this.bubbleHide();
    this.personNode.hide(shortAnimations);
    this.onceHidden = callback;
    this.runAction(new Sequence(new DelayTime(HIDE_SECONDS), new CallFunc(() => this.endHiding())));
  }

  remove(callback: () => void = EMPTY_FUNCTION, instant?: boolean): void {
    const leave = () => {
      if (!this.stopListeners) this.removeFromParent();
      callback();
    };
    // Its force may have left the stage before it.
    this.hide(leave, instant || this.stopListeners);
  }

  private fadeOutHide(): void {
    this.runAction(new MoveBy(FADE_SECONDS, { x: 0, y: -STYLE.moveDistance }).easing(easeIn(2)));
    this.bg.runAction(new Sequence(new FadeOut(FADE_SECONDS), new Hide()));
  }

  private bubbleHide(): void {
    const burst = [new ScaleTo(0.17, 1.16, 1.26), new ScaleTo(0.17, 0).easing(easeOut(2))];
    this.bg.runAction(new Sequence(new DelayTime(0.13), ...burst, new Hide()));
  }

  private vanish(): void {
    const { bg } = this;
    this.stopAllActions();
    bg.stopAllActions();
    bg.setOpacity(0);
    bg.setScale(1);
    bg.setVisible(false);
    this.personNode.setVisible(false);
  }

  private endHiding(): void {
    const { onceHidden } = this;
    this.onceHidden = undefined;
    onceHidden?.();
  }
}

const getButtonStyle = () => STYLE.buttons[findDialogueMode()]!;

/** It answers under any focus. */
function createActionButton(text: string, type: ButtonSkin | undefined, onClicked: () => void): Button {
  const { width, height } = getButtonStyle();
  return Object.assign(new Button({ width, height, text, type, onClicked }), { alwaysOn: true });
}
