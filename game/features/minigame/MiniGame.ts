import { parseInterval } from '../../core/intervals';
import { PseudoRandom } from '../../core/PseudoRandom';
import { readAs, shape } from '../../core/shapes';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { PUSHES } from '../../social/pushes/PUSHES';
import { PushHelper } from '../../social/pushes/PushHelper';
import { vandrel } from '../../vandrel';
import { DailyChest } from './DailyChest';

declare module '../../core/config' {
  interface Availables {
    MINIGAME: Availability;
  }
}

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    /** The time of the next opening. */
    bonuses: { event: number };
  }
}

const SERVER_COPY = shape.record({ event: shape.amount() });

/** The daily gift: once a day the player picks one of three boxes. */
export class MiniGame extends DailyChest {
  static override get TIMEOUT(): string {
    return vandrel.config.debugMode ? '2 minutes' : '1 day';
  }

  constructor({ isNewUser }: { isNewUser?: boolean } = {}) {
    super({ isNewUser, interval: parseInterval(MiniGame.TIMEOUT), serverTaskName: 'bonuses' });
  }

  override initializeForNewUser(): void {
    this.locked = false;
    this.setWhenUnlock(Date.now());
  }

  override resetUnlockCountdown(): void {
    super.resetUnlockCountdown();
    PushHelper.sendPush(PUSHES.MINI_GAME, this.when - Date.now());
  }

  isLevelReached(): boolean {
    return vandrel.user.checkAvailable(vandrel.config.availables.MINIGAME);
  }

  isAvailable(): boolean {
    return this.isLevelReached() && !this.locked;
  }

  /** A copy, drawn anew each time. */
  getReward(): RewardRecord {
    const { user } = vandrel;
    const { MiniGame: general, MiniGameBeginner, MiniGameNovice } = RewardsConfig;
    const random = PseudoRandom.GET();
    let chosen = random.choose(general);
    if (user.isBeginner() && MiniGameBeginner) chosen = random.choose(MiniGameBeginner);
    if (user.isNovice() && MiniGameNovice) chosen = random.choose(MiniGameNovice);
    const { betGold, ...reward } = JSON.parse(JSON.stringify(chosen)) as RewardRecord;
    return user.prepareRewardByRich(reward);
  }

  /** The player's name or picture has changed. The boxes show neither. */
  refreshItems(): void {}

  getInfo(): { event: number } {
    return { event: this.when };
  }

  /** Of two devices the one that has opened it last is right. */
  updateInfo(record: unknown): void {
    const { event } = readAs(SERVER_COPY, record);
    // The blank record: the one on this device is another account's.
    if (event === 0) {
      this.setWhenUnlock();
      this.unlock();
    }
    if (!event || event < this.when || event > Date.now() + this.interval) return;
    this.locked = true;
    this.setWhenUnlock(event);
    this.changeLockedListener();
  }
}
