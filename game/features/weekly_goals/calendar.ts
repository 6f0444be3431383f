import { DAY_MS } from '../../core/intervals';

// The weeks of the goals, by the device's local time.

export const DAYS_A_WEEK = 7;
const FIRST_MONDAY = Date.UTC(1969, 11, 29);

/** Monday is 0. */
export const calcDayIndex = (date: Date) => (date.getDay() + 6) % DAYS_A_WEEK;

/** Counted by calendar dates, which a change to summer time leaves alone. The first week is 1. */
export function calcWeek(date: Date): number {
  const monday = Date.UTC(date.getFullYear(), date.getMonth(), date.getDate() - calcDayIndex(date));
  return Math.round((monday - FIRST_MONDAY) / DAY_MS / DAYS_A_WEEK) + 1;
}

/** Noon of that day in UTC: the stamp of the metrics that concern it. */
export function calcDayEvent(week: number, day: number): number {
  return FIRST_MONDAY + (DAYS_A_WEEK * (week - 1) + day + 0.5) * DAY_MS;
}

/** Until the local midnight that begins the day so many days from today. */
export function calcTimeToMidnight(days: number): number {
  const now = new Date();
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + days).getTime() - now.getTime();
}
