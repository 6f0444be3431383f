/*
 * Checks countdowns, long timeouts and intervals against two clocks that can be moved apart: the
 * wall clock, faked through `Date`, and game time, fed to `vandrel.timeouts`. `pass` moves both,
 * or the first alone to play the background. Hooks made by `note` write to `calls` and failures
 * land in `errors`, so a test can compare the exact order of events.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Timeouts } from '../../core/Timeouts';
import { vandrel } from '../../vandrel';
import './cancelTimers';
import { CountDown } from './CountDown';
import { CountDownManager } from './CountDownManager';
import { Interval } from './Interval';
import { LongTimeout } from './LongTimeout';

/**
 * Hoisted because `vi.mock` is moved above the imports, where an ordinary constant would not exist
 * yet.
 */
const errors = vi.hoisted(() => [] as unknown[]);
vi.mock('../../core/errors', () => ({ throwAsync: (error: unknown) => errors.push(error) }));

let calls: unknown[];
const note = (name: string) => (timeLeft?: number) => void calls.push([name, timeLeft]);

/** Lets the clock on the wall go on, and the game with it unless it is in the background. */
function pass(ms: number, isPaused = false): void {
  const end = Date.now() + ms;
  while (Date.now() < end) {
    const frame = Math.min(100, end - Date.now());
    // The date goes first, since a tick set off by `update` reads `Date.now()`. In frames of at
    // most 100 ms, 5000 ms pass as fifty updates and not as one jump.
    vi.setSystemTime(Date.now() + frame);
    if (!isPaused) vandrel.timeouts.update(frame / 1000);
  }
}

beforeEach(() => {
  // The page's timers stay real: the cancel functions under test wrap them.
  vi.useFakeTimers({ toFake: ['Date'], now: 1e12 });
  vandrel.timeouts = new Timeouts();
  CountDownManager.listeners.clear();
  // The manager outlives a test, but its timer belongs to the old `Timeouts`. With `false` here
  // the next countdown starts one in the new.
  CountDownManager.interval = false;
  calls = [];
  errors.length = 0;
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * 1500 ms ticks after 1000 with 500 left and ends at the tick after 2000; the other two have
 * nothing left at their first tick.
 */
const durations: [name: string, ms: number, firstTick: number][] = [
  ['that ends between two ticks', 1500, 500],
  ['of nothing', 0, 0],
  ['that was over before', -5000, 0],
];
test.each(durations)(
  'a countdown %s finishes once, at the first tick after its end',
  (_name, ms, firstTick) => {
    const countDown = new CountDown(ms, { onTick: note('tick'), onFinish: note('finish') });
    countDown.onSecond = note('second');
    // Even a duration of nothing calls no hook from the constructor, so `onSecond` can still be
    // set after it.
    expect([countDown.getTimeLeft(), calls]).toEqual([Math.max(0, ms), []]);
    pass(5000);
    const [tick, second] = [calls[0] as [string, number], calls[1] as [string, number]];
    expect([tick[0], second[0]]).toEqual(['tick', 'second']);
    expect(Math.abs(tick[1] - firstTick)).toBeLessThanOrEqual(100);
    expect(calls.slice(-3)).toEqual([
      ['tick', 0],
      ['second', 0],
      ['finish', undefined],
    ]);
    // One `tick` and one `second` with 0: nothing more came in the rest of the 5000 ms.
    expect(calls.filter((call) => (call as unknown[])[1] === 0)).toHaveLength(2);
    expect(countDown.isRunning()).toBe(false);
  },
);

test('what ends while the game is in the background is met after the return, by the clock on the wall', () => {
  new CountDown(60_000, { onTick: note('tick'), onFinish: note('finish') });
  pass(3_600_000, true);
  expect(calls).toEqual([]);
  // Game time stood still meanwhile, so the first tick is still a full second away although the
  // deadline is long over.
  pass(1200);
  expect(calls).toEqual([
    ['tick', 0],
    ['finish', undefined],
  ]);
});

test('a view that fails keeps neither its own event from ending nor the others from their tick', () => {
  const fail = () => {
    throw new Error('view');
  };
  const broken = new CountDown(1500, { onTick: fail, onFinish: note('broken') });
  broken.onSecond = fail;
  new CountDown(1500, { onFinish: note('next') });
  pass(5000);
  expect(calls).toEqual([
    ['broken', undefined],
    ['next', undefined],
  ]);
  expect(broken.isRunning()).toBe(false);
  // Two hooks fail at each of two ticks, with 500 ms left and with 0.
  expect(errors).toHaveLength(4);
});

test('a stopped countdown keeps the time that was left until it gets a new one', () => {
  const countDown = new CountDown(10_000, { onFinish: note('finish') });
  pass(4000);
  countDown.stop();
  pass(20_000);
  expect([countDown.getTimeLeft(), countDown.isRunning(), calls]).toEqual([6000, false, []]);
  // `stop` has emptied the hooks, so this second run counts down from 8000 but would not call
  // `finish` at its end.
  countDown.resetTimeLeft(8000);
  pass(3000);
  expect([countDown.getTimeLeft(), countDown.isRunning()]).toEqual([5000, true]);
});

test('what a hook starts ticks from the next second on, what it removes does not tick any more', () => {
  const started: CountDown[] = [];
  new CountDown(10_000, {
    onTick: () => {
      // This hook ticks first, as its countdown began first: `removed` goes before its turn comes,
      // and the new countdown has to wait for the next tick. After 2200 ms `started` has therefore
      // ticked once.
      clearInterval(removed);
      if (!started.length) started.push(new CountDown(10_000, { onTick: note('started') }));
    },
  });
  const removed = new CountDown(10_000, { onTick: note('removed') });
  pass(1200);
  expect(calls).toEqual([]);
  pass(1000);
  expect(calls.length).toBe(1);
});

/**
 * The two values stand on either side of the border above which a countdown does the waiting.
 */
const delays: [ms: number, isCountDown: boolean][] = [
  [1000, false],
  [1001, true],
];
test.each(delays)(
  'a call after %i ms comes once, not in the background, and can be cancelled',
  (ms, isCountDown) => {
    const cancelled = new LongTimeout(note('cancelled'), ms);
    expect(new LongTimeout(note('called'), ms).isRunning()).toBe(isCountDown);
    clearTimeout(cancelled);
    pass(10_000, true);
    // The 10 seconds in the background added no game time, so 900 ms are still short of the first
    // tick.
    pass(900);
    expect(calls).toEqual([]);
    pass(5000);
    expect(calls).toEqual([['called', undefined]]);
  },
);

test("the page's own timers are still cancelled, and no timer at all is no error", async () => {
  clearTimeout(setTimeout(note('page')));
  clearInterval(undefined);
  await new Promise((resolve) => setTimeout(resolve, 5));
  expect(calls).toEqual([]);
});

test('an interval that is removed while its period goes by does not call any more', async () => {
  const callback = vi.fn();
  const kept = new Interval(callback, 5);
  const removed = new Interval(callback, 5);
  pass(1200);
  clearInterval(removed);
  // Real time has to pass here, as only `Date` is faked.
  await new Promise((resolve) => setTimeout(resolve, 30));
  // Both intervals share the callback, so a second call would show that the removed one still
  // fired.
  expect(callback).toHaveBeenCalledOnce();
  kept.remove();
});
