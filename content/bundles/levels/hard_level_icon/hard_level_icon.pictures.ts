/*
 * Draws a round badge with a flame, laid in order from back to front. The dark circle has the
 * radius of the red one with its outline, 62, and lies 5 lower, so it shows as a lower edge.
 */
import { fade, picture } from '../../../kit/draw';

const FLAME = 'M2-42C8-22 30-12 30 12A30 30 0 0 1-30 12C-30 0-24-8-18-14-17-6-14-2-10 0-12-16-8-32 2-42Z';
const CORE = 'M1 2C5 11 14 15 14 25A14 14 0 0 1-14 25C-14 16-4 12 1 2Z';

const badge = [
  '<circle cy="5" r="62" fill="#8E2230"/>',
  `<circle r="59" fill="${fade('#FF7A6B', '#D7343F')}" stroke="#FFF3D6" stroke-width="6"/>`,
  `<path d="${FLAME}" fill="${fade('#FFEE9A', '#FFB01F')}"/>`,
  `<path d="${CORE}" fill="#FFFBE6"/>`,
].join('');

export default { hard_level_icon: picture(140, 140, badge) };
