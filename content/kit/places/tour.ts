import { beach } from './beach';
import { lagoon } from './lagoon';
import { lighthouse } from './lighthouse';
import type { Place } from './Place';
import { terraces } from './terraces';
import { village } from './village';
import { volcano } from './volcano';
import { waterfall } from './waterfall';
import { wreck } from './wreck';

/**
 * The places behind the levels, in the order in which the player comes by: each in another mood than the one before. The
 * first three levels share the beach, so the waterfall is the first surprise.
 */
const TOUR: readonly Place[] = [beach, village, lighthouse, waterfall, lagoon, volcano, wreck, terraces];

/**
 * Their pictures by the keys under which the game looks for them. A level shows the picture of its number, counted from
 * "background" as 0: the first level the second key, and the last of a round "background".
 */
export function drawTour(layout: keyof Place): Record<string, string> {
  const keyOf = (stop: number) => (stop === TOUR.length ? 'background' : `background_${stop + 1}`);
  return Object.fromEntries(TOUR.map((place, index) => [keyOf(index + 1), place[layout]()]));
}
