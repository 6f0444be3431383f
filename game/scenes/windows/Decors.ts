/*
 * Hangs ornaments on the parts of a window. A name in the window's style switches on the entry of
 * the same name in the shared table, provided the window has the part that the entry needs. The
 * constructor makes those that do not depend on a title and hands this object to the title;
 * initTitleDecorators makes the others. Nodes are kept by name, which is how later calls show,
 * resize or fade them.
 */
import {
  type AlignmentRule,
  CallFunc,
  DelayTime,
  type FrameHandle,
  type NineSliceSprite,
  Node,
  type PlaceRule,
  Sequence,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { Spine } from '../../media/Spine';
import { createScale9Sprite } from '../../ui/images';
import { VERTICAL } from '../../ui/layout/fitting';
import type { PerMode } from '../../ui/layout/forMode';
import { forMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import type { Buttons } from './Buttons';
import type { WindowTitle } from './WindowTitle';

type ScaleValue = number | { x: number; y: number };

/**
 * The wishes are tested in canShow and turned into a parent by findParent, where the first that
 * applies in the order title, background, background or foreground, whole window, button wins.
 */
interface Placement {
  /** A text names the kind of title that it needs. */
  lovesTitle?: boolean | string;
  lovesBackground?: boolean;
  lovesBackgroundAndForeground?: boolean;
  lovesWindow?: boolean;
  lovesButton?: boolean;
  /** Not on a window that is almost as high as the scene. */
  fearHigh?: boolean;
}

/** Names of pictures and skeletons are those of the bundle "main". */
export interface Decorator extends Placement {
  /**
   * An entry without a type is never shown.
   */
  type?: number;
  image?: string | FrameHandle;
  json?: string | VirtualJson;
  animation?: string;
  idle?: string;
  looped?: boolean;
  /** Seconds before the animation starts. */
  delay?: number;
  scale?: PerMode<ScaleValue>;
  rotation?: number;
  zOrder?: number;
  x?: PlaceRule['x'];
  y?: PlaceRule['y'];
  position?: AlignmentRule;
  compensateSafePadding?: boolean;
  /**
   * Both sizes are read for stretched panels only; a side that is not 'parent' keeps the picture's
   * own size.
   */
  width?: 'parent';
  height?: 'parent';
  /**
   * Distance between neighbouring copies. It and `direction` matter only for the repeatable type.
   */
  step?: number;
  direction?: number;
}

/** The parts of a window on which something may be hung. */
export interface DecoratedWindow extends Node {
  window?: Node;
  bg?: Node;
  foreground?: Node;
  windowTitle?: WindowTitle;
  buttons?: Buttons;
}

const TYPE_IMAGE = 0;
const TYPE_ANIMATION = 1;
const TYPE_SCALE9 = 2;
const TYPE_REPEATABLE = 3;

const HIGH_SHARE_OF_SCENE = 0.8;

const DECORATORS = defineStyles<Record<string, Decorator>>('Decorators', {});

/** The ornaments of a window: what skins describe in `Decorators`, and each window's style switches on. */
export class Decors {
  static readonly TYPE_IMAGE = TYPE_IMAGE;
  static readonly TYPE_ANIMATION = TYPE_ANIMATION;
  static readonly TYPE_SCALE9 = TYPE_SCALE9;
  static readonly TYPE_REPEATABLE = TYPE_REPEATABLE;

  readonly decors: Record<string, Node | undefined> = {};

  constructor(
    readonly parent: DecoratedWindow,
    readonly styles: Record<string, unknown>,
  ) {
    this.init(this.listWanted().filter((name) => !DECORATORS[name]!.lovesTitle));
    this.parent.windowTitle?.setDecors(this);
  }

  init(names: readonly string[]): void {
    // A name that already has a node is skipped, so a repeated call adds no second copy.
    for (const name of names) if (!this.decors[name]) this.add(name);
  }

  initTitleDecorators(): void {
    this.init(this.listWanted().filter((name) => DECORATORS[name]!.lovesTitle));
  }

  getDecorById(name: string): Node | undefined {
    return this.decors[name];
  }

  setVisible(name: string, visible: boolean): boolean {
    const node = this.decors[name];
    if (!node) return false;
    // Also cancels the delayed start that createSkeleton may have scheduled.
    if (!visible) node.stopAllActions();
    node.setVisible(visible);
    return true;
  }

  /** After a change of sizes. */
  updateAll(): void {
    for (const name of Object.keys(this.decors)) {
      const { type } = DECORATORS[name]!;
      const node = this.decors[name]!;
      // Panels and rows take their size from the parent when they are made, so they are made anew.
      // The old node must be detached first, as `add` overwrites the only reference to it. The
      // other types keep their size and are just aligned again.
      if (type === TYPE_SCALE9 || type === TYPE_REPEATABLE) {
        node.removeFromParent();
        this.add(name);
      } else alignIn(node, DECORATORS[name]!);
    }
  }

  /** Those that can fade do so. */
  hideAll(): void {
    for (const name of Object.keys(this.decors)) {
      const { type, animation } = DECORATORS[name]!;
      const fadeOut = `${animation}_fadeout`;
      const node = this.decors[name] as Spine;
      // The type is tested first because the cast to Spine holds for skeletons only. An animation
      // "glow" fades if the skeleton also has "glow_fadeout"; without one the ornament stays as it
      // is.
      if (type !== TYPE_ANIMATION || !node.hasAnimation(fadeOut)) continue;
      node.setAnimation(0, fadeOut, false);
      node.setCompleteListenerRemove();
    }
  }

  private listWanted(): string[] {
    return Object.keys(this.styles).filter((name) => {
      // Only the value true switches an ornament on. Names that the table does not know are
      // dropped here, which is why other methods may look them up without a check.
      const decorator = this.styles[name] === true ? DECORATORS[name] : undefined;
      return decorator && decorator.type !== undefined && this.canShow(decorator);
    });
  }

  private canShow(decorator: Decorator): boolean {
    const { bg, foreground, windowTitle, window } = this.parent;
    const { lovesTitle, lovesBackground, lovesBackgroundAndForeground, fearHigh } = decorator;
    // Must precede the comparison of kinds, which reads the title without testing it.
    if (lovesTitle && !windowTitle) return false;
    if (typeof lovesTitle === 'string' && lovesTitle !== windowTitle!.typeName) return false;
    if (lovesBackground && !bg) return false;
    if (lovesBackgroundAndForeground && !bg && !foreground) return false;
    // In a scene 1000 high the limit is 800: a window of 900 at scale 0.9 measures 810 and goes
    // without the ornament.
    const highest = HIGH_SHARE_OF_SCENE * vandrel.resolution.getSceneSize().height;
    return !fearHigh || !window || window.height * window.scale <= highest;
  }

  private findParent(decorator: Decorator): Node {
    const { bg, foreground, windowTitle, window, buttons } = this.parent;
    // The parts asserted here exist because canShow has refused every entry that lacks its part.
    if (decorator.lovesTitle) return windowTitle!;
    if (decorator.lovesBackground) return bg!;
    if (decorator.lovesBackgroundAndForeground) return foreground ?? bg!;
    if (decorator.lovesWindow) return this.parent;
    // Hangs on the first button of the row, or on the frame if there is none.
    return (decorator.lovesButton && buttons?.children[0]) || window!;
  }

  private add(name: string): void {
    const decorator = DECORATORS[name]!;
    // Found before the node is made, because panels and rows are measured by their parent.
    const parent = this.findParent(decorator);
    const node = create(decorator, parent);
    node.setLocalZOrder(decorator.zOrder ?? 0);
    parent.addChild(node);
    alignIn(node, decorator);
    this.decors[name] = node;
  }
}

function alignIn(node: Node, { position, x = 0, y = 0, compensateSafePadding }: Decorator): void {
  // A `position` replaces `x` and `y` altogether.
  const place = position ? (forMode(position) as PlaceRule) : { x, y };
  if (!compensateSafePadding) {
    node.setAlignment(place);
    return;
  }
  const { bottom } = vandrel.resolution.getSafePadding();
  const vertical = typeof place.y === 'number' ? { dy: place.y } : place.y;
  // Moves the ornament down by the lower safe padding. With a padding of 20, a `y` of 30 becomes
  // 10, a rule with `dy` 5 gets -15, and one without `dy` gets -20.
  const lowered =
    typeof place.y === 'number' ? place.y - bottom : { ...vertical, dy: (vertical.dy ?? 0) - bottom };
  node.setAlignment({ ...place, y: lowered });
}

function create(decorator: Decorator, parent: Node): Node {
  const { type, rotation, scale } = decorator;
  // Rows return early, so `scale` and `rotation` have no effect on them.
  if (type === TYPE_REPEATABLE) return createRow(decorator, parent);
  const node =
    type === TYPE_ANIMATION
      ? createSkeleton(decorator)
      : type === TYPE_SCALE9
        ? createPanel(decorator, parent)
        : new Sprite(findFrame(decorator));
  if (scale !== undefined) applyScale(node, forMode(scale));
  if (rotation) node.setRotation(rotation);
  return node;
}

function applyScale(node: Node, scale: ScaleValue): void {
  const { x, y } = typeof scale === 'number' ? { x: scale, y: scale } : scale;
  node.setScale(x, y);
  // The common base scale carries no sign, while those of the axes do: a mirrored ornament with x
  // -1 and y 1 has a base scale of 1 and a `baseScaleX` of -1.
  node.baseScale = Math.abs(x);
  node.baseScaleX = x;
  node.baseScaleY = y;
}

function findFrame({ image }: Decorator): FrameHandle {
  // A text is looked up in the bundle "main", which must be loaded by then; a handle is used
  // directly.
  return typeof image === 'string' ? bundles.main!.frames[image]! : image!;
}

function createPanel(decorator: Decorator, parent: Node): NineSliceSprite {
  const panel = createScale9Sprite(findFrame(decorator));
  const width = decorator.width === 'parent' ? parent.width : panel.width;
  panel.setContentSize(width, decorator.height === 'parent' ? parent.height : panel.height);
  return panel;
}

function createSkeleton({ json, animation = '', idle, looped = true, delay }: Decorator): Spine {
  const skeleton = new Spine(typeof json === 'string' ? bundles.main!.jsons[json]! : json!);
  const play = () => void skeleton.setAnimation(0, animation, looped);
  // A delay takes precedence over `idle`, which is then not used. Without a delay, `idle` takes
  // over after the animation and `looped` is not read.
  if (delay) skeleton.runAction(new Sequence(new DelayTime(delay), new CallFunc(play)));
  else if (idle) skeleton.setAnimationAndIdleAfter(animation, idle);
  else play();
  return skeleton;
}

/** An even number of copies, symmetric about the middle of the parent. */
function createRow(decorator: Decorator, parent: Node): Node {
  const { step = 0, direction } = decorator;
  const isUpright = direction === VERTICAL;
  const extent = isUpright ? parent.height : parent.width;
  // An extent of 500 with a step of 100 gives 2 * (3 - 1) = 4 copies, at 100, 200, 300 and 400.
  // The ends stay free, and a parent no longer than two steps gets no copies.
  const count = 2 * (Math.ceil(extent / 2 / step) - 1);
  const frame = findFrame(decorator);
  const row = new Node();
  for (let index = 0; index < count; index++) {
    const along = extent / 2 + (index - count / 2 + 0.5) * step;
    const sprite = new Sprite(frame);
    sprite.setPosition(isUpright ? 0 : along, isUpright ? along : 0);
    row.addChild(sprite);
  }
  return row;
}
