/*
 * Builds a panel for one reward and plays it through a timed entrance, a change and an exit. The
 * reward's descriptor decides the content: each optional getCustomReward method that is missing or
 * gives nothing drops its part or its effect. The constructor leaves the finished panel hidden
 * near the right edge of the scene, and collectAnimate then queues actions on the panel, its
 * plate, the tooltip and the text. The panel removes itself at the end, so an instance is meant
 * for one run.
 */
import {
  type Action,
  type AlignmentRule,
  CallFunc,
  type Color,
  DelayTime,
  easeBackOut,
  easeInOut,
  easeOut,
  type FrameHandle,
  MoveBy,
  Node,
  RemoveSelf,
  RotateBy,
  ScaleTo,
  Sequence,
  Show,
  Spawn,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { VirtualJson } from '../../bundles/VirtualJson';
import { addEntries } from '../../core/addEntry';
import { createLoop } from '../../media/animations/skeletons';
import { Spine } from '../../media/Spine';
import type { SkeletonSource } from '../../media/skeletonFiles';
import type { Reward } from '../../player/rewards/Reward';
import type { CustomAnimations } from '../../player/rewards/RewardType';
import { CENTER } from '../../scenes/components/alignments';
import { createScale9Sprite } from '../../ui/images';
import { fitToBox } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';

/**
 * Declares the type only. While no skin fills the slot, the constructor falls back to the frame of
 * the sidebar bundle.
 */
declare module '../../hud/skins/SkinManager' {
  interface SkinSlots {
    sidebarBg: FrameHandle;
  }
}

declare module '../../ui/styles/fonts' {
  interface Fonts {
    CUSTOM_REWARD_TOOLTIP_TEXT: FontStyle;
  }
}

declare module '../../ui/styles/colors' {
  interface Colors {
    CUSTOM_REWARD_TOOLTIP_COLOR: Color;
  }
}

// Has to run before the fonts are added, because the font entry below reads this colour while the
// module loads.
addEntries(COLORS, { CUSTOM_REWARD_TOOLTIP_COLOR: { r: 148, g: 49, b: 19, a: 255 } });
addEntries(FONTS, {
  CUSTOM_REWARD_TOOLTIP_TEXT: { size: 40, color: COLORS.CUSTOM_REWARD_TOOLTIP_COLOR, fnt: true },
});

const STYLE = defineStyles('CustomRewardView', {
  y: 120,
  /** To the right edge of the screen. */
  padding: 10,
  /** From where it comes in. */
  hideOffset: 500,
  icon: { position: { ...CENTER } as AlignmentRule },
  animation: { ...CENTER } as AlignmentRule,
  progress: { x: { align: 'left', dx: 0 }, y: { align: 'bottom', dy: -40 } } as AlignmentRule,
  tooltip: {
    x: { align: 'left', dx: -80 },
    y: { align: 'top', dy: 45 },
    width: 125,
    height: 75,
    /** How much narrower the text is. */
    offset: 20,
    arrow: { x: { align: 'right', dx: 8 }, y: { align: 'bottom', dy: -8 } } as AlignmentRule,
    SKIP_RESOLUTION: { showUpRotation: 150, afterShowUpRotation: 10 },
    xOffset: 200,
    yOffset: 100,
  },
});

/**
 * In seconds. Panels with index 0, 1 and 2 start at 0, 1 and 2.
 */
const DURATION = 1;
const UPRIGHT_SCALE = 0.8;
/** Where a skeleton has no animations for the moments of a reward. */
const ONLY_ANIMATION = 'animation';

/** A panel at the edge of the screen in which something is seen to fill up, such as a piggy bank. */
export class CustomRewardView extends Node {
  private readonly bg: Node;
  private readonly icon?: Node;
  private readonly rewardAnimation?: Spine;
  private readonly progress?: Spine;
  private readonly tooltip?: Node;
  /**
   * Not readonly, since createTooltip assigns it outside the constructor body. It is absent
   * whenever the tooltip is.
   */
  private tooltipText?: LabelTTF;

  constructor(
    readonly reward: Reward,
    /** Among those that are shown one after the other. */
    readonly index: number,
  ) {
    super();
    const { descriptor } = reward;
    // The skin's plate wins. Without one the sidebar bundle must be loaded, as the assertion
    // checks nothing at run time.
    const image = vandrel.skins.getSlot('sidebarBg') ?? bundles.sidebar!.frames.icon_bg;
    this.bg = createScale9Sprite(image as FrameHandle);
    // The panel takes the size of its plate before anything else is placed: the progress skeleton
    // is fitted to this width, and onResize computes the position from it.
    this.setContentSize(this.bg.getContentSize());
    this.addChild(this.bg);
    this.bg.setPosition(this.width / 2, this.height / 2);

    const icon = descriptor.getCustomRewardIcon?.();
    if (icon)
      this.icon = this.add(
        createIcon(icon, descriptor.getCustomRewardIconAnimation?.()),
        STYLE.icon.position,
      );
    this.tooltip = this.createTooltip();
    const animation = descriptor.getCustomRewardAnimation?.();
    if (animation) this.rewardAnimation = this.add(new Spine(animation), STYLE.animation);
    const progress = descriptor.getCustomRewardProgress?.();
    if (progress) {
      this.progress = this.add(
        createLoop(progress, descriptor.getCustomRewardProgressAnimation?.()?.before),
        STYLE.progress,
      );
      fitToBox(this.progress, { width: this.width });
    }
    // Stays hidden until the Show in collectAnimate, so panels that wait for their turn are not
    // seen.
    this.setVisible(false);
    this.onResize();
  }

  /**
   * Parts become children of the plate, not of the panel, so they travel with it when it slides
   * in.
   */
  private add<T extends Node>(node: T, place: AlignmentRule): T {
    this.bg.addChild(node);
    node.setAlignment(place);
    return node;
  }

  /**
   * Only an undefined text means no tooltip; an empty string still gets a bubble. The
   * custom_reward bundle is needed only once there is a text.
   */
  private createTooltip(): Node | undefined {
    const text = this.getText(true);
    if (text === undefined) return undefined;
    const { width, height, arrow, x, y } = STYLE.tooltip;
    const { tooltip_bubble, tooltip_arrow } = bundles.custom_reward!.frames;
    const bubble = createScale9Sprite(tooltip_bubble!);
    bubble.setContentSize(width, height);
    this.add(bubble, { x, y } as AlignmentRule);
    const tip = new Sprite(tooltip_arrow!);
    bubble.addChild(tip);
    tip.setAlignment(arrow);
    this.tooltipText = generateOnlyText(text, FONTS.CUSTOM_REWARD_TOOLTIP_TEXT!);
    bubble.addChild(this.tooltipText);
    this.tooltipText.setAlignment(CENTER);
    this.fitText();
    bubble.setVisible(false);
    return bubble;
  }

  /**
   * True asks for the text shown at first, false for the one that changeText puts in its place.
   */
  private getText(before: boolean): string | undefined {
    return this.reward.descriptor.getCustomRewardText?.(this.reward.value, before);
  }

  /**
   * Leaves the offset free in the bubble: with the values above the text gets 125 - 20 = 105. It
   * has to run again after each change of the string.
   */
  private fitText(): void {
    const { width, offset } = STYLE.tooltip;
    this.tooltipText?.fitTo(width - offset);
  }

  /**
   * The scaled width counts for the right edge. In an upright scene 1000 wide, a panel of 200 is
   * drawn 160 wide and stands at x = 1000 - 160 - 10 = 830.
   */
  onResize(): void {
    const { width } = vandrel.resolution.getSceneSize();
    this.setScale(vandrel.resolution.isVertical() ? UPRIGHT_SCALE : 1);
    this.setPosition(width - this.width * this.scale - STYLE.padding, STYLE.y);
  }

  /** Seconds until the next one may come in. */
  getAnimationDuration(): number {
    return DURATION;
  }

  /**
   * Entrance and exit move different nodes, the plate inside the panel and then the panel itself,
   * so the two moves don't disturb each other. For index 2, leaving out any time the effects take,
   * the plate jumps aside at 2.0, the panel is shown at 2.1, the plate slides in from 2.2 to 2.7,
   * and the panel slides out from 3.0 to 3.5. The next panel starts at 3.0, while this one leaves.
   */
  collectAnimate(): void {
    const { descriptor } = this.reward;
    const { hideOffset } = STYLE;
    const start = this.index * DURATION;
    this.runAction(
      new Sequence([
        new DelayTime(start + 0.1),
        new Show(),
        new DelayTime(0.9),
        ...fire(descriptor.getCustomRewardCloseEffect?.()),
        new MoveBy(0.5, hideOffset, 0).easing(easeInOut(1)),
        new RemoveSelf(),
      ]),
    );
    // The jump aside comes 0.1 seconds before the panel's Show; the other way round the plate
    // would flash up at its resting place.
    this.bg.runAction(
      new Sequence([
        new DelayTime(start),
        new MoveBy(0, hideOffset, 0),
        new DelayTime(0.2),
        ...fire(descriptor.getCustomRewardOpenEffect?.()),
        new MoveBy(0.5, -hideOffset, 0).easing(easeBackOut()),
      ]),
    );
    // A separate action, so that the skeletons start as the panel becomes visible and run on
    // during the slide.
    this.bg.runAction(new Sequence(new DelayTime(start + 0.1), new CallFunc(() => this.playSkeletons())));
    this.showTooltip(start + 0.1);
    this.changeText();
  }

  private playSkeletons(): void {
    const { icon, rewardAnimation, progress } = this;
    const { descriptor } = this.reward;
    rewardAnimation?.setAnimation(0, ONLY_ANIMATION);
    rewardAnimation?.setCompleteListenerRemove();
    // The icon may be a plain Sprite, which has no animations to play.
    if (icon instanceof Spine) playChange(icon, descriptor.getCustomRewardIconAnimation?.());
    if (progress) playChange(progress, descriptor.getCustomRewardProgressAnimation?.());
  }

  /** It whirls out of the panel. */
  private showTooltip(delay: number): void {
    const { tooltip } = this;
    if (!tooltip) return;
    const { xOffset, yOffset, SKIP_RESOLUTION } = STYLE.tooltip;
    const { showUpRotation, afterShowUpRotation } = SKIP_RESOLUTION;
    tooltip.setScale(0.2);
    // The instant steps put the bubble 200 to the right, 100 down and turned by 150; the Spawn
    // then undoes them. The turns add up to zero (150 - 150 - 10 + 10), and the scale goes from
    // 0.2 over 1.2 to 1. Whoever alters one step has to alter its counterpart, or the bubble ends
    // askew or out of place.
    tooltip.runAction(
      new Sequence(
        new DelayTime(delay),
        new Show(),
        new RotateBy(0, showUpRotation),
        new MoveBy(0, xOffset, -yOffset),
        new Spawn(
          new MoveBy(0.3, -xOffset, yOffset),
          new Sequence(new ScaleTo(0.4, 1.2), new ScaleTo(0.2, 1)),
          new Sequence(
            new RotateBy(0.3, -showUpRotation).easing(easeOut(2)),
            new RotateBy(0.1, -afterShowUpRotation),
            new RotateBy(0.1, afterShowUpRotation),
          ),
        ),
      ),
    );
  }

  private changeText(): void {
    const { tooltipText, reward } = this;
    if (!tooltipText) return;
    const { descriptor } = reward;
    const { scale } = tooltipText;
    // Runs between the two scalings, when the text is at its largest. If the descriptor has no
    // later text, the label is emptied.
    const change = () => {
      tooltipText.setString(this.getText(false) ?? '');
      this.fitText();
    };
    tooltipText.runAction(
      new Sequence([
        new DelayTime(DURATION),
        ...fire(descriptor.getCustomRewardEffect?.()),
        new ScaleTo(0.15, 1.15 * scale),
        new CallFunc(change),
        ...fire(descriptor.getCustomRewardAfterUpdateEffect?.()),
        new ScaleTo(0.15, scale),
      ]),
    );
  }
}

/**
 * Gives a list of one action or none, so that callers can spread it into a Sequence and a missing
 * effect adds no step.
 */
const fire = (effect?: string): Action[] => (effect ? [vandrel.effects.fireAction(effect)] : []);

/**
 * A string or a VirtualJson is taken for a skeleton and loops its `before` animation; anything
 * else is drawn as a frame.
 */
function createIcon(icon: FrameHandle | SkeletonSource, animations?: CustomAnimations): Node {
  const isSkeleton = typeof icon === 'string' || icon instanceof VirtualJson;
  return isSkeleton ? createLoop(icon, animations?.before) : new Sprite(icon);
}

/**
 * Needs both names. With only one of them, or no animations at all, the spine keeps the loop it
 * was created with.
 */
function playChange(spine: Spine, { during, after }: CustomAnimations = {}): void {
  if (during && after) spine.setAnimationAndIdleAfter(during, after);
}
