import { CountDown } from './CountDown';

declare global {
  function clearTimeout(timer: CountDown | undefined): void;
  function clearInterval(timer: CountDown | undefined): void;
}

/**
 * Owners keep a countdown where a timer of the page could stand, and end both in the same way. This script loads before
 * any that might keep the page's own functions.
 */
for (const name of ['clearTimeout', 'clearInterval'] as const) {
  const clearPageTimer = globalThis[name] as (timer: unknown) => void;
  globalThis[name] = (timer?: unknown) => {
    if (timer instanceof CountDown) timer.remove();
    else clearPageTimer(timer);
  };
}
