/*
 * Draws the round ground and the straw bag that lies on it. The bag is a picture of its own
 * because the treasure bag's skeleton squeezes and stretches it while the ground is left out.
 */
import { LAGOON } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';

/**
 * Drawn twice, the dark copy 6 lower as the bag's thickness; that one ends at 68, just inside the
 * picture's 70.
 */
const BODY = 'M-56 -22H56Q64 -22 63 -14L54 50Q52 62 40 62H-40Q-52 62 -54 50L-63 -14Q-64 -22 -56 -22Z';

/** A beach bag of straw. */
const bag = [
  '<path d="M-30 -16C-34 -74 34 -74 30 -16" fill="none" stroke="#A8622F" stroke-width="10" stroke-linecap="round"/>',
  at({ y: 6 }, `<path d="${BODY}" fill="#B8620A"/>`),
  `<path d="${BODY}" fill="${fade('#FFE9A8', '#F0B552')}"/>`,
  '<path d="M-56 12H56M-53 34H53" stroke="#D9953A" stroke-width="4" stroke-linecap="round" stroke-dasharray="9 9"/>',
  plate(0, -16, 134, 22, 11, `fill="${fade('#FF9A85', '#EC4B4B')}"`),
  at({ y: 26 }, thing('shell', 54)),
].join('');

export default {
  treasurebag_bg_png: picture(
    200,
    200,
    `<circle cy="2" r="96" fill="#8FE6EA" opacity=".6"/><circle r="94" fill="${fade(...LAGOON)}"/>`,
  ),
  bag_png: picture(140, 140, bag),
};
