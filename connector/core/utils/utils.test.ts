/*
 * Checks small helpers for delayed calls, copies, address fragments and late errors, on fake
 * timers that move only when a test advances them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { connector } from '../connector';
import { getRequestParameters, setUrlHash } from './addresses';
import { postpone } from './callbacks';
import { throwAsync } from './throwAsync';
import { clone } from './values';

beforeEach(() => {
  vi.useFakeTimers();
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('postpone counts from the last call', () => {
  const run = vi.fn();
  const call = postpone(1000, run);
  call('first');
  vi.advanceTimersByTime(900);
  call('last');
  // 1899 ms after the first call and 999 after the last, nothing may have run.
  vi.advanceTimersByTime(999);
  expect(run).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(run.mock.calls).toEqual([['last']]);
});

test('a copy has what was inherited', () => {
  expect(clone(Object.create({ a: [1] }), true)).toEqual({ a: [1] });
});

test('a value in the fragment cannot become another parameter', () => {
  // `setUrlHash` and the reading below both go through the global `location`, so a URL object
  // takes its place.
  vi.stubGlobal('location', new URL('https://game/#old=1&name%20x=2'));
  setUrlHash({ old: undefined, promo: 'a&debug=1#b' });
  expect(getRequestParameters(location.hash)).toEqual({ 'name%20x': '2', promo: 'a&debug=1#b' });
});

test('an error for later reaches the page with its group', () => {
  // A source other than WeChat's makes `throwAsync` use a timer.
  Object.assign(connector, { info: { source: 'android' } });
  throwAsync({ group: 'sync', message: 'lost' });
  expect(() => vi.runAllTimers()).toThrow('REPORT: SYNC lost');
});
