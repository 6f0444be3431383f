/*
 * Gathers the entries of the other files under the panel's headings and finds one by its key. The
 * headings only group: a key is looked up across all of them, so it has to be unique in the whole
 * table.
 */
import type { Destination } from '../Setup';
import { ads } from './ads';
import { allEvents } from './allEvents';
import { bars } from './bars';
import { buying } from './buying';
import { cups } from './cups';
import { extras } from './extras';
import { kingsCup } from './kingsCup';
import { lessons } from './lessons';
import { levels } from './levels';
import { lightningRush } from './lightningRush';
import { metrics } from './metrics';
import { missions } from './missions';
import { notices } from './notices';
import { offers } from './offers';
import { otherGames } from './otherGames';
import { payments } from './payments';
import { piggyBanks } from './piggyBanks';
import { progress } from './progress';
import { shop } from './shop';
import { social } from './social';
import { stickers } from './stickers';
import { support } from './support';
import { system } from './system';
import { treasureSearch } from './treasureSearch';
import { weeklyGoals } from './weeklyGoals';

/** The panel's "go to" entries, under their headings. */
export const DESTINATIONS: Record<string, Record<string, Destination>> = {
  Levels: levels,
  Lessons: lessons,
  'Gifts and races in levels': extras,
  'Rewards and notices': notices,
  'Side bar and toolbar': bars,
  'Sign-in and friends': social,
  Shop: shop,
  Payments: { ...buying, ...payments },
  Offers: offers,
  'Piggy banks': piggyBanks,
  'Stickers book': stickers,
  Progress: progress,
  Ads: ads,
  Missions: { ...missions, ...allEvents },
  'Lightning rush': lightningRush,
  'Kings cup': kingsCup,
  'Treasure search': treasureSearch,
  'Cup, leagues and profile': cups,
  'Weekly goals': weeklyGoals,
  'Settings and prompts': system,
  'Support and other games': support,
  Metrics: metrics,
  'Other games and platforms': otherGames,
};

/**
 * Throws for an unknown or a doubled name, so a caller always gets exactly one entry.
 */
export function findDestination(name: string): Destination {
  // Flattens the groups into pairs of key and entry, losing the headings.
  const all = Object.values(DESTINATIONS).flatMap((group) => Object.entries(group));
  // A second match is enough to prove a clash. Keys in groups merged by spreading, such as buying
  // and payments, must differ as well: there the later one has already replaced the earlier, and
  // no twin is seen here.
  const [found, twin] = all.filter(([key]) => key === name);
  if (twin) throw new Error(`Two destinations are called "${name}".`);
  if (!found) throw new Error(`No destination "${name}". Known: ${all.map(([key]) => key).join(', ')}.`);
  // The pair is [key, entry].
  return found[1];
}
