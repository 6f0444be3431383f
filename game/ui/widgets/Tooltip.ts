/*
 * Builds a speech bubble around a text, a list of rewards or a node made by the caller, and keeps
 * it pointing at a target node. The constructor measures the content first and stretches the
 * background to it, but leaves the bubble invisible. Entering the stage either shows it at once or
 * hands showing and hiding over to a HUD control. Each showing works out the place anew, chooses
 * the side of the target and a scale that fits the screen, then plays the animation and starts the
 * closing timer. Hiding ends with the node removing itself.
 */
import {
  easeInOut,
  FadeIn,
  FadeOut,
  type NineSliceSprite,
  Node,
  type Point,
  RemoveSelf,
  ScaleTo,
  Sequence,
  type Size,
  Spawn,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { addEntries } from '../../core/addEntry';
import { clamp } from '../../core/texts';
import type { RewardsListComponent } from '../../levels/rewards/RewardsListComponent';
import { getRunningScene } from '../../media/runningScene';
import type { ControlName } from '../../scenes/focus/HudControls';
import { vandrel } from '../../vandrel';
import { createScale9Sprite, Scale9Rect } from '../images';
import type { PointerTouch } from '../input/PointerTouch';
import { VERTICAL } from '../layout/fitting';
import { COLORS } from '../styles/colors';
import { FONTS, type FontStyle, ON_ANY_GROUND } from '../styles/fonts';
import { defineUiStyles } from '../styles/styles';
import { createBalancedText } from '../text/paragraphs';
import type { LabelTTF } from './LabelTTF';
import { Layout } from './Layout';

declare module '../styles/fonts' {
  interface Fonts {
    TOOLTIP_TEXT: FontStyle;
    TOOLTIP_REWARDS_FONT: FontStyle;
  }
}

addEntries(FONTS, {
  TOOLTIP_TEXT: { size: 30, color: COLORS.DARK_TEXT_COLOR },
  TOOLTIP_REWARDS_FONT: { ...ON_ANY_GROUND, size: 30 },
});

const STYLE = defineUiStyles('Tooltip', {
  content: { padding: { x: 40, y: 30 }, offset: { y: 2 } },
  rewards: {
    margin: 20,
    iconWrap: { width: 70, height: 70 },
    text: { x: { align: 'right', dx: 10 }, y: { align: 'bottom', dy: -10 } } as const,
  },
  SIZE: { short: { width: 360 }, medium: { width: 480 }, long: { width: 600 } },
  /** How far its tip sticks out of the bubble. */
  ARROW: { top: 17, bottom: 16 },
});

/**
 * Read off the constructor by type alone: the class itself is reached through `vandrel` when a
 * list is made.
 */
type Rewards = ConstructorParameters<typeof RewardsListComponent>[0];

export interface TooltipOptions {
  text?: string;
  rewards?: Rewards;
  /** Puts the amounts of the rewards beside or below their icons. */
  textDirection?: number;
  size?: Partial<Size>;
  /** In place of text and rewards. */
  createContent?: () => Node;
  /** Where it would like to be: without room it takes the other side. */
  location?: number;
  /** Of the bubble, from the middle of the target and above its top. The arrow stays on the target. */
  offset?: Point;
  /** Seconds until it closes by itself. */
  duration?: number;
  /** It shows and closes with this HUD control, and outlasts a change of the focus. */
  control?: ControlName;
  /** Only a tap inside this node opens it. */
  clickableArea?: Node;
  /** False: the target keeps its size when it is pressed. */
  interactiveScale?: boolean;
  /** Opens anew where a second tap would close it. */
  forceShow?: boolean;
}

const SHOWN_SECONDS = 4;
const MOST_COLUMNS = 4;

/** A bubble that points at a node. Whoever makes one adds it to the moving layer. */
export class Tooltip extends Node {
  static readonly LOCATION_ABOVE = 0;
  static readonly LOCATION_BELOW = 1;
  static readonly SIZE = STYLE.SIZE;

  readonly duration: number;
  location: number = Tooltip.LOCATION_ABOVE;
  readonly bg: NineSliceSprite;
  readonly arrow = new Sprite();
  readonly content: Node;
  text?: LabelTTF;
  rewardsView?: RewardsListComponent;
  fitScale = 1;
  isClosing = false;

  constructor(
    readonly target: Node,
    readonly options: TooltipOptions = {},
  ) {
    super();
    this.duration = options.duration ?? SHOWN_SECONDS;
    // The background must exist before the content, since `createTextContent` falls back on its
    // natural height.
    this.bg = createScale9Sprite(bundles.tooltip!.frames.tooltip_bg_png!, Scale9Rect.TwoPixelXY);
    this.addChild(this.bg);
    this.addChild(this.arrow);
    this.content = options.createContent
      ? this.fitAround(options.createContent())
      : this.createTextContent(options);
    // Both ways of making the content have set this node's size by now, so the background can take
    // it over.
    this.bg.setContentSize(this.width, this.height);
    this.bg.addChild(this.content);
    this.content.setAlignment({ x: { align: 'center' }, y: { align: 'center', dy: STYLE.content.offset.y } });
    this.setCascadeOpacityEnabledRecursively();
    this.setVisible(false);
  }

  override onEnter(): void {
    super.onEnter();
    const { control } = this.options;
    const toggle = (isVisible: boolean) => (isVisible ? this.show() : this.hide());
    if (control) vandrel.focusManager.registerControl(control, this.createListener(toggle));
    else this.show();
  }

  // Content

  private fitAround(content: Node): Node {
    const { x, y } = STYLE.content.padding;
    // The content's own scale counts: 100 wide at scale 2 gives a bubble of 200 + 2 * 40 = 280.
    this.setContentSize(content.width * content.scaleX + 2 * x, content.height * content.scaleY + 2 * y);
    return content;
  }

  /**
   * Wide rewards widen the bubble beyond the asked size: 500 of rewards need 580, though the
   * default is 480. The text then wraps at that width less the padding, so 400 in a bubble of 480.
   * The rewards are therefore made before the text.
   */
  createTextContent({ text, rewards, size }: TooltipOptions): Node {
    const { padding } = STYLE.content;
    const height = size?.height ?? this.bg.height;
    if (rewards) this.rewardsView = this.createRewards(rewards);
    const rewardsWidth = this.rewardsView ? this.rewardsView.width + 2 * padding.x : 0;
    const width = Math.max(size?.width ?? STYLE.SIZE.medium.width, rewardsWidth);
    if (text) {
      this.text = createBalancedText(text, FONTS.TOOLTIP_TEXT, width - 2 * padding.x, height);
    }
    const content = new Layout([this.text, this.rewardsView], {
      direction: VERTICAL,
      margin: STYLE.rewards.margin,
    });
    // The height is only a minimum: content 80 high needs 80 + 2 * 30 = 140, even if 100 was asked
    // for.
    this.setContentSize(width, Math.max(height, content.height + 2 * padding.y));
    return content;
  }

  /**
   * A given `textDirection` switches off the fixed corner position of the amounts, since only one
   * of the two is passed on.
   */
  private createRewards(rewards: Rewards): RewardsListComponent {
    const { textDirection } = this.options;
    const { margin, iconWrap, text } = STYLE.rewards;
    return new vandrel.RewardsListComponent(rewards, {
      font: FONTS.TOOLTIP_REWARDS_FONT,
      iconWrap,
      textDirection,
      textPosition: textDirection === undefined ? text : undefined,
      noShowControls: true,
      help: true,
      separator: { horizontal: bundles.tooltip!.frames.tooltip_plus_png },
      margin: { x: margin, y: margin },
      // Up to four rewards stand in one row, more are spread over two: 5 gives 3 columns, 7 gives
      // 4.
      calcColumnsCount: (count) => (count <= MOST_COLUMNS ? count : Math.ceil(count / 2)),
    });
  }

  isTouchOnHelpButton(touch: PointerTouch): boolean {
    return Boolean(this.rewardsView?.getTargets().some(({ helpButton }) => helpButton?.hasTouch(touch)));
  }

  // Its place

  onAfterResize(): void {
    const { parent, width, height } = this;
    const scene = getRunningScene();
    const box = this.target.running ? this.target.getSceneBoundingBox() : undefined;
    // Without a target on stage, a parent or a scene there is nothing to measure against, and the
    // bubble keeps its last place and scale.
    if (!box || !parent || !scene) return;
    const room = vandrel.resolution.getSceneSize();
    // By default the bubble is raised by the length of its arrow, so that the tip just touches the
    // target. A given offset replaces this whole, its `y` included.
    const { location, offset = { x: 0, y: STYLE.ARROW.bottom } } = this.options;
    const top = box.y + box.height;
    // A bubble wanted below goes there only if its height fits under the target. Any other goes
    // above unless it would pass the upper edge: a target whose top is at 600, with offset 16 and
    // height 120, reaches 736 and is turned below in a room 700 high.
    const isBelow =
      location === Tooltip.LOCATION_BELOW ? box.y >= height : top + offset.y + height > room.height;
    this.location = isBelow ? Tooltip.LOCATION_BELOW : Tooltip.LOCATION_ABOVE;
    this.updateArrow();

    const x = box.x + box.width / 2;
    const y = isBelow ? box.y - STYLE.ARROW.top : top + offset.y;
    // The anchor is the edge that faces the target, so the bubble grows out of it and shrinks back
    // towards it when scaled.
    this.setAnchorPoint(0.5, isBelow ? 1 : 0);
    this.setPosition(parent.convertToNodeSpace(scene.convertToWorldSpace({ x, y })));
    // Only ever shrinks: a bubble 480 wide in a room of 400 gets 400 / 480, about 0.83.
    this.fitScale = Math.min(room.width / width, 1);
    this.setScale(this.fitScale);
    // The bubble stays on the screen, the arrow on the target.
    const half = (width * this.fitScale) / 2;
    // With a half width of 180 and a target at x = 100, the middle is clamped to 180, a shift of
    // 80. Only the background moves by it. It is a child of this scaled node, hence the division
    // by `fitScale` below.
    const shift = clamp(x + offset.x, half, room.width - half) - x;
    this.bg.setPosition(width / 2 + shift / this.fitScale, height / 2);
  }

  /**
   * Relies on `location` being settled already. The arrow hangs on the edge that faces the target
   * and sticks out by its own share, 17 over the top or 16 under the bottom.
   */
  updateArrow(): void {
    const { arrow, width, height } = this;
    const { tooltip_top_arrow_png, tooltip_bottom_arrow_png } = bundles.tooltip!.frames;
    const isBelow = this.location === Tooltip.LOCATION_BELOW;
    arrow.setSpriteFrame(isBelow ? tooltip_top_arrow_png! : tooltip_bottom_arrow_png!);
    arrow.setAnchorPoint(0.5, isBelow ? 1 : 0);
    arrow.setPosition(width / 2, isBelow ? height + STYLE.ARROW.top : -STYLE.ARROW.bottom);
  }

  // Coming and going

  show(): void {
    // Also stops a closing that is under way, whose last step would remove the node.
    this.stopAllActions();
    this.isClosing = false;
    // Must come before `fitScale` is read, as it is worked out in there and the whole animation is
    // scaled by it.
    this.onAfterResize();
    const { fitScale } = this;
    this.setVisible(true);
    this.setOpacity(0);
    this.setScale(0.85 * fitScale, 0.8 * fitScale);
    const swell = new ScaleTo(0.08, 1.05 * fitScale, 1.1 * fitScale);
    this.runAction(new Sequence(new FadeIn(0.03), swell, new ScaleTo(0.06, fitScale)));
    // No action: a resize runs every action to its end.
    this.unschedule(this.hide);
    this.scheduleOnce(this.hide, this.duration);
  }

  /**
   * A field rather than a method, so that `unschedule` and `scheduleOnce` are given the very same
   * function and it keeps its `this`. A second call while closing is ignored, or the fading would
   * start over.
   */
  readonly hide = (): void => {
    if (this.isClosing) return;
    this.isClosing = true;
    this.stopAllActions();
    // A bubble that is still small vanishes faster: 0.2 seconds at scale 1, 0.1 at scale 0.5.
    const seconds = 0.2 * this.scaleX;
    const vanish = new Spawn(new ScaleTo(seconds, 0.3), new FadeOut(seconds)).easing(easeInOut(2));
    this.runAction(new Sequence(vanish, new RemoveSelf()));
  };
}
