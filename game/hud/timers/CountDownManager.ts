import type { Timeout } from '../../core/Timeouts';
import { vandrel } from '../../vandrel';
import type { CountDown } from './CountDown';

export const COUNTDOWN_INTERVAL = 1000;

/** Ticks all running countdowns together, once a second of game time. */
export const CountDownManager = {
  /** In the order in which they began, which is the order of their ticks. */
  listeners: new Map<number, CountDown>(),
  uid: 0,
  /** The one timer of them all; once started it goes on. */
  interval: false as false | Timeout,

  addListener(countDown: CountDown): number {
    const id = this.uid++;
    this.listeners.set(id, countDown);
    this.interval ||= vandrel.timeouts.setInterval(() => this.onTick(), COUNTDOWN_INTERVAL);
    return id;
  },

  removeListener(id: number): void {
    this.listeners.delete(id);
  },

  onTick(): void {
    const now = Date.now();
    const firstNew = this.uid;
    // A map is walked live: what is removed on the way is not visited, what is added stands behind the rest.
    for (const [id, countDown] of this.listeners) {
      if (id >= firstNew) break;
      countDown.nextSecond(now);
    }
  },
};
