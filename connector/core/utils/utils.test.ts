import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { connector } from '../connector';
import { getRequestParameters, setUrlHash } from './addresses';
import { accumulate, once, postpone, timeredThrottle, wait, waitNoMore } from './callbacks';
import { loadSdk } from './page';
import { throwAsync } from './throwAsync';
import { clone, formatAmount, hashCode, parseInterval, stringify, substract } from './values';

beforeEach(() => {
  vi.useFakeTimers();
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

type Wrap = (callback: (...args: unknown[]) => void) => ((...args: unknown[]) => void) | undefined;

/** When each wrapper runs its function, and with which argument, for calls at given times. */
const wrappers: [name: string, wrap: Wrap, callsAt: number[], runs: [at: number, argument?: number][]][] = [
  ['once', (run) => once(run), [0, 400], [[0, 0]]],
  ['waitNoMore, called in time', (run) => waitNoMore(1000, run), [400, 600], [[400, 400]]],
  ['waitNoMore, called too late', (run) => waitNoMore(1000, run), [1100], [[1000]]],
  [
    'accumulate counts from the first call',
    (run) => accumulate(1000, run),
    [0, 400, 900, 1100],
    [
      [1000, 900],
      [2100, 1100],
    ],
  ],
  ['postpone counts from the last call', (run) => postpone(1000, run), [0, 400, 900], [[1900, 900]]],
  [
    'timeredThrottle loses no last call',
    (run) => timeredThrottle(1000, run),
    [0, 200, 500],
    [
      [0, 0],
      [1000, 500],
    ],
  ],
  ['wait runs on one call only', (run) => wait(2, run), [0, 100, 200], [[100]]],
];

test.each(wrappers)('%s', (_name, wrap, callsAt, runs) => {
  const heard: unknown[][] = [];
  const start = Date.now();
  const call = wrap((...args) => heard.push([Date.now() - start, ...args]))!;
  for (const at of callsAt) {
    vi.advanceTimersByTime(start + at - Date.now());
    call(at);
  }
  vi.advanceTimersByTime(10_000);
  expect(heard).toEqual(runs);
});

const cyclic: { self?: unknown } = {};
cyclic.self = cyclic;

const values: [name: string, value: unknown, expected: unknown][] = [
  ['an interval', parseInterval('3 minutes'), 180_000],
  ['an interval without a unit', parseInterval('10'), 10_000],
  ['units are lower-case', parseInterval('5 Minutes'), 5000],
  ['a hash', hashCode('abc'), 96354],
  ['a hash beyond 32 bits, as stored records have it', hashCode('abcdefg'), 3088675940],
  ['the hash of nothing', hashCode(Number.NaN), 0],
  ['a text of a cycle', stringify(cyclic), '[object Object]'],
  ['a text of an error', stringify(new Error('lost')), 'Error: lost'],
  ['a small amount', formatAmount(999), 999],
  ['thousands', formatAmount(1005), '1 005'],
  ['a difference by key text', substract<unknown>([1, 2, '3'], ['1', 3]), [2]],
  ['a copy with what was inherited', clone(Object.create({ a: [1] }), true), { a: [1] }],
];

test.each(values)('%s', (_name, value, expected) => {
  expect(value).toEqual(expected);
});

test('reads a query as it is written, and a damaged value as it stands', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(getRequestParameters('?a=1&b=x+y&c&t=a=b&d=%+')).toEqual({
    a: '1',
    b: 'x y',
    c: '',
    t: 'a',
    d: '%+',
  });
  expect(getRequestParameters('?b=x+y', true)).toEqual({ b: 'x+y' });
});

test('a value in the fragment cannot become another parameter', () => {
  vi.stubGlobal('location', new URL('https://game/#old=1&name%20x=2'));
  setUrlHash({ old: undefined, promo: 'a&debug=1#b' });
  expect(getRequestParameters(location.hash)).toEqual({ 'name%20x': '2', promo: 'a&debug=1#b' });
  expect(location.hash).not.toContain('debug=1');
});

test('an error for later reaches the page with its group', () => {
  Object.assign(connector, { info: { source: 'android' } });
  throwAsync({ group: 'sync', message: 'lost' });
  expect(() => vi.runAllTimers()).toThrow('REPORT: SYNC lost');
});

test('a script that never loads is tried three times', () => {
  const scripts: { onerror?: () => void }[] = [];
  vi.stubGlobal('document', {
    createElement: () => ({ setAttribute() {}, remove() {} }),
    body: { appendChild: (script: object) => scripts.push(script) },
  });
  const heard: string[] = [];
  loadSdk('https://other/kit.js', { onSuccess: () => heard.push('yes'), onFailure: () => heard.push('no') });
  scripts[0]!.onerror!();
  vi.advanceTimersByTime(59_999);
  expect(heard).toEqual([]);
  vi.advanceTimersByTime(60_000);
  expect(heard).toEqual(['no']);
  expect(scripts).toHaveLength(3);
});
