import { type Action, CallFunc, type FrameHandle, Node, Sequence, type Size, Spawn } from '#engine';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { getRunningScene } from '../../media/runningScene';
import type { RewardOptions } from '../../player/rewards/Reward';
import { Reward } from '../../player/rewards/Reward';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsList } from '../../player/rewards/RewardsList';
import { isEmptyAmount } from '../../player/rewards/RewardType';
import { finishMovement } from '../../scenes/windows/windowAnimations';
import { type Box, fitToBox } from '../../ui/layout/fitting';
import type { GridOptions } from '../../ui/widgets/GridLayout';
import { WrapGridLayout } from '../../ui/widgets/WrapGridLayout';
import { vandrel } from '../../vandrel';
import {
  type CollectItemOptions,
  createIcon,
  REWARDS_LIST_STYLE,
  RewardItem,
  type RewardItemOptions,
} from './RewardItem';

/** Besides how it looks, a list knows how its rewards are received. */
export interface RewardsListOptions
  extends RewardItemOptions,
    RewardOptions,
    Pick<GridOptions<FrameHandle>, 'columns' | 'reverseRows' | 'separator' | 'margin' | 'fitToBox'> {
  calcColumnsCount?: (count: number) => number;
  /** Those that are collected in views of their own are not shown here. */
  filterCustomAnimation?: boolean;
  /** The counters of the rewards need not be seen meanwhile. */
  noShowControls?: boolean;
}

export interface CollectListOptions extends CollectItemOptions {
  noWinEffect?: boolean;
  /** Which rewards are collected. */
  filter?: (reward: Reward) => boolean;
  /** Types that just disappear. */
  noFlyTypes?: readonly string[];
}

/** In a box of so many times their area or less, rewards are shown by their small icons. */
const TIGHT = 1.5;

/** Rewards side by side, each with its amount. They appear softly, and fly to their counters when they are collected. */
export class RewardsListComponent extends Node {
  /** Filled by the bundle "dev_resources", which only debug builds load. */
  static readonly debug: { onCreated?: (list: RewardsListComponent) => void } = {};

  readonly reward: RewardsList;
  /** Height of the tallest icon. */
  iconHeight = 0;
  private items: RewardItem[] = [];
  private content!: WrapGridLayout;

  constructor(
    rewards: RewardsList | RewardRecord | readonly RewardRecord[],
    readonly options: RewardsListOptions = {},
  ) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.reward = rewards instanceof RewardsList ? rewards : new RewardsList(rewards, options);
    this.createContent();
    RewardsListComponent.debug.onCreated?.(this);
    if (!options.noShowControls) vandrel.focusManager.showControlsWhileFocused(this.reward.listControls());
  }

  getTargets(): readonly RewardItem[] {
    return this.items;
  }

  // Building

  private createContent(): void {
    const { options, reward } = this;
    const { columns, reverseRows, separator, margin } = options;
    const listed = options.filterCustomAnimation ? reward.commonRewards : reward.rewards;
    const shown = listed.filter((one) => !isEmptyAmount(one.getAmount()) && !one.descriptor.invisible);
    const itemOptions = { ...options, small: options.small ?? isTight(shown, options.fitToBox) };
    const icons = shown.map((one) => createIcon(one, itemOptions));
    this.iconHeight = Math.max(0, ...icons.map((icon) => icon.height * Math.abs(icon.scaleY)));
    this.items = shown.map((one, index) => new RewardItem(one, icons[index]!, this.iconHeight, itemOptions));
    this.content = new WrapGridLayout(this.items, {
      columns: columns ?? this.calcColumnsCount(shown.length),
      reverseRows,
      separator,
      fitToBox: options.fitToBox,
      margin: { x: margin?.x ?? REWARDS_LIST_STYLE.margin.x, y: margin?.y ?? REWARDS_LIST_STYLE.margin.y },
    });
    this.addChild(this.content);
    this.wrapContent();
  }

  calcColumnsCount(count: number): number {
    const { calcColumnsCount } = this.options;
    if (calcColumnsCount) return calcColumnsCount(count);
    if (count <= 3) return count;
    if (vandrel.resolution.isHorizontal()) return 4;
    return count === 4 ? 2 : 3;
  }

  fitToBox(box: Box): void {
    fitToBox(this.content, box);
    this.wrapContent();
  }

  /** Columns that are chosen by the box are chosen anew. */
  arrangeInBox(box: Size): void {
    // On their way they would head for their old places.
    for (const item of this.items) finishMovement(item);
    this.content.arrangeInBox(box);
    this.wrapContent();
  }

  private wrapContent(): void {
    const { content } = this;
    this.setContentSize(content.width * content.scaleX, content.height * content.scaleY);
    content.setPosition(this.width / 2, this.height / 2);
  }

  // On the screen

  /** All at once, out of the source if there is one. */
  showUp(done: () => void = EMPTY_FUNCTION, { source }: { source?: Node } = {}): void {
    const { items } = this;
    if (!items.length) done();
    for (const [index, item] of items.entries()) {
      item.showUp(index === items.length - 1 ? done : undefined, source);
    }
  }

  /** Gives them to the player; only the first call does. */
  receiveRewards(): void {
    this.reward.receiveRewards();
  }

  /** The way of all icons to their counters. To be run at once: the icons that fly are on the screen already. */
  receiveRewardsAction(options: CollectListOptions = {}): Action {
    const { noWinEffect, filter = () => true, noFlyTypes = [], callback, ...flight } = options;
    const { items, reward } = this;
    if (!noWinEffect) vandrel.effects.fire('ui.reward.win', this);
    const flights: Action[] = [];
    for (const [index, item] of items.entries()) {
      if (!filter(item.reward)) continue;
      // Earlier ones lie above later ones.
      item.icon.setLocalZOrder(items.length - index);
      const flyingAnimation = noFlyTypes.includes(item.reward.type)
        ? Reward.NO_ANIMATION
        : flight.flyingAnimation;
      flights.push(item.collect({ small: this.options.small, ...flight, flyingAnimation }));
    }
    const customs = reward.customRewards.filter(filter).map((one) => one.collectRewardsAction());
    return new Sequence(
      new Spawn([...flights, new Sequence(customs)]),
      new CallFunc(() => this.updateCounters(filter)),
      new CallFunc(() => callback?.()),
    );
  }

  receiveRewardsAnimation(options: CollectListOptions = {}): void {
    // A flight that a new scene cuts short must not leave the counters behind.
    const action = this.receiveRewardsAction(options).setFinalize(() => this.updateCounters(options.filter));
    getRunningScene()!.runAction(action);
  }

  private updateCounters(filter: (reward: Reward) => boolean = () => true): void {
    for (const reward of this.reward.rewards) if (filter(reward)) reward.updateViewAmount();
  }
}

function isTight(rewards: readonly Reward[], box?: Size): boolean {
  if (!box) return false;
  const area = rewards.reduce((sum, reward) => {
    const { width, height, scaleX, scaleY } = reward.getSmallIcon();
    return sum + width * height * Math.abs(scaleX * scaleY);
  }, 0);
  return area > 0 && box.width * box.height <= TIGHT * area;
}
