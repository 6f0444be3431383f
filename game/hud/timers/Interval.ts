import { accumulate } from '../../core/callbacks';
import { parseInterval } from '../../core/intervals';
import { CountDown, type CountDownOptions } from './CountDown';

/** Longer than any run of the app. */
const LIFETIME = '120 months';

/** A call about once in each period, while the game runs. */
export class Interval extends CountDown {
  constructor(callback: () => void, periodMs: number, options?: CountDownOptions) {
    super(parseInterval(LIFETIME), options);
    this.onTick = accumulate(periodMs, () => {
      // It may have been removed while the period went by.
      if (this.isRunning()) callback();
    });
  }
}
