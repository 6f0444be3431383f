import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accumulate, throttle, timeredThrottle, wait, waiter, waitNoMore } from './callbacks';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

// Calls at 0, 50 and 100 ms, and one at 2500 ms.
test.each([
  ['throttle drops what comes too early', throttle, ['0 at 0', '2500 at 2500']],
  ['timeredThrottle never loses the last call', timeredThrottle, ['0 at 0', '100 at 1000', '2500 at 2500']],
  ['accumulate runs once, at the end', accumulate, ['100 at 1000', '2500 at 3500']],
])('%s', (_name, wrap, expected) => {
  const started = Date.now();
  const log: string[] = [];
  const call = wrap(1000, (argument: number) => log.push(`${argument} at ${Date.now() - started}`));
  for (const ms of [0, 50, 100, 2500]) {
    vi.advanceTimersByTime(started + ms - Date.now());
    call(ms);
  }
  vi.advanceTimersByTime(5000);
  expect(log).toEqual(expected);
});

test('waitNoMore answers once: in time with the answer, or at the cap with its own value', () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const answers: unknown[] = [];
  const early = waitNoMore(1000, (value: string) => answers.push(value), 'too late');
  const late = waitNoMore(1000, (value: string) => answers.push(value), 'too late');
  early('in time');
  vi.advanceTimersByTime(1000);
  late('after all');
  early('again');
  expect(answers).toEqual(['in time', 'too late']);
});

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

test('waiting for nothing is over at once', () => {
  const done = vi.fn();
  expect(wait(0, done)).toBeUndefined();
  expect(done).toHaveBeenCalledOnce();
});
