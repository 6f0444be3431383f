import { throwAsync } from '../../core/errors';
import { toArray, unique } from '../../core/lists';
import { isEmpty } from '../../core/texts';
import { vandrel } from '../../vandrel';
import './baseTypes';
import './missionType';
import type { ControlName } from '../../scenes/focus/HudControls';
import type { FlightSource } from './collectAction';
import { FLIGHTS } from './flightKinds';
import { type CollectRewardOptions, Reward, type RewardOptions } from './Reward';
import type { RewardRecord } from './RewardRecord';
import { RewardsConfig } from './RewardsConfig';
import { isEmptyAmount, RewardType } from './RewardType';
import { RewardTypes } from './RewardTypes';

type RewardSource = RewardRecord | Reward;

export interface CollectListOptions extends CollectRewardOptions {
  /** Milliseconds from one reward to the next, in place of the usual time for each. */
  rewardsInterval?: number;
  allAtOnce?: boolean;
}

export interface CostByKind {
  currency: number;
  items: number;
  /** Types that have no price. */
  unpriced: string[];
}

/**
 * What the player gets at one moment. `receiveRewards` gives all of it, usually when the window that shows it opens; a
 * killed app then has lost nothing. The icons fly later.
 */
export class RewardsList {
  readonly rewards: Reward[];
  /** Those that fly together. */
  readonly commonRewards: Reward[];
  /** Those that are collected in views of their own. */
  readonly customRewards: Reward[];
  received = false;

  constructor(
    source: RewardSource | readonly RewardSource[],
    readonly options: RewardOptions = {},
  ) {
    if (vandrel.config.debugMode && isEmpty(source)) throwAsync('RewardsList: empty reward passed');
    const sources = toArray(source as RewardSource | RewardSource[]) ?? [];
    const parsed = sources.flatMap((one) => (one instanceof Reward ? one : parseRecord(one, options)));
    const rewards = parsed.length ? parsed : [createCheapest(options)];
    // What flies under the window's shadow comes last, when nothing else needs the light.
    const isUnder = new Map(rewards.map((reward) => [reward, reward.isFlyingUnderShadow()]));
    const isBelow = (reward: Reward) => isUnder.get(reward);
    this.rewards = [...rewards.filter((reward) => !isBelow(reward)), ...rewards.filter(isBelow)];
    const kindOf = ({ descriptor }: Reward) => descriptor.flyingAnimation;
    this.commonRewards = this.rewards.filter((reward) => !Reward.isCustom(kindOf(reward)));
    this.customRewards = this.rewards.filter((reward) => kindOf(reward) === FLIGHTS.CUSTOM);
  }

  /** What both records hold. */
  static sumRewards(a: RewardRecord = {}, b: RewardRecord = {}): RewardRecord {
    const sum: RewardRecord = { ...a };
    for (const [type, value] of Object.entries(b)) {
      const rules = RewardTypes[type] ?? RewardType.prototype;
      sum[type] = rules.sumValues(value, sum[type]);
    }
    return sum;
  }

  /** In hard currency. */
  static calcCost(source: RewardsList | RewardSource | readonly RewardSource[]): number {
    const list = source instanceof RewardsList ? source : new RewardsList(source);
    return list.rewards.reduce((sum, reward) => sum + reward.calcPrice(), 0);
  }

  static isEmpty(source?: RewardSource | null): boolean {
    return !(source instanceof Reward) && !Object.keys(source ?? {}).length;
  }

  receiveRewards(): void {
    if (this.received) return;
    this.received = true;
    for (const reward of this.rewards) reward.receiveReward();
  }

  markReceived(): void {
    this.received = true;
  }

  updateViewAmount(): void {
    for (const reward of this.rewards) reward.updateViewAmount();
  }

  onAnimationFinished(): void {
    for (const reward of this.rewards) reward.onAnimationFinished();
  }

  /** Gives the milliseconds until the next thing may start. */
  collectRewardsAnimation(source?: FlightSource, options: CollectListOptions = {}): number {
    let { delay = 0 } = options;
    for (const [index, reward] of this.commonRewards.entries()) {
      const jumpSide = options.jumpSide ?? (index % 2 && !options.allAtOnce ? 'right' : 'left');
      reward.collectRewardsAnimation(source, { ...options, jumpSide, delay });
      if (options.allAtOnce) continue;
      delay += options.rewardsInterval ?? 500 + 250 * reward.getFlyingAmount();
    }
    return this.commonRewards.length ? delay : 0;
  }

  /** Why these cannot be received now. */
  checkReceiveRewards(): { message: string } | undefined {
    for (const type of unique(this.rewards.map((reward) => reward.type))) {
      const group = this.rewards.filter((reward) => reward.type === type);
      const refusal = group[0]!.descriptor.check?.(group, this.options);
      if (refusal) return refusal;
    }
    return undefined;
  }

  /** Takes the rewards of these types out of the list. */
  pop(types: string | readonly string[]): Reward[] {
    const wanted = toArray(types as string | string[]);
    const taken = this.rewards.filter((reward) => wanted.includes(reward.type));
    for (const list of [this.rewards, this.commonRewards, this.customRewards]) {
      const left = list.filter((reward) => !taken.includes(reward));
      list.splice(0, list.length, ...left);
    }
    return taken;
  }

  listRewards(): Reward[] {
    return this.rewards;
  }

  listControls(): ControlName[] {
    return this.rewards.flatMap((reward) => reward.listControls());
  }

  listBundles(): string[] {
    return this.rewards.flatMap((reward) => reward.listBundles());
  }

  isBigReward(): boolean {
    return this.rewards.some(({ descriptor, value }) => descriptor.isBigReward(value));
  }

  underShadowRewardIndex(): number {
    return this.rewards.findIndex((reward) => reward.isFlyingUnderShadow());
  }

  calcCostByKind(): CostByKind {
    const cost: CostByKind = { currency: 0, items: 0, unpriced: [] };
    for (const reward of this.rewards) {
      const price = reward.calcPrice();
      cost[reward.isCurrency() ? 'currency' : 'items'] += price;
      if (!price && !isEmptyAmount(reward.getAmount())) cost.unpriced.push(reward.type);
    }
    cost.unpriced = unique(cost.unpriced);
    return cost;
  }
}

/** Tables of the maker's other games name types that this one does not know. */
function parseRecord(record: RewardRecord, options: RewardOptions): Reward[] {
  return Object.entries(record ?? {}).flatMap(([type, value]) => {
    const descriptor = RewardTypes[type];
    if (!descriptor || !value || isEmpty(value)) return [];
    return descriptor.parse ? descriptor.parse(value, options) : new Reward(type, value, options);
  });
}

/** Nobody is shown an empty hand. */
function createCheapest(options: RewardOptions): Reward {
  const id = vandrel.boosters.getCheapestId();
  if (id !== undefined) return new Reward('boosters', { id, amount: 1 }, options);
  return new Reward('hard', RewardsConfig.Boosters.cheap!.hard, options);
}
