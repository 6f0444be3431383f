import { parseInterval } from '../../core/intervals';
import { vandrel } from '../../vandrel';

/** In milliseconds. In a debug build every wait around friend requests is a minute. */
export function requestInterval(interval: string): number {
  return parseInterval(vandrel.config.debugMode ? '1 minute' : interval);
}
