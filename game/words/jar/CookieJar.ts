import { EMPTY_FUNCTION } from '../../core/callbacks';
import { isRecord } from '../../core/records';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { RewardsList } from '../../player/rewards/RewardsList';
import { TYPES } from '../../player/store/storageKeys';
import { registerSyncTable, storeTable } from '../../player/sync/SyncAdapters';
import { Forces } from '../../tutorials';
import { levels, vandrel } from '../../vandrel';

declare module '../../player/Flags' {
  interface FlagValues {
    cookieJarDisabled: boolean;
  }
}

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    cookiejar: number;
  }
}

const COOKIES_TO_REWARD = 15;
const COUNTER = shape.countOrDigits(0);

const loadCounter = () => vandrel.dataLoader.read(TYPES.COOKIE_JAR, COUNTER);

/** A cookie for every extra word, in whatever level. A full jar pays, and keeps what is in it beyond that. */
export class CookieJar {
  countOfCookies = 0;
  /** Set by each level's scene. */
  shouldRewardInCurrentLevel = false;
  /** Once shown, it stays. */
  visible: boolean;

  // Set by its view.
  onCookieListener: () => void = EMPTY_FUNCTION;
  onFullListener: () => void = EMPTY_FUNCTION;
  onBecomeVisible: () => void = EMPTY_FUNCTION;
  /** An extra word came again. */
  onFoundListener: (word: string) => void = EMPTY_FUNCTION;

  constructor() {
    this.load();
    this.visible = this.shouldBeVisible();
  }

  static calcCookiesToReward(): number {
    return COOKIES_TO_REWARD;
  }

  /** From its introduction on it is there in every level. */
  static IsAvailable(): boolean {
    return vandrel.forces.isShown(Forces.COOKIEJAR) && !vandrel.flags.get('cookieJarDisabled');
  }

  /** For the sync server, which may ask before there is a jar. */
  static GetInfo(): number {
    return levels.cookieJar?.getCounterValue() ?? loadCounter();
  }

  /** The server's copy; older ones are records. One that says nothing of cookies takes none away. */
  static UpdateInfo(data?: unknown): void {
    const value = isRecord(data) ? data.counterValue : data;
    if (!COUNTER.fits(value)) return;
    vandrel.dataLoader.save(TYPES.COOKIE_JAR, Number(value));
    levels.cookieJar?.load();
  }

  load(): void {
    this.countOfCookies = loadCounter();
  }

  save(): void {
    storeTable('cookiejar', TYPES.COOKIE_JAR, this.countOfCookies);
  }

  getCounterValue(): number {
    return this.countOfCookies;
  }

  /** For the console: the next extra word fills the jar. Not stored. */
  almostFill(): void {
    this.countOfCookies = CookieJar.calcCookiesToReward() - 1;
  }

  setShouldRewardInCurrentLevel(should: boolean): void {
    this.shouldRewardInCurrentLevel = should;
  }

  shouldBeVisible(): boolean {
    return CookieJar.IsAvailable() || this.countOfCookies > 0;
  }

  setVisible(): void {
    if (this.visible) return;
    this.visible = true;
    this.onBecomeVisible();
  }

  incCounter(): void {
    if (!this.shouldRewardInCurrentLevel) return;
    this.countOfCookies++;
    this.save();
    this.setVisible();
    this.onCookieListener();
  }

  isFull(): boolean {
    return this.countOfCookies >= COOKIES_TO_REWARD;
  }

  /** A cookie has landed. */
  isRewardReceived(): void {
    if (this.isFull()) this.onFullListener();
  }

  /** Empties a full jar. The coins are the player's at once: whoever shows them shows this list, and gives nothing. */
  reset(): RewardsList | undefined {
    if (!this.isFull()) return undefined;
    this.countOfCookies -= COOKIES_TO_REWARD;
    this.save();
    const rewards = new RewardsList(RewardsConfig.CookieJar, { event: vandrelEvents.EARN.COOKIE_JAR });
    rewards.receiveRewards();
    return rewards;
  }
}

registerSyncTable('cookiejar', {
  blank: 0,
  getInfo: CookieJar.GetInfo,
  updateInfo: CookieJar.UpdateInfo,
});
