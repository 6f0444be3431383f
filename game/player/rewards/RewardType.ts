import type { FrameHandle, Node } from '#engine';
import { isObject } from '../../core/records';
import type { SkeletonSource } from '../../media/skeletonFiles';
import type { ControlNames } from '../../scenes/focus/HudControls';
import type { Reward, RewardOptions } from './Reward';

/** Runs when the reward's icons have landed. */
export type ViewUpdate = () => void;

export type Amount = number | string | readonly unknown[];

export interface RewardAnimation {
  json: SkeletonSource;
  animation: string;
  scale?: number;
  skin?: string;
}

type Names = string | readonly string[];

/** Names of a skeleton's animations around the moment in which the reward arrives. */
export interface CustomAnimations {
  before?: string;
  during?: string;
  after?: string;
}

/**
 * What the game knows of one kind of reward. These are the rules for most; a kind's own members, given to
 * `Reward.register`, take their place.
 */
export class RewardType {
  /** Before amounts of things that are counted. */
  static readonly DEFAULT_PREFIX = 'x';

  type = '';
  /** Shown without a prefix; its price counts as money. */
  currency?: boolean;
  countable?: boolean;
  alwaysPrefixed?: boolean;
  /** Left out where rewards are listed. */
  invisible?: boolean;
  /** The HUD controls to show while it flies. */
  controls?: ControlNames;
  /** One of the kinds of `Reward`. */
  flyingAnimation?: number;
  target?: string;
  /** What must be loaded to show it. */
  bundle?: Names | ((reward: Reward) => Names);
  icon?: Record<string, FrameHandle | undefined>;
  smallIcon?: Record<string, FrameHandle | undefined>;

  /** Gives it to the player at once. */
  receive?(value: unknown, options: RewardOptions): ViewUpdate | undefined;
  /** The rewards that the value stands for; an empty list drops it. */
  parse?(value: unknown, options: RewardOptions): Reward | Reward[];
  /** Why these cannot be received now. */
  check?(rewards: Reward[], options: RewardOptions): { message: string } | undefined;
  getIcon?(value: unknown, options: RewardOptions): FrameHandle | Node | undefined;
  getSmallIcon?(value: unknown): FrameHandle | undefined;
  getAnimation?(value: unknown): RewardAnimation | undefined;
  hasHelp?(value: unknown): boolean;
  showHelp?(value: unknown): void;

  // For a view of its own, in which it is collected.
  getCustomRewardIcon?(): FrameHandle | SkeletonSource | undefined;
  getCustomRewardIconAnimation?(options?: object): CustomAnimations;
  getCustomRewardProgress?(): SkeletonSource | undefined;
  getCustomRewardProgressAnimation?(options?: object): CustomAnimations;
  getCustomRewardAnimation?(): SkeletonSource | undefined;
  /** With `before`, the text from before the reward. */
  getCustomRewardText?(value: unknown, before?: boolean): string;
  getCustomRewardEffect?(): string | undefined;
  getCustomRewardOpenEffect?(): string | undefined;
  getCustomRewardCloseEffect?(): string | undefined;
  getCustomRewardAfterUpdateEffect?(): string | undefined;

  parseValue(value: unknown): unknown {
    return value;
  }

  getAmount(value: unknown): Amount {
    if (Array.isArray(value)) return value;
    const amount = isObject(value) ? value.amount : value;
    return (amount as Amount) || 0;
  }

  getPrefix(prefix?: string): string {
    return !prefix || (prefix === RewardType.DEFAULT_PREFIX && !this.countable) ? '' : prefix;
  }

  getText(value: unknown, prefix?: string): string {
    const amount = this.getAmount(value);
    return this.getPrefix(prefix) + (typeof amount === 'object' ? amount.join('-') : amount);
  }

  /** Names of fly targets; none for the common one. */
  getTarget(_value: unknown, _options: RewardOptions, _source?: Node): string | undefined {
    return this.target ?? this.type;
  }

  /** So many icons fly. */
  getFlyingAmount(amount: number, _value?: unknown): number {
    if (amount >= 100) return 8;
    if (amount >= 50) return 5;
    return Math.min(amount, 3);
  }

  getFlyEffect(_value: unknown): string | undefined {
    return undefined;
  }

  getStartReceiveRewardEffect(_value: unknown): string | undefined {
    return undefined;
  }

  getCollectRewardEffect(_value: unknown): string | undefined {
    return undefined;
  }

  /** In hard currency. */
  getPrice(_value: unknown): number {
    return 0;
  }

  matches(value: unknown, key: unknown): boolean {
    return isObject(value) && String(value.id) === String(key);
  }

  sumValues(value: unknown, sum?: unknown): unknown {
    if (typeof value === 'number') return value + ((sum as number) || 0);
    if (!isObject(value)) return value;
    const result: Record<string, unknown> = { ...(sum as object) };
    for (const [key, member] of Object.entries(value)) result[key] = this.sumValues(member, result[key]);
    return result;
  }

  isBigReward(_value: unknown): boolean {
    return false;
  }
}

export function isEmptyAmount(amount: Amount): boolean {
  return !amount || (typeof amount === 'object' && !amount.length);
}
