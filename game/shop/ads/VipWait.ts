import { parseInterval } from '../../core/intervals';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { CountDown } from '../../hud/timers/CountDown';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';
import type { VIPRewardedWindow } from './VIPRewardedWindow';

/** The level that was reached, and when. */
const LEVEL = shape.record({ l: shape.count(0), t: shape.amount(0) });

const { STATS } = vandrelEvents;

type VipTerms = typeof VIPRewardedWindow;

/** `price` is what the player still owes for a skip: whoever gives the reward takes it in the same step. */
export type VipRewardCallback = (price: number) => void;

/** What a VIP sits through in place of a video. Each reward makes the next wait longer; a pause shortens it again. */
export class VipWait {
  readonly level: number;
  readonly durationMs: number;
  readonly skipPrice: number;
  readonly countDown: CountDown;

  /** It runs from now on. `onReward` is called at most once. */
  constructor(
    terms: VipTerms,
    private onReward?: VipRewardCallback,
  ) {
    this.level = readLevel(terms);
    this.durationMs = parseInterval(terms.BASE_DURATION) + this.level * parseInterval(terms.LEVEL_DURATION);
    this.skipPrice = Math.round((this.durationMs / 1000) * getSecondPrice(terms));
    this.countDown = new CountDown(this.durationMs, { onFinish: () => this.finish(), permanent: true });
  }

  skip(): void {
    if (this.onReward && vandrel.user.canTakeHard(this.skipPrice)) this.reward(this.skipPrice);
  }

  cancel(): void {
    this.onReward = undefined;
    this.countDown.remove();
  }

  private finish(): void {
    vandrel.playSession.logEventOnce(STATS.VIP_REWARDED_DAU);
    vandrel.playSession.logEvent(STATS.VIP_REWARDED_WATCHED);
    this.reward(0);
  }

  private reward(price: number): void {
    const { onReward } = this;
    this.cancel();
    vandrel.dataLoader.save(TYPES.VIP_LEVEL, { l: this.level + 1, t: Date.now() });
    onReward?.(price);
  }
}

function readLevel(terms: VipTerms): number {
  const { l: level, t: time } = vandrel.dataLoader.read(TYPES.VIP_LEVEL, LEVEL);
  const lost = Math.floor(Math.max(0, Date.now() - time) / parseInterval(terms.LEVEL_INTERVAL));
  return Math.max(0, level - lost);
}

function getSecondPrice(terms: VipTerms): number {
  return vandrel.config.type.startsWith('merge')
    ? terms.SKIP_SECOND_PRICE
    : terms.SKIP_WHEN_NO_SOFT_SECOND_PRICE;
}
