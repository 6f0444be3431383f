/*
 * Plays the loss of a graphics context to a `WebGLRenderer` on a faked page, clock and GPU, and
 * checks when `hooks.contextLost` is called. `loseContext` sets this up and fires the loss; the
 * tests then move the clock, hide or show the page, and look at the reports.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { hooks } from '../hooks';
import type { GL } from './graphics';
import { WebGLRenderer } from './WebGLRenderer';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

/** A page whose context is just lost. */
function loseContext(hidden: boolean) {
  vi.useFakeTimers();
  const page = Object.assign(new EventTarget(), { hidden });
  vi.stubGlobal('document', page);
  // Every property reads as a function, constants too. Only `getParameter` answers with a number,
  // which the constructor needs for its count of texture units.
  const gl = new Proxy({}, { get: (_gl, name) => () => (name === 'getParameter' ? 16 : null) });
  const canvas = new EventTarget();
  new WebGLRenderer(canvas as HTMLCanvasElement, gl as GL);
  const report = vi.spyOn(hooks, 'contextLost').mockImplementation(() => {});
  canvas.dispatchEvent(new Event('webglcontextlost'));
  return {
    report,
    /** The player leaves the app, or returns to it. */
    turn(isHidden: boolean) {
      page.hidden = isHidden;
      page.dispatchEvent(new Event('visibilitychange'));
    },
    giveBack: () => canvas.dispatchEvent(new Event('webglcontextrestored')),
  };
}

test('a context that was lost in the background has its whole time to come back once the player returns', () => {
  const { report, turn, giveBack } = loseContext(true);
  // Here the phone freezes the app, with whatever runs in it.
  vi.advanceTimersByTime(1900);
  turn(false);
  vi.advanceTimersByTime(1900);
  expect(report).not.toHaveBeenCalled();
  giveBack();
  turn(true);
  turn(false);
  vi.advanceTimersByTime(60_000);
  expect(report).not.toHaveBeenCalled();
});

test('an app that is frozen in full view waits anew, too', () => {
  const { report } = loseContext(false);
  // This moves the clock without running timers. The first timer fires after 2000 ms but finds
  // 62000 ms gone, more than 4000, so a second wait begins and ends at 4000.
  vi.setSystemTime(Date.now() + 60_000);
  vi.advanceTimersByTime(3900);
  expect(report).not.toHaveBeenCalled();
  vi.advanceTimersByTime(100);
  expect(report).toHaveBeenCalledOnce();
});

test('a context that does not come back is reported once, and only to a player who is there', () => {
  const { report, turn } = loseContext(false);
  turn(true);
  vi.advanceTimersByTime(60_000);
  expect(report).not.toHaveBeenCalled();
  // The first return reports after 2000 ms and drops the visibility listener, so later turns start
  // no timer.
  for (const isHidden of [false, true, false]) {
    turn(isHidden);
    vi.advanceTimersByTime(60_000);
  }
  expect(report).toHaveBeenCalledOnce();
});
