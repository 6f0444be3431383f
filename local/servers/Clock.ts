import { WEEKDAYS, type Weekday } from '../Setup';
import type { Store } from '../Store';

export const HOUR_MS = 3_600_000;
export const DAY_MS = 24 * HOUR_MS;

const AHEAD = 'aheadMs';
/** Further on, dates soon end, and only a wipe would lead back. */
const LATEST = Date.UTC(2200, 0);

/** The time of servers and pages. Only a wipe sets it back: that locks the intervals and limits of stored players. */
export class Clock {
  constructor(private readonly store: Store<number>) {}

  /** Before the machine's clock. */
  get aheadMs(): number {
    return this.store.get(AHEAD) ?? 0;
  }

  now(): number {
    return Date.now() + this.aheadMs;
  }

  forward(ms: number): void {
    if (!(ms >= 0)) throw new Error('The clock only goes forward. A wipe sets it back.');
    if (this.now() + ms > LATEST) throw new Error('The clock ends with the year 2199.');
    this.store.set(AHEAD, this.aheadMs + Math.round(ms));
  }

  /** To noon of the next such day in local time, so that the day lasts a while. Stays when it is that day. */
  forwardTo(weekday: Weekday): void {
    const now = this.now();
    const date = new Date(now);
    const days = (WEEKDAYS.indexOf(weekday) - date.getDay() + 7) % 7;
    if (days === 0) return;
    date.setDate(date.getDate() + days);
    this.forward(date.setHours(12, 0, 0, 0) - now);
  }
}
