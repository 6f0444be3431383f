import type { Timeout } from '../core/Timeouts';
import { vandrel } from '../vandrel';

/** Each counted from the check before it. */
const BACK_OFF_MS = [50, 100, 200, 300, 500, 1000, 2000, 4000];
const PERIOD_MS = 1000;
const PERIODS = 60;

/**
 * Calls `check` whenever the frame may have changed. Hosts report a new size late, and some more than once, so an
 * event is followed by further looks; in the first minute there is one every second besides.
 */
export function watchFrame(check: () => void): void {
  const { timeouts } = vandrel;
  let pending: Timeout | undefined;

  function lookAgain(step: number): void {
    if (step >= BACK_OFF_MS.length) return;
    pending = timeouts.setTimeout(() => {
      check();
      lookAgain(step + 1);
    }, BACK_OFF_MS[step]);
  }
  function changed(): void {
    check();
    timeouts.clearTimeout(pending);
    lookAgain(0);
  }

  window.addEventListener('resize', changed);
  window.addEventListener('orientationchange', changed);
  connector.platform.on('updateSafePadding', changed);
  connector.platform.on('updateFrameSize', changed);
  connector.payments.on('updateFrameSize', changed);
  connector.ads.on('updateFrameSize', changed);

  let periods = 0;
  const interval = timeouts.setInterval(() => {
    check();
    if (++periods === PERIODS) timeouts.clearInterval(interval);
  }, PERIOD_MS);
}
