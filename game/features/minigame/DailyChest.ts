import { EMPTY_FUNCTION } from '../../core/callbacks';
import { parseInterval } from '../../core/intervals';
import { readAs, shape } from '../../core/shapes';
import { Chest, type ChestOptions } from '../../hud/Chest';
import { CountDown } from '../../hud/timers/CountDown';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';

export interface DailyChestOptions extends Partial<ChestOptions> {
  /** Milliseconds. */
  interval?: number;
}

const RECORD = shape.record({ nextTime: shape.amount(0) });

/** A chest that unlocks itself some time after it was opened. */
export class DailyChest extends Chest {
  static get TIMEOUT(): string {
    return vandrel.config.debugMode ? '10 minutes' : '3 hours';
  }

  readonly interval: number;
  /** The time of the next opening. */
  when = 0;
  readonly countdown = new CountDown(undefined, {
    permanent: true,
    onFinish: () => this.unlock(),
    // The clock has been set back since.
    onTick: (timeLeft) => {
      if (timeLeft > this.interval) this.setWhenUnlock(this.when);
    },
  });
  onUnlockingStarted: () => void = EMPTY_FUNCTION;

  constructor({ storage = TYPES.DAILY_CHEST, interval, serverTaskName, isNewUser }: DailyChestOptions = {}) {
    super({ storage, serverTaskName, startsLater: true });
    this.interval = interval ?? parseInterval(DailyChest.TIMEOUT);
    this.start(isNewUser);
  }

  override initializeForNewUser(): void {
    this.locked = true;
    this.startUnlockFromScratch();
  }

  override fromJSON(record: unknown): void {
    this.locked = true;
    this.setWhenUnlock(readAs(RECORD, record).nextTime);
  }

  override toJSON(): { nextTime: number } {
    return { nextTime: this.when };
  }

  override open(): void {
    this.locked = true;
    this.startUnlockFromScratch();
    this.changeLockedListener();
  }

  startUnlockFromScratch(): void {
    this.setWhenUnlock(Date.now() + this.interval);
  }

  /** Never more than one interval ahead, whatever a clock that was wrong has stored. */
  setWhenUnlock(time?: number): void {
    const now = Date.now();
    this.when = Math.min(time || now, now + this.interval);
    this.save();
    this.resetUnlockCountdown();
  }

  resetUnlockCountdown(): void {
    this.countdown.resetTimeLeft(Math.max(0, this.when - Date.now()));
    this.onUnlockingStarted();
  }
}
