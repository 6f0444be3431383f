/*
 * Lists plain entries for the profile, the leagues and the daily cup; each only sets a level, and
 * the cup also needs a player registered eight days ago.
 */
import type { Destination } from '../Setup';

export const cups = {
  profile: { title: 'Name and picture', hint: 'Tap the picture in the top bar', level: 12 },
  leagues: { title: 'The leagues', hint: 'Tap the medal in the toolbar', level: 45 },
  'new-league': { title: 'Into the next league', hint: 'Win the level', level: 30 },
  'daily-cup': {
    title: 'The daily cup',
    hint: 'Tap the cup at the side. "End the open cup" among the servers\' controls brings the prize',
    level: 75,
    registeredDaysAgo: 8,
  },
} satisfies Record<string, Destination>;
