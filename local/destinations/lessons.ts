/*
 * Starts at levels 1, 2 and 3, where the lessons of the wheel, the hint and the magnifier are met.
 */
import type { Destination } from '../Setup';

export const lessons = {
  'wheel-lesson': { title: 'The wheel', hint: 'Follow the hand', level: 1 },
  'hint-lesson': { title: 'The hint', hint: 'Open the level', level: 2 },
  'magnifier-lesson': {
    title: 'The magnifier and the jar',
    hint: 'Open the level; then find an extra word',
    level: 3,
  },
} satisfies Record<string, Destination>;
