/*
 * Lists small features met inside levels or on the map, each reached just by starting at the right
 * level and following the hint.
 */
import type { Destination } from '../Setup';

export const extras = {
  'score-bar': { title: 'The score bar', hint: 'Open the level and find ten letters', level: 5 },
  'daily-gift': { title: 'The daily gift', hint: 'Tap the box at the bottom', level: 7 },
  'bonus-chest': { title: 'The chest of a bonus level', hint: 'Open the level', level: 15 },
  'flying-ad': { title: 'The kite', hint: 'Open the level and do nothing for a minute', level: 17 },
} satisfies Record<string, Destination>;
