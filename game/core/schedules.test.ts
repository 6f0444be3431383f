/*
 * Checks which window a schedule yields, row by row, with the time zone and the clock of each row
 * put in place before parseWeekdayRange runs. A row gives the expected start and the length in
 * hours, and a window that isn't empty is then looked up again from its own start with
 * findWeekdayRange. Two further tests cover the length in days and the refusal of misspelt
 * schedules.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { findWeekdayRange, parseWeekdayRange, type Schedule, scheduleDays } from './schedules';

// Clock and zone hold for the whole process, so a row that left them set would change the tests
// after it.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

const [BERLIN, NEW_YORK] = ['Europe/Berlin', 'America/New_York'];

// biome-ignore format: a table
const windows: [name: string, zone: string, schedule: Schedule, now: string, start: string, hours: number][] = [
  ['midweek', BERLIN, 'MON-FRI', '2026-06-03T12:00', '2026-06-01T00:00', 96],
  ['its first moment', BERLIN, 'MON-FRI', '2026-06-01T00:00', '2026-06-01T00:00', 96],
  ['its last moment', BERLIN, 'MON-FRI', '2026-06-04T23:59:59.999', '2026-06-01T00:00', 96],
  ['Friday belongs to the next', BERLIN, 'MON-FRI', '2026-06-05T00:00', '2026-06-08T00:00', 96],
  ['Sunday ends the week', NEW_YORK, 'MON-FRI', '2026-06-07T23:00', '2026-06-08T00:00', 96],
  ['over the end of a month', BERLIN, 'MON-FRI', '2026-07-02T08:00', '2026-06-29T00:00', 96],
  ['over a leap day', BERLIN, 'MON-FRI', '2028-03-02T08:00', '2028-02-28T00:00', 96],
  ['over the new year', 'Asia/Tokyo', 'MON-FRI', '2026-01-01T08:00', '2025-12-29T00:00', 96],
  ['the next one lies beyond a change of clocks', BERLIN, 'MON-FRI', '2026-03-28T12:00', '2026-03-30T00:00', 96],
  ['clocks go forward', BERLIN, 'SAT-TUE', '2026-03-29T12:00', '2026-03-28T00:00', 71],
  ['clocks go back', NEW_YORK, 'SUN', '2026-11-01T23:30', '2026-11-01T00:00', 25],
  ['a day without a midnight', 'America/Santiago', 'daily', '2026-09-06T12:00', '2026-09-06T01:00', 23],
  ['the day after it has one', 'America/Santiago', 'DAILY', '2026-09-07T00:10', '2026-09-07T00:00', 24],
  ["last week's window is not joined", BERLIN, 'SAT-TUE', '2026-06-01T12:00', '2026-06-06T00:00', 72],
  ['the earliest of a list', BERLIN, ['sat', ' thu - fri ', 'MON'], '2026-06-02T12:00', '2026-06-04T00:00', 24],
  ['an empty one', BERLIN, 'MON-MON', '2026-06-01T12:00', '2026-06-08T00:00', 0],
  ['blocks, far east', 'Pacific/Auckland', '2 weeks', '2026-06-17T12:00', '2026-06-08T00:00', 336],
  ['blocks, far west', 'Pacific/Honolulu', '2 weeks', '2026-06-08T00:00', '2026-06-08T00:00', 336],
  ['a block with a change of clocks', BERLIN, '1 week', '2026-10-25T23:00', '2026-10-19T00:00', 169],
];
test.each(windows)('the window to use: %s', (_name, zone, schedule, now, start, hours) => {
  // The zone comes before any date is made: texts without an offset are read as local time, so the
  // same row would otherwise mean another moment.
  vi.stubEnv('TZ', zone);
  vi.useFakeTimers({ now: new Date(now) });
  const { startDate, endDate } = parseWeekdayRange(schedule);
  // Real hours are compared, so a change of clocks shows: SAT-TUE over the March change in Berlin
  // is 3 * 24 - 1 = 71.
  expect([startDate, (endDate.getTime() - startDate.getTime()) / 3_600_000]).toEqual([
    new Date(start),
    hours,
  ]);
  // A mission finds its end again by its start.
  if (hours) expect(findWeekdayRange(schedule, startDate.getTime())).toEqual({ startDate, endDate });
});

test('the length of a schedule is that of its first window', () => {
  // SAT-TUE runs into the next week: Saturday is 5 and Tuesday 1 + 7 = 8, which leaves 3 days.
  expect(['MON-FRI', 'SAT-TUE', 'SUN', 'DAILY', '2 weeks'].map(scheduleDays)).toEqual([4, 3, 1, 1, 14]);
});

test('a misspelt schedule is refused', () => {
  expect(() => parseWeekdayRange('MON-FRY')).toThrow('Invalid weekday name');
  // This one has the form of a period, so no weekday is looked up; periodRange refuses it because
  // it wants at least 1 week.
  expect(() => parseWeekdayRange('0 weeks')).toThrow('Invalid schedule period');
});
