/**
 * Weekly schedules of missions and offers, by the device's own calendar. Weeks begin on Monday at 00:00.
 *
 *   "MON-FRI"           from Monday until Friday begins
 *   ["MON", "SAT-MON"]  several windows; one day alone lasts until the next
 *   "DAILY"             a window for each day
 *   "2 weeks"           blocks that are the same on all devices
 */
import { DAY_MS } from './intervals';
import { toArray } from './lists';

export type Schedule = string | readonly string[];

/** The end does not belong to it. */
export interface ScheduleWindow {
  startDate: Date;
  endDate: Date;
}

export const WEEKDAYS: readonly string[] = ['MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT', 'SUN'];

const DAYS_A_WEEK = 7;
/** 5 January 1970, from which blocks of weeks are counted. */
const FIRST_MONDAY_MS = 4 * DAY_MS;

/** By the calendar, not by 24 hours: a day on which the clocks change is longer or shorter. */
function addDays(date: Date, days: number): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);
}

export function weekStart(time: number | Date): Date {
  const date = new Date(time);
  return addDays(date, -((date.getDay() + DAYS_A_WEEK - 1) % DAYS_A_WEEK));
}

export function expandSchedule(schedule: Schedule): readonly string[] {
  if (typeof schedule === 'string' && schedule.toUpperCase() === 'DAILY') return WEEKDAYS;
  return toArray(schedule as string | string[]);
}

/** Days from Monday; the end may lie in the following week. */
function parseRange(range: string): [start: number, end: number] {
  const [start = -1, end = start + 1] = range
    .split('-')
    .map((name) => WEEKDAYS.indexOf(name.trim().toUpperCase()));
  if (start < 0 || end < 0) throw new Error('Invalid weekday name');
  return [start, end < start ? end + DAYS_A_WEEK : end];
}

export function weekdayRangeWindow(range: string, monday: Date): ScheduleWindow {
  const [start, end] = parseRange(range);
  return { startDate: addDays(monday, start), endDate: addDays(monday, end) };
}

export function isPeriodSchedule(schedule: Schedule): boolean {
  return typeof schedule === 'string' && /^\d+ weeks?$/.test(schedule);
}

const countWeeks = (schedule: Schedule) => Number.parseInt(String(schedule), 10);

export function periodRange(schedule: Schedule, time: number | Date): ScheduleWindow {
  const weeks = countWeeks(schedule);
  if (!(weeks >= 1)) throw new Error('Invalid schedule period');
  const monday = weekStart(time);
  const weeksGone = Math.round((monday.getTime() - FIRST_MONDAY_MS) / (DAYS_A_WEEK * DAY_MS)) % weeks;
  const startDate = addDays(monday, -DAYS_A_WEEK * weeksGone);
  return { startDate, endDate: addDays(startDate, DAYS_A_WEEK * weeks) };
}

function listWindows(schedule: Schedule, monday: Date): ScheduleWindow[] {
  return expandSchedule(schedule).map((range) => weekdayRangeWindow(range, monday));
}

/** The window that holds that time, among those that begin in its week. */
export function findWeekdayRange(schedule: Schedule, time: number | Date): ScheduleWindow | undefined {
  if (isPeriodSchedule(schedule)) return periodRange(schedule, time);
  return listWindows(schedule, weekStart(time)).find(
    ({ startDate, endDate }) => startDate <= time && time < endDate,
  );
}

/** The window that is open now, else the next one. */
export function parseWeekdayRange(schedule: Schedule): ScheduleWindow {
  const now = new Date();
  const open = findWeekdayRange(schedule, now);
  if (open) return open;
  const monday = weekStart(now);
  const coming = [monday, addDays(monday, DAYS_A_WEEK)]
    .flatMap((week) => listWindows(schedule, week))
    .filter(({ startDate }) => startDate >= now)
    .sort((one, other) => one.startDate.getTime() - other.startDate.getTime());
  return coming[0]!;
}

/** How long its first window is. */
export function scheduleDays(schedule: Schedule): number {
  if (isPeriodSchedule(schedule)) return DAYS_A_WEEK * countWeeks(schedule);
  const [start, end] = parseRange(expandSchedule(schedule)[0]!);
  return end - start;
}
