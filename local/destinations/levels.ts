/*
 * Lists starts at chosen levels and coins, and one that opens a level from a pack by its name and
 * index.
 */
import type { Destination } from '../Setup';

export const levels = {
  boosters: { title: 'Boosters', hint: 'All are open, with coins to spend', level: 5, coins: 1000 },
  'end-of-episode': { title: 'End of an episode', hint: 'Win the level', level: 15, coins: 200 },
  veteran: {
    title: 'A veteran on a Tuesday',
    hint: 'Past every level and day that a feature waits for',
    level: 80,
    coins: 2000,
    registeredDaysAgo: 8,
    weekday: 'tuesday',
  },
  'special-pack': {
    title: 'A level outside the episodes',
    hint: 'Another one from the console: new vandrel.Level("ads", 3).onPressed()',
    level: 20,
    // Waits for free focus, so that the level is pressed when nothing else holds the map.
    arrive() {
      const { focusManager, Level } = vandrel;
      focusManager.whenFreeFocus(() => new Level('screenshots', 0).onPressed());
    },
  },
} satisfies Record<string, Destination>;
