import { director, Scheduler } from '#engine';
import { throwAsync } from './errors';

export interface Timeout {
  readonly uid: number;
  callback: () => void;
  /** Game time still to wait; may fall below 0. */
  timeLeft: number;
  /** Only a repeating timer has one. */
  interval?: number;
}

/**
 * Game time: it runs only while frames run, so a game in the background stands still. All game logic waits here.
 * Countdowns that the player sees follow the wall clock instead.
 */
export class Timeouts {
  time = 0;
  uid = 1;
  /** By rising number, which is the order in which they fire. */
  listeners = new Map<number, Timeout>();

  constructor() {
    director.scheduler.scheduleUpdateForTarget(this, Scheduler.PRIORITY_SYSTEM);
  }

  getTime(): number {
    return this.time;
  }

  update(dtSeconds: number): void {
    const step = Math.max(0, dtSeconds * 1000);
    this.time += step;
    const firstNew = this.uid;
    // A map is walked live: what is cleared on the way is not visited, what is added stands behind the rest.
    for (const timeout of this.listeners.values()) {
      if (timeout.uid >= firstNew) break;
      if (timeout.timeLeft <= 0) this.fire(timeout);
      timeout.timeLeft -= step;
    }
  }

  setTimeout(callback: () => void, ms = 0, options?: { interval?: boolean }): Timeout {
    const timeout: Timeout = { uid: this.uid++, callback, timeLeft: ms };
    if (options?.interval) timeout.interval = ms;
    this.listeners.set(timeout.uid, timeout);
    return timeout;
  }

  setInterval(callback: () => void, ms: number): Timeout {
    return this.setTimeout(callback, ms, { interval: true });
  }

  clearTimeout(timeout?: Timeout | null): void {
    if (timeout) this.listeners.delete(timeout.uid);
  }

  clearInterval(timeout?: Timeout | null): void {
    this.clearTimeout(timeout);
  }

  private fire(timeout: Timeout): void {
    if (timeout.interval === undefined) this.listeners.delete(timeout.uid);
    else timeout.timeLeft = timeout.interval;
    try {
      timeout.callback();
    } catch (error) {
      throwAsync(error, error);
    }
  }
}
