import type { Destination } from '../Setup';

const DAY = 86_400_000;

export const progress = {
  conflict: {
    title: 'Played on another phone',
    hint: 'Servers, "Progress": level 20, 500 coins, "Everybody has played on another phone". Then switch the music off',
    level: 12,
    coins: 300,
  },
  'deletion-planned': {
    title: 'Deletion planned',
    hint: 'Cancel it, or move the clock on by a month and start again',
    level: 20,
    coins: 300,
    stored: () => ({ quillery_user_delete: { planned: Date.now() + 30 * DAY } }),
  },
  'old-save': {
    title: 'Save of an old release',
    level: 40,
    user: { version: '1.400.0' },
    stored: () => ({ quillery_data_version: {}, quillery_location_stage: 0, quillery_meta: { current: 2 } }),
  },
} satisfies Record<string, Destination>;
