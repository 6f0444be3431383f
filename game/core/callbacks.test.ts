/*
 * Drives the throttle and the ticket waiter on fake timers, which are put in place before each
 * test because both rely on `setTimeout`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { throttle, waiter } from './callbacks';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('throttle runs at once and drops what comes too early', () => {
  const run = vi.fn();
  const call = throttle(1000, run);
  for (const name of ['first', 'too early']) call(name);
  vi.advanceTimersByTime(1000);
  call('later');
  vi.advanceTimersByTime(5000);
  expect(run.mock.calls).toEqual([['first'], ['later']]);
});

// The second call of `first` must not count, or the waiter would end with `second` still out.
test('a waiter without tickets ends on the next turn, one with tickets when the last is back', () => {
  const log: string[] = [];
  waiter(() => log.push('free'));
  const take = waiter(() => log.push('all back'));
  const [first, second] = [take(), take()];
  first();
  first();
  expect(log).toEqual([]);
  vi.advanceTimersByTime(0);
  expect(log).toEqual(['free']);
  second();
  expect(log).toEqual(['free', 'all back']);
});
