/*
 * Checks the order, failure handling and timing of `Scheduler`, then how `FrameLoop` goes on after
 * failing frames and finally stops. Time is passed in by hand: directly to the scheduler, and to
 * the loop through a stubbed `requestAnimationFrame` whose stored callback `nextFrame` calls.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { hooks } from '../hooks';
import { FrameLoop } from './FrameLoop';
import { Scheduler } from './Scheduler';

afterEach(() => {
  // The spies sit on the shared `hooks` object and would otherwise last into the next test.
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test('targets are called by priority, and one that fails stops no other', () => {
  const scheduler = new Scheduler();
  const reportError = vi.spyOn(hooks, 'reportError').mockImplementation(() => {});
  const calls: string[] = [];
  const target = (name: string) => ({ update: () => calls.push(name) });
  const clock = target('clock');
  scheduler.scheduleUpdateForTarget(target('late'), 5);
  scheduler.scheduleUpdateForTarget(target('node'), 0);
  scheduler.scheduleUpdateForTarget(clock, Scheduler.PRIORITY_SYSTEM);
  // Runs after the clock and before the node, so it changes the task list in the middle of a walk.
  const faulty = {
    update() {
      scheduler.unscheduleUpdate(clock);
      scheduler.scheduleUpdateForTarget(target('new'), -1);
      throw new Error('broken view');
    },
  };
  scheduler.scheduleUpdateForTarget(faulty, -1);
  scheduler.update(0.1);
  // The clock had its call before it was ended, and 'new' waits for the next frame although its
  // priority comes before the node's. `splice(0)` also empties the list for the second check.
  expect(calls.splice(0)).toEqual(['clock', 'node', 'late']);
  expect(reportError).toHaveBeenCalledTimes(1);
  scheduler.unscheduleUpdate(faulty);
  scheduler.update(0.1);
  expect(calls).toEqual(['new', 'node', 'late']);
});

test('intervals hold over uneven frames, and a paused target loses no time of its own', () => {
  const scheduler = new Scheduler();
  const target = {};
  const calls: number[] = [];
  scheduler.schedule((dt) => calls.push(dt), target, 1);
  scheduler.update(0.75);
  scheduler.pauseTarget(target);
  scheduler.update(10);
  scheduler.resumeTarget(target);
  scheduler.update(0.5);
  scheduler.update(0.75);
  // After 0.75 there is 0.25 left to wait; the paused 10 counts for nothing. The next 0.5
  // overshoots by 0.25, so the call gets 1.25 and the following wait is only 0.75.
  expect(calls).toEqual([1.25, 0.75]);
});

// Registered for the whole file, so it also runs before the tests above.
beforeEach(() => {
  let frame: ((time: number) => void) | undefined;
  vi.stubGlobal('requestAnimationFrame', (callback: (time: number) => void) => {
    // Holds one callback at a time, and keeps it after a call until it is replaced or cancelled.
    frame = callback;
    return 1;
  });
  vi.stubGlobal('cancelAnimationFrame', () => {
    frame = undefined;
  });
  vi.stubGlobal('nextFrame', (time: number) => frame?.(time));
});
declare const nextFrame: (time: number) => void;

test('frames go on after one that fails, until all have failed for long', () => {
  const frameError = vi.spyOn(hooks, 'frameError').mockImplementation(() => {});
  const broken = vi.spyOn(hooks, 'frameLoopBroken');
  let fails = true;
  const times: number[] = [];
  const loop = new FrameLoop((dt) => {
    times.push(dt);
    if (fails) throw new Error('broken frame');
  });
  loop.start();
  nextFrame(1000);
  expect(frameError.mock.calls[0]![0]).toMatchObject({ message: 'broken frame', frameErrors: 1 });
  fails = false;
  nextFrame(1016);
  // A minute in the background is no time of play.
  nextFrame(61_016);
  // The failed first frame is listed too, as its time is pushed before the throw. The 60 seconds
  // between the last two frames arrive as 0.25.
  expect(times).toEqual([0, 0.016, 0.25]);
  fails = true;
  for (let i = 0; i < 500; i++) nextFrame(62_000 + i);
  // One report is expected for the whole run of 500 failures, not one for each frame.
  expect(broken).toHaveBeenCalledTimes(1);
  expect(loop.isRunning()).toBe(false);
});
