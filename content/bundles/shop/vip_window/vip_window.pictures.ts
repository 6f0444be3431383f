/*
 * Draws the clapperboard and the pictures around it as SVG markup and exports them by key. One
 * striped bar serves twice: leaning left at the head of the board and right as the loose clapper,
 * so the stripes mirror each other.
 */
import { CANDY, LAGOON, SHADOW } from '../../../kit/colours';
import { at, fade, picture, plate, soft } from '../../../kit/draw';
import { goldFrame, velvetLight } from '../../../kit/goldFrame';
import { rays, spark } from '../../../kit/sparkles';

const { purple, gold } = CANDY;
/**
 * Shared by board and stripes. Their canvases must be wider: 250 leaves the board 15 units at each
 * side, and 230 leaves the clapper 5.
 */
const WIDTH = 220;

function stripes(lean: number): string {
  // With a lean of 7 the stripe at -82 has its left edge at -75 on top and at -89 below.
  const stripe = (x: number) =>
    `<path d="M${x + lean} -13h20l${-2 * lean} 23h-20Z" fill="#FFFDF4" stroke="#FFFDF4" stroke-width="3" stroke-linejoin="round"/>`;
  return [
    plate(0, 2, WIDTH, 40, 12, `fill="${purple.lip}"`),
    plate(0, -2, WIDTH, 36, 12, `fill="${fade(...purple.face)}"`),
    ...[-82, -34, 14, 62].map(stripe),
  ].join('');
}

const CROWN = 'M-42 28L-52 -20L-22 0L0 -34L22 0L52 -20L42 28Z';
const pearl = (x: number, y: number) => `<circle cx="${x}" cy="${y}" r="9" fill="${gold.face[0]}"/>`;
const crown = [
  at(
    { y: 5 },
    `<path d="${CROWN}" fill="${gold.lip}" stroke="${gold.lip}" stroke-width="10" stroke-linejoin="round"/>`,
  ),
  `<path d="${CROWN}" fill="${fade(...gold.face)}" stroke="${fade(...gold.face)}" stroke-width="10" stroke-linejoin="round"/>`,
  pearl(-52, -22),
  pearl(0, -36),
  pearl(52, -22),
  '<path d="M-7 2L10 12L-7 22Z" fill="#FFFDF4" stroke="#FFFDF4" stroke-width="5" stroke-linejoin="round"/>',
].join('');

/**
 * Painted from back to front: shadow, lip, face, inner panel, stripes and crown. Another order
 * would hide parts.
 */
const board = [
  plate(0, 16, WIDTH - 4, 160, 24, `fill="${SHADOW}" opacity=".32" filter="${soft(5)}"`),
  plate(0, 8, WIDTH, 164, 24, `fill="${purple.lip}"`),
  plate(0, 2, WIDTH, 156, 24, `fill="${fade(...purple.face)}"`),
  plate(0, 19, WIDTH - 26, 104, 16, `fill="${fade('#431865', purple.lip)}"`),
  at({ y: -62 }, stripes(-7)),
  at({ y: 22, scale: 0.92 }, crown),
].join('');

export default {
  vip_board_png: picture(250, 220, board),
  vip_clapper_png: picture(230, 50, stripes(7)),
  vip_hinge_png: picture(
    30,
    30,
    `<circle cy="1" r="13" fill="${gold.lip}"/><circle r="11" fill="${fade(...gold.face)}"/>`,
  ),
  vip_plate_png: goldFrame([LAGOON[0], LAGOON[1]]),
  vip_light_png: velvetLight('#2A9DB3'),
  vip_rays_png: rays(260, '#FFE680'),
  vip_spark_png: spark(44),
};
