import { CANDY, LAGOON } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { tile } from '../../../kit/letters';
import { tickBadge } from '../../../kit/tickBadge';

const { blue } = CANDY;

const CLOUD = 'M-44 38A27 27 0 0 1 -46 -16A42 42 0 0 1 33 -20A29.5 29.5 0 1 1 42 38Z';

const server = [
  `<path d="${CLOUD}" fill="${fade(...blue.face)}" stroke="${blue.lip}" stroke-width="4" stroke-linejoin="round"/>`,
  '<path d="M-4 -20V20M-20 5L-4 21L12 5" fill="none" stroke="#FFFFFF" stroke-width="9" stroke-linecap="round" stroke-linejoin="round"/>',
].join('');

const phone = [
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

export default {
  server: picture(160, 104, at({ y: 6 }, server)),
  local: picture(160, 104, phone),
  badge: tickBadge(84),
  tile_bg: picture(132, 132, plate(0, 0, 128, 128, 40, 'fill="#F6DDAE" stroke="#E6C48E" stroke-width="4"')),
  save_bg: picture(
    120,
    150,
    plate(0, 0, 116, 116, 30, `fill="${fade('#FFFFFF', '#FFF6E0')}" stroke="#E6C48E" stroke-width="4"`),
  ),
  // Its words stand left of and above its middle.
  level_bg: picture(370, 130, at({ x: -11, y: -8 }, plate(0, 0, 330, 92, 46, `fill="${fade(...LAGOON)}"`))),
};
