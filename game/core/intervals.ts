import { parseInterval } from '../../common/values';
import { vandrel } from '../vandrel';

export { INTERVALS, parseInterval } from '../../common/values';

/** 2020-01-01 00:00 UTC, from which stored times are counted. */
export const ZERO_DATE = 1577836800000;

export const DAY_MS = 86_400_000;

/** A duration as the player reads it: "2 days 3 h" or a clock. */
export function intervalToString(ms: number, showHours = true): string {
  const wholeDays = Math.floor(ms / DAY_MS);
  if (wholeDays >= 10) return vandrel.Messages.get('daysFullString', { day: wholeDays });

  const total = Math.ceil(ms / 1000);
  const seconds = padZeroes(total % 60, 2);
  const minutes = padZeroes(Math.floor(total / 60) % 60, 2);
  const hours = Math.floor(total / 3600);
  if (total > 24 * 3600) {
    const day = Math.floor(hours / 24);
    const hr = hours % 24;
    return hr
      ? vandrel.Messages.get('dayTimeString', { day, hr })
      : vandrel.Messages.get('daysString', { day });
  }
  if (!showHours && hours >= 1)
    return vandrel.Messages.get('hoursMinutesString', { hr: hours, min: minutes });
  return showHours ? `${padZeroes(hours, 2)}:${minutes}:${seconds}` : `${minutes}:${seconds}`;
}

export function padZeroes(value: string | number, width: number): string {
  return String(value).padStart(width, '0');
}

type Time = number | string | Date;

const MINUTE_MS = 60000;

/** Local fields of the result read as the UTC fields of the input: "2026-05-01" becomes local midnight of that day. */
export function convertToTimezone(time: Time): Date {
  const date = new Date(time);
  return new Date(date.getTime() + date.getTimezoneOffset() * MINUTE_MS);
}

export function convertFromTimezone(date?: Date): Date | undefined {
  if (!date) return date;
  const wholeSeconds = new Date(Math.floor(date.getTime() / 1000) * 1000);
  return new Date(wholeSeconds.getTime() - wholeSeconds.getTimezoneOffset() * MINUTE_MS);
}

export interface CompactOptions {
  /** Whole seconds instead of whole minutes. */
  seconds?: boolean;
}

/** Records keep times as whole minutes since `ZERO_DATE`. */
export function compactTime<T extends number | null | undefined>(
  time: T,
  options?: CompactOptions,
): T | number {
  if (!time) return time;
  return Math.max(0, Math.round((time - ZERO_DATE) / (options?.seconds ? 1000 : MINUTE_MS)));
}

export function expandTime<T extends number | null | undefined>(
  value: T,
  options?: CompactOptions,
): T | number {
  // Older records hold full times, which are all later than the zero date's own number.
  if (!value || value > ZERO_DATE) return value;
  return value * (options?.seconds ? 1000 : MINUTE_MS) + ZERO_DATE;
}

/** For waits that count from a stored time: a clock that was ahead by a year would make them last for a year. */
export function withoutFuture(time: number): number {
  return Math.min(time, Date.now());
}

/** A text of `parseInterval`, or milliseconds. */
type Interval = string | number;

const toMs = (interval: Interval) => (typeof interval === 'string' ? parseInterval(interval) : interval);

/**
 * Whether a wait is over that began at a stored time. One from the future was written by a clock that was ahead, unless it
 * is so near that `compactTime` has rounded it up. A text without a number holds nothing back.
 */
export function hasPassed(interval: Interval, since: number): boolean {
  const elapsed = Date.now() - since;
  return elapsed < -MINUTE_MS || !(elapsed < toMs(interval));
}

/** Cool-downs of days begin at midnight, so that the next chance comes with the new day and not at some odd hour. */
export function getCooldownStartTime(cooldown: Interval): number {
  return toMs(cooldown) >= DAY_MS ? extractDateFromDateTime(Date.now()) : Date.now();
}

export function extractDateFromDateTime(time: Time): number {
  return new Date(time).setHours(0, 0, 0, 0);
}
