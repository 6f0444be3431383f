import type { Timeout } from '../../core/Timeouts';
import { vandrel } from '../../vandrel';
import { CountDown, type CountDownOptions } from './CountDown';

/** One call after a delay: by game time when it is short, else by the clock on the wall. */
export class LongTimeout extends CountDown {
  static readonly THRESHOLD = CountDown.INTERVAL;

  /** Only a short delay has one. */
  timeout?: Timeout;

  constructor(callback: () => void, delayMs: number, options?: CountDownOptions) {
    const isShort = delayMs <= LongTimeout.THRESHOLD;
    super(isShort ? undefined : delayMs, isShort ? {} : { ...options, onFinish: callback });
    if (isShort) this.timeout = vandrel.timeouts.setTimeout(callback, Math.max(0, delayMs));
  }

  override remove(): void {
    if (this.timeout) vandrel.timeouts.clearTimeout(this.timeout);
    else super.remove();
  }
}
