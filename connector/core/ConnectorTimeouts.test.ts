/*
 * Drives the timers on a fake clock with a fake platform and checks in which second they fire. The
 * table's cases go through `record`, which moves the clock second by second and notes when the
 * call-back runs. The two tests after it need finer steps and move the clock themselves.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConnectorEventEmitter } from './ConnectorEventEmitter';
import { ConnectorTimeouts } from './ConnectorTimeouts';
import { connector } from './connector';

class FakePlatform extends ConnectorEventEmitter {
  isPaused = false;

  /**
   * The flag changes before the event goes out, because the listener reads `isPaused` and not the
   * event's name.
   */
  toggle(isPaused: boolean): void {
    this.isPaused = isPaused;
    this.trigger(isPaused ? 'pause' : 'resume');
  }
}

let platform: FakePlatform;
let timeouts: ConnectorTimeouts;

beforeEach(() => {
  vi.useFakeTimers();
  platform = new FakePlatform();
  // Must come before the timers are made: their constructor subscribes to `connector.platform` at
  // once.
  Object.assign(connector, { platform });
  timeouts = new ConnectorTimeouts();
});

afterEach(() => {
  vi.useRealTimers();
});

/** Runs the steps, each after its time, and answers when the timer fired, in seconds. */
function record(
  start: (fire: () => void) => void,
  untilSeconds: number,
  steps: Record<number, () => void> = {},
) {
  const fired: number[] = [];
  let second = 0;
  start(() => fired.push(second));
  for (second = 1; second <= untilSeconds; second++) {
    vi.advanceTimersByTime(1000);
    // Runs after the tick of its second, so a pause at 2 finds 2000 of 4000 ms already counted.
    steps[second]?.();
  }
  return fired;
}

const pauseAt2ForAnHour = {
  2: () => {
    platform.toggle(true);
    vi.advanceTimersByTime(3600_000);
    platform.toggle(false);
  },
};

/**
 * In the repeating case 1500 falls to 500, then to -500 at the second tick, and starts again from
 * 1500. With the overshoot carried over, it would fire at 2, 3, 5 and 6.
 */
const cases: [name: string, run: () => number[], seconds: number[]][] = [
  ['counts whole ticks up', () => record((fire) => timeouts.setTimeout(fire, 2500), 5), [3]],
  ['a delay of nothing waits for the next tick', () => record((fire) => timeouts.setTimeout(fire), 3), [1]],
  [
    'a repeating timer loses its overshoot',
    () => record((fire) => timeouts.setInterval(fire, 1500), 6),
    [2, 4, 6],
  ],
  [
    'an hour in the background does not count',
    () => record((fire) => timeouts.setTimeout(fire, 4000), 6, pauseAt2ForAnHour),
    [4],
  ],
  [
    'a second pause in a row does not count what lay between',
    () =>
      record((fire) => timeouts.setTimeout(fire, 4000), 6, {
        // If the second pause moved the mark, the 60 s would count as time before the pause and
        // the timer would fire at 2.
        2: () => {
          platform.toggle(true);
          vi.advanceTimersByTime(60_000);
          platform.toggle(true);
          platform.toggle(false);
        },
      }),
    [4],
  ],
  [
    'a cleared timer is silent',
    () => {
      let timer: ReturnType<typeof timeouts.setTimeout> | undefined;
      return record(
        (fire) => {
          timer = timeouts.setTimeout(fire, 3000);
        },
        5,
        { 1: () => timeouts.clearTimeout(timer) },
      );
    },
    [],
  ],
  [
    'a timer made by another one is not counted in the same tick',
    () => record((fire) => timeouts.setTimeout(() => timeouts.setTimeout(fire, 0), 1000), 4),
    [2],
  ],
];

test.each(cases)('%s', (_name, run, seconds) => {
  expect(run()).toEqual(seconds);
});

test('half a period before the pause counts once the game is back', () => {
  const fire = vi.fn();
  timeouts.setTimeout(fire, 700);
  vi.advanceTimersByTime(800);
  platform.toggle(true);
  vi.advanceTimersByTime(5000);
  expect(fire).not.toHaveBeenCalled();
  // Resuming counts the 800 ms that ran before the pause: 700 - 800 is below zero, so the timer
  // fires inside this call.
  platform.toggle(false);
  expect(fire).toHaveBeenCalledOnce();
});

test('a timer that fails is reported and stops no other', () => {
  const fire = vi.fn();
  timeouts.setTimeout(() => {
    throw new Error('broken');
  }, 1000);
  timeouts.setTimeout(fire, 1000);
  expect(() => vi.advanceTimersByTime(1001)).toThrow('broken');
  expect(fire).toHaveBeenCalledOnce();
});
