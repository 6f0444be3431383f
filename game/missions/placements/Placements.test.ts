/*
 * Runs `Placements` turn by turn on a fake clock, with a stubbed `vandrel`. A test registers
 * entries through `opens` and `works`, boots with `startApp`, then compares the names that `run`
 * returns. Entries must be registered before `startApp`, since the constructor sorts the names
 * there. A second `startApp` in one test stands for reopening the app: the instance is new, while
 * `stored` stays.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventEmitter } from '../../core/EventEmitter';
import { afterAllLoadingFinish } from '../../core/initialized';
import type { Placement } from '../../core/placements';
import { readAs, type Shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { Placements } from './Placements';

/**
 * `vi.mock` is moved above the imports, so the array its factory uses has to be hoisted along with
 * it.
 */
const errors = vi.hoisted(() => [] as unknown[]);
vi.mock('../../core/errors', () => ({ throwAsync: (error: unknown) => errors.push(error) }));

const { ENTRIES, FREE_FOCUS, FREE_FOCUS_MAIN, SYSTEM_FAULT, ONSHOW, STARTUP } = Placements;
const MINUTE = 60_000;
/**
 * Far above zero, because a missing start time counts as 0 and must look long past for a first
 * start to be due.
 */
const START = 1e12;

/** What outlives the app. */
let stored: Record<string, unknown>;
let focus: string | false;
let started: string[];
const shown = vi.fn();

/**
 * Taking the focus is what makes `run` stop at this entry, unless its type has SYSTEM_FAULT.
 */
const opens = (name: string, more: Partial<Placement> = {}): void => {
  const action = () => {
    started.push(name);
    focus = name;
  };
  ENTRIES[name] = { type: FREE_FOCUS, action, ...more };
};
/**
 * Leaves the focus alone, so the turn goes on to the next name.
 */
const works = (name: string, more: Partial<Placement> = {}): void => {
  ENTRIES[name] = { type: FREE_FOCUS, action: () => void started.push(name), ...more };
};

/**
 * The flag is down while the constructor runs, so the start-up turn waits for
 * `afterAllLoadingFinish`. The fresh emitter keeps an earlier instance from hearing `resume`.
 */
function startApp(): Placements {
  Object.assign(vandrel, { allInitialized: false, gameManager: new EventEmitter() });
  const placements = new Placements();
  afterAllLoadingFinish();
  return placements;
}

/** The names that one turn starts, after the windows of the last one have closed. */
function run(placements: Placements, triggers = FREE_FOCUS_MAIN): string[] {
  started = [];
  focus = false;
  placements.run(triggers);
  return started;
}

beforeEach(() => {
  vi.useFakeTimers({ now: START });
  stored = {};
  started = [];
  focus = false;
  errors.length = 0;
  shown.mockClear();
  // Emptied in place, since `Placements` holds this same object.
  for (const name of Object.keys(ENTRIES)) delete ENTRIES[name];
  Object.assign(vandrel, {
    config: {},
    gameModes: {},
    dataLoader: {
      read: (key: string, form: Shape<unknown>) => readAs(form, stored[key]),
      save: (key: string, value: unknown) => {
        // `getInfo` hands out the live `lastStarts`; without a copy, later starts would show up in
        // `stored` even if nothing had saved them.
        stored[key] = structuredClone(value);
      },
    },
    focusManager: { isFocused: () => focus !== false, getFocus: () => focus },
    metrics: { logEvent: shown },
    abExperiments: { allLogEvent() {} },
  });
});
afterEach(() => {
  vi.useRealTimers();
});

test('one window opens at a time, in the order of priority, then of registration', () => {
  opens('second', { priority: 900 });
  works('task');
  opens('third');
  opens('fourth');
  opens('first', { priority: 1000, once: true });
  opens('refuses', { priority: 2000, filter: () => false });
  const placements = startApp();
  expect(run(placements)).toEqual(['first']);
  // `once` is resolved anew in each turn, so a change after `startApp` counts, whereas a new
  // priority would need `sortKeys`.
  ENTRIES.second!.once = () => true;
  expect(run(placements)).toEqual(['second']);
  expect(run(placements)).toEqual(['task', 'third']);
});

// `task` is missing for two reasons: in the first turn a fault window already has the focus, in
// the second its type does not match the trigger.
test('trouble with the progress opens its window over others and ends no turn', () => {
  opens('fault', { type: FREE_FOCUS | SYSTEM_FAULT, priority: 10 });
  opens('otherFault', { type: FREE_FOCUS | SYSTEM_FAULT });
  works('task');
  const placements = startApp();
  expect(run(placements)).toEqual(['fault', 'otherFault']);
  expect(run(placements, SYSTEM_FAULT)).toEqual(['fault', 'otherFault']);
});

test('one that fails costs the others nothing', () => {
  const fail = () => {
    throw new Error('failed');
  };
  // The filter throws in both turns, the action in the first alone, as its start is remembered
  // despite the failure: two errors, then three.
  works('failingFilter', { priority: 3, filter: fail });
  works('failingAction', { priority: 2, action: fail, interval: '1 hour' });
  works('behind');
  const placements = startApp();
  expect([run(placements), errors.length]).toEqual([['behind'], 2]);
  // It had its turn: the next one is due in an hour.
  expect([run(placements), errors.length]).toEqual([['behind'], 3]);
});

// `b` opens at 30 s and fills the limit of two, so the minute counts from there and ends at 90 s.
// At 89.999 s `c` is held with 1 ms left. `wanted` is not throttled: it opens meanwhile, is not
// logged and does not prolong the wait.
test('after two windows that nobody asked for, the third waits for a minute', () => {
  for (const name of ['a', 'b', 'c']) opens(name, { throttled: true, once: true });
  opens('wanted', { priority: -1 });
  const placements = startApp();
  expect(run(placements)).toEqual(['a']);
  vi.advanceTimersByTime(MINUTE / 2);
  expect(run(placements)).toEqual(['b']);
  expect(shown.mock.calls).toEqual([
    ['placement_shown', { itemId: 'a' }],
    ['placement_shown', { itemId: 'b' }],
  ]);
  vi.advanceTimersByTime(MINUTE - 1);
  expect(run(placements)).toEqual(['wanted']);
  expect(placements.getThrottleState()).toEqual({ count: 2, leftTime: 1, held: ['c'] });
  vi.advanceTimersByTime(1);
  expect(run(placements)).toEqual(['c']);
});

test.each([
  [true, ['Placement "misspelt" waits for "minute", which has no number']],
  [false, []],
])('a wait without a number holds nothing back, and with debug mode %j reports %j', (debugMode, reports) => {
  vandrel.config = { debugMode } as never;
  works('misspelt', { interval: 'minute' });
  const placements = startApp();
  expect([run(placements), errors]).toEqual([['misspelt'], reports]);
});

test('an interval goes on while the app is closed; once means once in a run', () => {
  works('rare', { interval: '10 minutes' });
  works('once', { once: true });
  works('late', { delayFromStart: () => '10 minutes' });
  works('gone', { interval: '1 minute' });
  expect(run(startApp())).toEqual(['rare', 'once', 'gone']);
  // With its entry gone, the next `start` drops its stored time, which is why the record below
  // holds `rare` alone.
  delete ENTRIES.gone;
  vi.advanceTimersByTime(10 * MINUTE - 1);
  const placements = startApp();
  expect(run(placements)).toEqual(['once']);
  vi.advanceTimersByTime(1);
  expect(run(placements)).toEqual(['rare']);
  expect(Object.values(stored)).toEqual([{ lastStarts: { rare: START + 10 * MINUTE } }]);
  // `late` counts from the second launch, 1 ms before the ten-minute mark, so it is due by now.
  vi.advanceTimersByTime(10 * MINUTE);
  expect(run(placements)).toEqual(['rare', 'late']);
});

test('a start on a clock that was ahead holds nothing back', () => {
  works('rare', { interval: '7 days' });
  works('late', { delayFromStart: '1 minute' });
  opens('a', { throttled: true });
  vi.setSystemTime(START + 365 * 24 * 60 * MINUTE);
  const placements = startApp();
  for (const names of [['rare', 'a'], ['a'], []]) expect(run(placements)).toEqual(names);
  vi.setSystemTime(START);
  // The last start, the launch and the throttle all lie a year ahead here, and none of them
  // blocks. `rare` then gets a present time and rests in the next turn, while the launch time
  // stays ahead and `late` keeps passing.
  expect(run(placements)).toEqual(['rare', 'late', 'a']);
  expect(run(placements)).toEqual(['late', 'a']);
});

test('start-up has its own turn, and the return to the app one in a second', () => {
  works('start', { type: STARTUP });
  works('return', { type: ONSHOW });
  startApp();
  expect(started).toEqual(['start']);
  // Resumes at 0, 500 and 1000 ms give two turns.
  vandrel.gameManager.trigger('resume');
  vi.advanceTimersByTime(500);
  vandrel.gameManager.trigger('resume');
  vi.advanceTimersByTime(500);
  vandrel.gameManager.trigger('resume');
  expect(started).toEqual(['start', 'return', 'return']);
});
