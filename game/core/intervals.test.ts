/*
 * Checks the wording of durations, the compact form of stored times and the end of waits.
 * `Messages.get` is replaced by a stub that prints key and values, so the rows show which text was
 * picked and with what numbers.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { vandrel } from '../vandrel';
import { compactTime, expandTime, hasPassed, intervalToString, ZERO_DATE } from './intervals';

const DAY = 86400000;

beforeAll(() => {
  const get = (key: string, values?: object) => `${key} ${JSON.stringify(values)}`;
  Object.assign(vandrel, { Messages: { get } });
});

test.each([
  ['nothing left', 0, true, '00:00:00'],
  ['a started second counts as whole', 59999, true, '00:01:00'],
  ['exactly a day is still a clock', DAY, true, '24:00:00'],
  ['a day and an hour', DAY + 3600000, true, 'dayTimeString {"day":1,"hr":1}'],
  ['whole days', 2 * DAY, true, 'daysString {"day":2}'],
  ['ten days and more', 10 * DAY + 5, true, 'daysFullString {"day":10}'],
  ['no hours in the clock', 61000, false, '01:01'],
  ['exactly a day without a clock for hours', DAY, false, 'hoursMinutesString {"hr":24,"min":"00"}'],
])('%s', (_name, ms, showHours, text) => expect(intervalToString(ms, showHours)).toBe(text));

test('a stored time comes back, and a full time from an old record passes', () => {
  // 90000 ms are 1.5 minutes and round to 2, so the way back is exact only with `seconds`, where
  // 90 is stored.
  const time = ZERO_DATE + 90000;
  expect(compactTime(time)).toBe(2);
  expect(expandTime(compactTime(time, { seconds: true }), { seconds: true })).toBe(time);
  expect(expandTime(time)).toBe(time);
  expect(compactTime(ZERO_DATE - 1)).toBe(0);
  expect(expandTime(undefined)).toBeUndefined();
});

test('a wait whose text has no number is over', () => {
  expect(hasPassed('day', Date.now())).toBe(true);
});

// With the clock fixed at `ZERO_DATE`, a negative elapsed time means a start in the future. Thirty
// seconds lie within the minute of tolerance, so the wait goes on; a year does not, so it counts
// as over.
test.each([
  ['a moment too early', DAY - 1, false],
  ['exactly in time', DAY, true],
  ['begun in this minute, and stored as the next one', -30_000, false],
  ['begun on a clock that was a year ahead', -365 * DAY, true],
])('a wait of a day: %s', (_name, elapsed, isOver) => {
  vi.spyOn(Date, 'now').mockReturnValue(ZERO_DATE);
  expect(hasPassed('1 day', ZERO_DATE - elapsed)).toBe(isOver);
});
