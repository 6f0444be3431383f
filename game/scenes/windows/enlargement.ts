import { vandrel } from '../../vandrel';

/** CSS pixels for a unit at which notes are still easy to read: a little less than an upright phone has. */
const READABLE_UNIT = 0.45;
/** Beyond this, pictures blur. */
const MOST = 1.5;

/**
 * How much a window may grow beyond its drawn size. A scene is equally high on every screen, so on a phone held sideways
 * all is little more than half as big as on the same phone upright. 1 on every screen that is high enough.
 */
export function getEnlargement(): number {
  const { scale, devicePixelRatio } = vandrel.resolution;
  return Math.min(MOST, Math.max(1, (READABLE_UNIT * devicePixelRatio) / scale));
}
