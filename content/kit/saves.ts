import { CANDY } from './colours';
import { at, fade, plate } from './draw';
import { tile } from './letters';

/** Where a saved game lies, each about 100 high. */

const { blue } = CANDY;

const CLOUD = 'M-44 38A27 27 0 0 1 -46 -16A42 42 0 0 1 33 -20A29.5 29.5 0 1 1 42 38Z';

/** Of the server, with an arrow that leads down from it. */
export const server = [
  `<path d="${CLOUD}" fill="${fade(...blue.face)}" stroke="${blue.lip}" stroke-width="4" stroke-linejoin="round"/>`,
  '<path d="M-4 -20V20M-20 5L-4 21L12 5" fill="none" stroke="#FFFFFF" stroke-width="9" stroke-linecap="round" stroke-linejoin="round"/>',
].join('');

export const phone = [
  plate(
    0,
    0,
    64,
    100,
    14,
    `fill="${fade(...CANDY.lagoon.face)}" stroke="${CANDY.lagoon.lip}" stroke-width="3"`,
  ),
  plate(0, -3, 50, 76, 6, `fill="${fade('#8FD8F2', '#E2F9EF')}"`),
  at({ y: -3, scale: 0.38 }, tile()),
  plate(0, 42, 18, 4, 2, 'fill="#FFFFFF"'),
].join('');
