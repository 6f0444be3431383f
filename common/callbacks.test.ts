/*
 * Drives the call-back wrappers on a fake clock and compares the moments and arguments of their
 * runs with a table. A row gives a wrapper, the times of the calls and the runs expected. Each
 * call passes its own time as the argument, so a run such as [1000, 900] shows that the call made
 * at 900 was run at 1000.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accumulate, once, timeredThrottle, wait, waitNoMore } from './callbacks';

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

type Wrap = (callback: (...args: unknown[]) => void) => ((...args: unknown[]) => void) | undefined;

/** When each wrapper runs its function, and with which argument, for calls at given times. */
const wrappers: [name: string, wrap: Wrap, callsAt: number[], runs: [at: number, argument?: unknown][]][] = [
  ['once', (run) => once(run), [0, 400], [[0, 0]]],
  ['waitNoMore, called in time', (run) => waitNoMore(1000, run), [400, 600], [[400, 400]]],
  ['waitNoMore, called too late', (run) => waitNoMore(1000, run), [1100], [[1000]]],
  [
    'waitNoMore, called too late, with a value for that',
    (run) => waitNoMore(1000, run, 'late'),
    [1100],
    [[1000, 'late']],
  ],
  [
    'accumulate counts from the first call',
    (run) => accumulate(1000, run),
    [0, 400, 900, 1100],
    [
      [1000, 900],
      [2100, 1100],
    ],
  ],
  [
    'timeredThrottle loses no last call',
    (run) => timeredThrottle(1000, run),
    [0, 200, 500, 2500],
    [
      [0, 0],
      [1000, 500],
      [2500, 2500],
    ],
  ],
  ['wait runs on one call only', (run) => wait(2, run), [0, 100, 200], [[100]]],
];

test.each(wrappers)('%s', (_name, wrap, callsAt, runs) => {
  const heard: unknown[][] = [];
  const start = Date.now();
  const call = wrap((...args) => heard.push([Date.now() - start, ...args]))!;
  for (const at of callsAt) {
    // The times count from `start`, not from the previous call, so just the remainder is advanced:
    // after 400, a call at 900 moves the clock by 500.
    vi.advanceTimersByTime(start + at - Date.now());
    call(at);
  }
  // Ten seconds outlast the longest window, so a surplus run would show up too.
  vi.advanceTimersByTime(10_000);
  expect(heard).toEqual(runs);
});

test('waiting for nothing is over at once', () => {
  const done = vi.fn();
  expect(wait(0, done)).toBeUndefined();
  expect(done).toHaveBeenCalledOnce();
});
