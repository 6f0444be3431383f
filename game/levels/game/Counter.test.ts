/*
 * Checks the order of the stages, the holds and the shutdown of a Counter. Two clocks are at work:
 * passes() moves the game's own timeouts, while vitest's fake timers hold back the error that is
 * rethrown later.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Timeouts } from '../../core/Timeouts';
import { vandrel } from '../../vandrel';
import { Counter } from './Counter';

let counter: Counter;
let log: string[];
const note = (text: string) => () => void log.push(text);
const passes = (ms: number) => {
  // Time stands still for what is set off in the frame itself.
  vandrel.timeouts.update(ms / 1000);
  vandrel.timeouts.update(0);
};

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(vandrel, { config: {}, timeouts: new Timeouts() });
  log = [];
  counter = new Counter();
  // Registered out of order, so that 'save' before 'complete' proves the sorting.
  counter.registerStage(800, note('complete'));
  counter.registerStage(110, note('save'));
});
afterEach(() => void vi.useRealTimers());

test('stages run by priority, each time the last hold ends', () => {
  counter.inc();
  counter.inc();
  counter.onceZero = note('landed');
  // Two holds are open, so this walk stops before its first stage.
  counter.trigger();
  counter.dec();
  expect(log).toEqual([]);
  counter.dec();
  // A second walk without 'landed': onceZero was used up by the last dec.
  counter.trigger();
  expect(log).toEqual(['landed', 'save', 'complete', 'save', 'complete']);
});

test('a stage that starts a movement ends the walk, and the next one begins at the beginning', () => {
  let isFirst = true;
  counter.registerStage(200, () => {
    // The hold begins inside the stage, so 'complete' has to wait for the second walk, in which
    // this stage does nothing.
    if (isFirst) counter.setTimeout(note('moved'), 800);
    isFirst = false;
  });
  counter.trigger();
  expect([log, counter.isActive()]).toEqual([['save'], true]);
  passes(800);
  expect([log, counter.isActive()]).toEqual([['save', 'moved', 'save', 'complete'], false]);
});

test('an error in a held action is reported, and the wheel lives on', () => {
  counter.setTimeout(() => {
    throw new Error('broken');
  }, 100);
  passes(100);
  expect([log, counter.isActive()]).toEqual([['save', 'complete'], false]);
  expect(() => vi.runAllTimers()).toThrow('broken');
});

test('what a stopped level still waits for never happens', () => {
  counter.setTimeout(note('moved'), 100);
  // Due at 50 ms, but by then the counter is off and the call returns.
  counter.trigger(50);
  counter.turnOff();
  passes(200);
  // The count falls to 0, yet no stage runs, and isActive stays true because of the off flag.
  counter.dec();
  expect([log, counter.isActive()]).toEqual([[], true]);
});
