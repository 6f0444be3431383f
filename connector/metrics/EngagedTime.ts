import { parseInterval } from '../core/utils/values';

const MINUTE_MS = 60000;
/** A longer gap between two ticks was spent asleep. */
const MAX_ENGAGED_CHUNK = parseInterval('1 minute');
const AFK_TIMEOUT = parseInterval('3 minutes');

/** Counts the time in which the app is on the screen and the player has touched it lately. */
export class EngagedTime {
  /** What is left below a whole minute. */
  activeMs = 0;
  /** Undefined while the app is paused. */
  lastTick?: number = Date.now();
  lastInput = Date.now();

  /** Returns the whole minutes that have become full since the last tick. */
  tick(): number {
    const now = Date.now();
    const elapsedMs = now - (this.lastTick ?? now);
    this.lastTick = now;
    if (elapsedMs <= 0 || elapsedMs > MAX_ENGAGED_CHUNK || now - this.lastInput > AFK_TIMEOUT) return 0;
    const totalMs = this.activeMs + elapsedMs;
    this.activeMs = totalMs % MINUTE_MS;
    return Math.floor(totalMs / MINUTE_MS);
  }
}
