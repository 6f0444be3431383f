import { attempt, EMPTY_FUNCTION } from '../../core/callbacks';
import { COUNTDOWN_INTERVAL, CountDownManager } from './CountDownManager';

export interface CountDownOptions {
  onFinish?: () => void;
  /** Each second, with the milliseconds left. */
  onTick?: (timeLeft: number) => void;
  /** Goes on when the view that shows it has gone. */
  permanent?: boolean;
}

/**
 * A deadline by the clock on the wall. It runs from its construction. While the app is in the background nothing
 * ticks: a deadline that passes meanwhile is met at the first tick after the return.
 */
export class CountDown {
  static readonly INTERVAL = COUNTDOWN_INTERVAL;

  timeStart = Number.NaN;
  timeFinish = Number.NaN;
  /** When it was stopped. */
  timeStop?: number;
  /** Its number among the running ones. */
  interval?: number;
  readonly permanent?: boolean;
  // Whoever owns it may replace these at any time.
  onTick: (timeLeft: number) => void;
  /** Listener of the one view that shows it. */
  onSecond: (timeLeft: number) => void = EMPTY_FUNCTION;
  onFinish: () => void;

  /** Without a duration it waits for `resetTimeLeft`. */
  constructor(durationMs?: number, { onFinish, onTick, permanent }: CountDownOptions = {}) {
    this.onTick = onTick ?? EMPTY_FUNCTION;
    this.onFinish = onFinish ?? EMPTY_FUNCTION;
    this.permanent = permanent;
    if (durationMs !== undefined) this.resetTimeLeft(Math.max(0, durationMs));
  }

  getTimeLeft(): number {
    if (Number.isNaN(this.timeFinish)) return 0;
    return Math.max(0, this.timeFinish - (this.timeStop ?? Date.now()));
  }

  resetTimeLeft(ms: number): void {
    this.timeStart = Date.now();
    this.timeFinish = this.timeStart + ms;
    this.timeStop = undefined;
    this.interval ??= CountDownManager.addListener(this);
  }

  isRunning(): boolean {
    return this.interval !== undefined;
  }

  /** It never finishes and calls nobody any more. */
  remove(): void {
    this.unregister();
    this.onTick = EMPTY_FUNCTION;
    this.onSecond = EMPTY_FUNCTION;
    this.onFinish = EMPTY_FUNCTION;
  }

  /** As `remove`, but the time that was left stays to be read. */
  stop(): void {
    this.remove();
    this.timeStop = Date.now();
  }

  /** A view that fails must not keep an event from ending, nor all later countdowns from their tick. */
  nextSecond(now: number): void {
    const timeLeft = Math.max(0, this.timeFinish - now);
    attempt(() => this.onTick(timeLeft));
    attempt(() => this.onSecond(timeLeft));
    if (timeLeft !== 0) return;
    this.unregister();
    attempt(() => this.onFinish());
  }

  private unregister(): void {
    if (this.interval !== undefined) CountDownManager.removeListener(this.interval);
    this.interval = undefined;
  }
}
