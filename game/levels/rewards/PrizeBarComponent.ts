/*
 * Draws a progress bar with an optional prize at its end and leads the prize from active over full
 * to collected. updateProgress moves the bar, and once the goal is reached setFull starts the call
 * for a tap. The tap leads through animateCollected to setCollected, which swaps the prize for a
 * mark and tells the owner through onCollect. setActive puts a new prize in place after that.
 * Nothing on this path gives the reward itself: that takes a call of receivePrize.
 */
import {
  CallFunc,
  DelayTime,
  easeBackOut,
  type FrameHandle,
  Hide,
  MoveTo,
  Node,
  type PlaceRule,
  type Point,
  RepeatForever,
  ScaleTo,
  Sequence,
  Show,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { vandrelEvents } from '../../core/vandrelEvents';
import {
  type ProgressBarOptions,
  type ProgressChange,
  ScaledProgressBar,
} from '../../hud/bars/ScaledProgressBar';
import { Spine } from '../../media/Spine';
import { StandartAnimations } from '../../media/StandartAnimations';
import type { SkeletonSource } from '../../media/skeletonFiles';
import { Reward } from '../../player/rewards/Reward';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsList } from '../../player/rewards/RewardsList';
import { FingerView } from '../../tutorials';
import { applyHover, onClick } from '../../ui/input/pointers';
import { fitToBox, wrap } from '../../ui/layout/fitting';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { Tooltip } from '../../ui/widgets/Tooltip';
import { vandrel } from '../../vandrel';
import { REWARD_HAPTICS } from './RewardItem';

const STYLE = defineStyles('PrizeBarComponent', {
  progressBar: { length: 400, barText: { dy: 1 } },
  prize: {
    position: { x: { align: 'right', dx: 50 }, y: { align: 'center' } } as PlaceRule,
    finger: { scale: 0.6 },
  },
  mark: { x: { align: 'right', dx: 45 }, y: { align: 'center' } } as PlaceRule,
});

export interface PrizeBarOptions {
  /** What the prize holds. */
  reward?: RewardRecord;
  /** For the statistics, when the bar itself gives the reward. */
  rewardEvent?: string;
  /**
   * Called last in setCollected, when the prize is gone and any mark is in place, and also when
   * the owner calls setCollected directly.
   */
  onCollect?: () => void;
  /** False: the owner takes the prize from a full bar. */
  canClick?: boolean;
  /** False: only the bar. */
  prize?: SkeletonSource | false;
  /**
   * Measured from the bar, not from the whole component; the same holds for markPosition.
   */
  prizePosition?: PlaceRule;
  fitPrizeToBarHeight?: boolean;
  tooltipText?: string;
  /** Nothing stands in the place of a taken prize. */
  noMark?: boolean;
  markPosition?: PlaceRule;
  progressBar?: Pick<ProgressBarOptions, 'height' | 'barText' | 'progressFrames'> & {
    progressImage?: FrameHandle;
    progressBgImage?: FrameHandle;
    width?: number;
    removeBarText?: boolean;
  };
}

/**
 * setCollected may skip FULL, and only setActive leads back to ACTIVE.
 */
const STATES = { ACTIVE: 0, FULL: 1, COLLECTED: 2 } as const;
type State = (typeof STATES)[keyof typeof STATES];

const FULL_SECONDS = 0.1;
const HAND_SECONDS = 1.6;
/**
 * In seconds: a run of 0.4 and a pause of 2 make a round of 2.4.
 */
const FLASH = { seconds: 0.4, pause: 2 };
const SHOW_UP_SECONDS = { delay: 0.2, grow: 0.4 };
const TOOLTIP_WIDTH = 360;

/** A bar with a prize at its end. When it is full the prize calls to be taken. */
export class PrizeBarComponent extends Node {
  static readonly STATE_ACTIVE = STATES.ACTIVE;
  static readonly STATE_FULL = STATES.FULL;
  static readonly STATE_COLLECTED = STATES.COLLECTED;

  state: State = STATES.ACTIVE;
  readonly progressBar: ScaledProgressBar;
  /** Until it is taken. */
  prize?: Spine;
  private mark?: Node;
  private flash?: Node;
  private hand?: FingerView;

  constructor(readonly options: PrizeBarOptions = {}) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.progressBar = createBar(options.progressBar);
    this.addChild(this.progressBar);
    this.addPrize();
    wrap(this);
  }

  private addPrize(): void {
    // The default applies only when the option is left out; false passes through and means no
    // prize.
    const { prize = bundles.prize?.jsons.prize_json, prizePosition, fitPrizeToBarHeight } = this.options;
    // With a prize already there nothing is added, so setActive can be called repeatedly.
    if (this.prize || !prize) return;
    const { progressBar } = this;
    this.prize = new Spine(prize);
    this.prize.name = 'prize';
    this.prize.setAnimation(0, 'idle', true);
    if (fitPrizeToBarHeight) fitToBox(this.prize, { height: progressBar.height });
    this.setTooltipEnabled(true);
    this.putAtBar(this.prize, prizePosition ?? STYLE.prize.position);
  }

  /** Beside the bar, but not a part of it: the bar may shrink or fade alone. */
  private putAtBar(node: Node, place: PlaceRule): void {
    // A child of the bar only for a moment, so that the place is reckoned from the bar, before the
    // node is handed over to the component.
    this.progressBar.addChild(node);
    node.setPosition(node.positionFromAlignment(place) as Point);
    node.replaceParentSamePlace(this);
  }

  // Progress

  /** The bar is full with the goal, at the end of its movement. */
  updateProgress(value: number, goal: number, { callback, ...change }: ProgressChange = {}): void {
    // The goal comes first, so that the new value is measured against it and not against the
    // former one.
    this.progressBar.setGoal(goal);
    const onChanged = () => {
      // Comes before the callback, which therefore already finds the state FULL if there is a
      // prize to take. With a goal of 5, the values 5 and 7 fill the bar and 4 does not.
      if (value >= goal) this.setFull();
      callback?.();
    };
    this.setPercentage(value, { ...change, callback: onChanged });
  }

  /**
   * Takes the plain value, not a share of 100: updateProgress hands over 3 for 3 of 5. It never
   * calls setFull, so that is left to whoever uses it directly.
   */
  setPercentage(value: number, change?: ProgressChange): void {
    this.progressBar.setPercentage(value, change);
  }

  showUp(done?: () => void, delay = SHOW_UP_SECONDS.delay): void {
    const { prize, progressBar } = this;
    const nodes = [progressBar.barText, prize].filter((node) => node !== undefined);
    for (const [index, node] of nodes.entries()) {
      // Read before it is set to 0, because each node has to grow back to its own scale.
      const { scale } = node;
      node.setScale(0);
      const grow = new ScaleTo(SHOW_UP_SECONDS.grow, scale).easing(easeBackOut());
      const action = new Sequence(new DelayTime(delay), grow);
      // All nodes grow at the same time, so `done` hangs on the last one alone and is not called
      // once for each node.
      node.runAction(index === nodes.length - 1 ? action.setFinalize(done) : action);
    }
    // With neither text nor prize there is no action to wait for, yet the caller still has to go
    // on.
    if (!nodes.length) done?.();
  }

  // The prize

  setActive(): void {
    // After a collected prize this takes the mark away, and addPrize builds a new idle prize
    // because setCollected has cleared the old one.
    this.state = STATES.ACTIVE;
    this.mark?.removeFromParent();
    this.mark = undefined;
    this.addPrize();
  }

  setFull(): void {
    // Without a prize the state stays ACTIVE. Further progress beyond the goal stops here too, so
    // flash, rays and hand are not added twice.
    if (!this.prize || this.state !== STATES.ACTIVE) return;
    this.state = STATES.FULL;
    this.runAction(new Sequence(new DelayTime(FULL_SECONDS), new CallFunc(() => this.callForTap())));
  }

  private callForTap(): void {
    const { prize, options } = this;
    // The prize may have been taken by setCollected during the short delay.
    if (!prize) return;
    this.setTooltipEnabled(false);
    vandrel.effects.fire('ui.prize_bar.created', this);
    this.addFlash(prize);
    StandartAnimations.rays(prize, { skin: 'white' }).setTimeScale(2);
    prize.setAnimation(0, 'animation', true);
    // Flash, rays and animation also serve an owner that takes the prize itself; only the hand,
    // the hover and the tap are left out.
    if (options.canClick === false) return;
    this.hand = FingerView.hintTap(prize, { delay: HAND_SECONDS, ...STYLE.prize.finger });
    applyHover(prize);
    onClick(prize, () => this.onClick());
  }

  /** Light runs along the bar to the prize, again and again. */
  private addFlash(prize: Node): void {
    const { progressBar } = this;
    const flash = new Spine(bundles.progress_bar!.jsons.flash_json!);
    progressBar.addChild(flash);
    this.flash = flash;
    // Keeps the flash within the bar at the start and lets it end at half the prize's width beyond
    // the bar. With a bar of 400, a prize of 100 and a flash of 60 it runs from x = 30 to 400 + 50
    // - 30 = 420.
    const half = flash.width / 2;
    const y = progressBar.height / 2;
    // Each round has to set the flash back, since MoveTo leaves it at the far end.
    const start = new CallFunc(() => {
      flash.setPosition(half, y);
      flash.setAnimation(0, 'animation');
    });
    const run = new MoveTo(FLASH.seconds, progressBar.width + prize.width / 2 - half, y);
    flash.runAction(
      new RepeatForever(new Sequence(new Show(), start, run, new Hide(), new DelayTime(FLASH.pause))),
    );
  }

  onClick(): void {
    this.animateCollected();
  }

  animateCollected(): void {
    if (!this.prize || this.state !== STATES.FULL) return;
    // Also drops a callForTap that is still waiting, which would otherwise put hand and rays on a
    // vanishing prize.
    this.stopAllActions();
    this.removeHand();
    this.prize.runAction(StandartAnimations.disappear(this.prize).setFinalize(() => this.setCollected()));
  }

  /** Also for owners that show a prize which was taken before. */
  setCollected(): void {
    // A repeated call does nothing, so onCollect runs once for each prize taken. The state is set
    // before the callback, which may therefore call back in here without a loop.
    if (this.state === STATES.COLLECTED) return;
    const { noMark, markPosition, onCollect } = this.options;
    this.state = STATES.COLLECTED;
    this.removeHand();
    this.flash?.removeFromParent();
    this.prize?.removeFromParent();
    // addPrize, the tooltip methods and receivePrize all go by this field, so a removed prize must
    // not stay in it.
    this.flash = this.prize = undefined;
    if (!noMark) {
      this.mark = new Sprite(bundles.prize?.frames.mark_png);
      this.putAtBar(this.mark, markPosition ?? STYLE.mark);
    }
    onCollect?.();
  }

  private removeHand(): void {
    FingerView.remove(this.hand);
    this.hand = undefined;
  }

  /** For owners that leave the giving to the bar. */
  receivePrize(): void {
    // Without a reward an empty record is received, and without an event it counts as EARN.OTHER.
    const { reward = {}, rewardEvent: event = vandrelEvents.EARN.OTHER } = this.options;
    const rewards = new RewardsList(reward, { event });
    rewards.receiveRewards();
    // Inside onCollect the prize is already gone, so the rewards then fly out of the bar.
    rewards.collectRewardsAnimation(this.prize ?? this.progressBar, {
      flyingAnimation: Reward.JUMP_COLLECT_ANIMATION,
      allAtOnce: true,
      ...REWARD_HAPTICS,
    });
  }

  // What it holds

  setTooltipEnabled(enabled: boolean): void {
    const { prize } = this;
    if (!prize) return;
    if (enabled) vandrel.tooltipManager.create(prize, this.describeTooltip());
    else vandrel.tooltipManager.remove(prize);
  }

  showTooltip(): void {
    if (this.prize) vandrel.tooltipManager.onClick(this.prize, this.describeTooltip());
  }

  private describeTooltip() {
    // Read anew at each call. Only a text left out gets the default; an empty string stays empty.
    const { tooltipText: text = Messages.get('Reward'), reward } = this.options;
    return { text, rewards: reward, location: Tooltip.LOCATION_BELOW, size: { width: TOOLTIP_WIDTH } };
  }
}

function createBar(options: PrizeBarOptions['progressBar'] = {}): ScaledProgressBar {
  const { progressImage, progressBgImage, width, height, barText, removeBarText, progressFrames } = options;
  // Read in any case, so the progress_bar bundle must be loaded even if the owner brings both
  // images.
  const { bar_green, bg_green } = bundles.progress_bar!.frames;
  // In the bar text the owner's values win over the style, and removeBarText wins over both.
  const bar = new ScaledProgressBar({
    progress: progressImage ?? bar_green,
    background: progressBgImage ?? bg_green,
    barText: removeBarText
      ? undefined
      : { font: FONTS.PRIZE_BAR_TEXT, ...STYLE.progressBar.barText, ...barText },
    height,
    progressFrames,
  });
  bar.setLength(width ?? STYLE.progressBar.length);
  return bar;
}
