import { connector } from './connector';
import { attempt } from './utils/throwAsync';

export interface ConnectorTimer {
  uid: number;
  callback: () => void;
  /** Milliseconds still to run. */
  timeLeft: number;
  /** The period of a repeating timer. */
  interval?: number;
}

/** Timers of seconds to minutes that stand still while the platform is paused, all on one page interval. */
export class ConnectorTimeouts {
  static readonly INTERVAL = 1000;

  uid = 1;
  readonly listeners = new Map<number, ConnectorTimer>();
  tickTime = 0;
  pauseTime = 0;
  private pageInterval?: ReturnType<typeof setInterval>;

  constructor() {
    connector.platform.on('pause', () => this.update());
    connector.platform.on('resume', () => this.update());
    this.update();
  }

  setTimeout(callback: () => void, ms = 0, options: { interval?: boolean } = {}): ConnectorTimer {
    const timer: ConnectorTimer = { uid: this.uid++, callback, timeLeft: ms };
    if (options.interval) timer.interval = ms;
    this.listeners.set(timer.uid, timer);
    return timer;
  }

  setInterval(callback: () => void, ms: number): ConnectorTimer {
    return this.setTimeout(callback, ms, { interval: true });
  }

  clearTimeout(timer?: ConnectorTimer): void {
    if (timer?.uid) this.listeners.delete(timer.uid);
  }

  clearInterval(timer?: ConnectorTimer): void {
    this.clearTimeout(timer);
  }

  private update(): void {
    const now = performance.now();
    if (connector.platform.isPaused) {
      // A second "pause" in a row must not move the mark: the time between the two was spent paused.
      if (this.pageInterval === undefined) return;
      clearInterval(this.pageInterval);
      this.pageInterval = undefined;
      this.pauseTime = now;
      return;
    }
    if (this.pageInterval !== undefined) return;
    const beforePause = this.pauseTime - this.tickTime;
    this.tickTime = now;
    this.pageInterval = setInterval(() => this.tickUntil(performance.now()), ConnectorTimeouts.INTERVAL);
    if (beforePause > 0) this.tick(beforePause);
  }

  private tickUntil(now: number): void {
    const length = now - this.tickTime;
    this.tickTime = now;
    this.tick(length);
  }

  private tick(length: number): void {
    // A copy: a timer made by a call-back is counted from the next tick on.
    for (const timer of [...this.listeners.values()]) {
      if (!this.listeners.has(timer.uid)) continue;
      timer.timeLeft -= length;
      if (timer.timeLeft > 0) continue;
      if (timer.interval === undefined) this.listeners.delete(timer.uid);
      else timer.timeLeft = timer.interval;
      attempt(timer.callback);
    }
  }
}
