import { DAY_MS } from '../core/intervals';
import { vandrelEvents } from '../core/vandrelEvents';
import { vandrel } from '../vandrel';

const LIMIT_MS = 60000;

/** Reports once how long the player waited for the game, at most a minute. */
export class LogTimeStart {
  static active: LogTimeStart;

  private timeout?: ReturnType<typeof setTimeout> = setTimeout(() => this.stop(), LIMIT_MS);

  stop(): void {
    if (this.timeout === undefined) return;
    clearTimeout(this.timeout);
    this.timeout = undefined;
    const { user, metrics } = vandrel;
    if (!user || !metrics) return;
    const isNew = user.registered + DAY_MS > Date.now();
    const { TIMESTART_NEW, TIMESTART_OLD } = vandrelEvents.STATS;
    metrics.logEvent(isNew ? TIMESTART_NEW : TIMESTART_OLD, {
      value: Math.min(performance.now(), LIMIT_MS) / 1000,
    });
  }
}
