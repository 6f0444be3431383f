import { parseInterval } from '../../core/intervals';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { CountDown } from '../../hud/timers/CountDown';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';

/** The level that was reached, and when. */
const LEVEL = shape.record({ l: shape.count(0), t: shape.amount(0) });

const { STATS, SPENT } = vandrelEvents;

/** What a VIP sits through in place of a video. Each reward makes the next wait longer; a pause shortens it again. */
export class VipWait {
  static readonly BASE_DURATION = '12 seconds';
  static readonly LEVEL_DURATION = '2 seconds';
  static readonly LEVEL_INTERVAL = '300 seconds';
  /** Coins for a second, in game types that have a second currency and in those that have none. */
  static readonly SKIP_SECOND_PRICE = 1 / 7;
  static readonly SKIP_WHEN_NO_SOFT_SECOND_PRICE = 1.25;

  readonly level = readLevel();
  readonly durationMs =
    parseInterval(VipWait.BASE_DURATION) + this.level * parseInterval(VipWait.LEVEL_DURATION);
  readonly skipPrice = Math.round((this.durationMs / 1000) * getSecondPrice());
  readonly countDown = new CountDown(this.durationMs, { onFinish: () => this.finish() });

  /** It runs from now on. `onReward` is called at most once. */
  constructor(private onReward?: () => void) {}

  skip(): void {
    if (this.onReward && vandrel.user.spendHard(SPENT.SKIP_VIP, this.skipPrice)) this.reward();
  }

  cancel(): void {
    this.onReward = undefined;
    this.countDown.remove();
  }

  private finish(): void {
    vandrel.playSession.logEventOnce(STATS.VIP_REWARDED_DAU);
    vandrel.playSession.logEvent(STATS.VIP_REWARDED_WATCHED);
    this.reward();
  }

  private reward(): void {
    const { onReward } = this;
    this.cancel();
    vandrel.dataLoader.save(TYPES.VIP_LEVEL, { l: this.level + 1, t: Date.now() });
    onReward?.();
  }
}

function readLevel(): number {
  const { l: level, t: time } = vandrel.dataLoader.read(TYPES.VIP_LEVEL, LEVEL);
  const lost = Math.floor(Math.max(0, Date.now() - time) / parseInterval(VipWait.LEVEL_INTERVAL));
  return Math.max(0, level - lost);
}

function getSecondPrice(): number {
  return vandrel.config.type.startsWith('merge')
    ? VipWait.SKIP_SECOND_PRICE
    : VipWait.SKIP_WHEN_NO_SOFT_SECOND_PRICE;
}
