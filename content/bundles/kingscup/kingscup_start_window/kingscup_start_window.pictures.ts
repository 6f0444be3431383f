/*
 * Draws the start window's poster ground, its cup, the plate behind a prize and the butterfly
 * parts that the poster's skeleton rigs at the same 130.
 */
import { butterflyParts } from '../../../kit/butterfly';
import { at, fade, glow, picture, plate } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';

const [WIDTH, HEIGHT] = [540, 300];

/**
 * Sixteen of these at 22.5 degrees make the full 360. At 330 long they reach past the farthest
 * corner, about 314 from where they start, so the clip cuts them and no end shows.
 */
const beam = (index: number) =>
  at({ y: 10, turn: index * 22.5 }, '<path d="M0 0L-32 -330H32Z" fill="#FFF3AE" opacity=".3"/>');

const meadow = [
  plate(0, 0, WIDTH, HEIGHT, 0, `fill="${fade('#3FB2E3', '#C9F1EA')}"`),
  ...Array.from({ length: 16 }, (_, index) => beam(index)),
  `<circle cy="6" r="190" fill="${glow('#FFF3AE/.95', '#FFE680/.45@.5', '#FFE680/0')}"/>`,
  `<path d="M-270 96Q-150 50 -10 100T270 78V150H-270Z" fill="${fade('#8BDD7A', '#37B36B')}"/>`,
  `<path d="M-270 128Q-80 84 60 112T270 116V150H-270Z" fill="${fade('#37B36B', '#1B7F5C')}"/>`,
  at({ x: -218, y: 116, turn: -12 }, thing('hibiscus', 62)),
  at({ x: 226, y: 118, turn: 20 }, thing('hibiscus', 48)),
];

/**
 * The clip rounds the meadow's corners, and the rim is drawn outside it so that its outer half
 * isn't cut off. The 8 added to each side hold that half, 3 wide, with 1 to spare.
 */
export default {
  ...butterflyParts(130),
  meadow_png: picture(
    WIDTH + 8,
    HEIGHT + 8,
    `<clipPath id="frame">${plate(0, 0, WIDTH, HEIGHT, 34, '')}</clipPath><g clip-path="url(#frame)">${meadow.join('')}</g>` +
      plate(0, 0, WIDTH, HEIGHT, 34, 'fill="none" stroke="#D29C58" stroke-width="6"'),
  ),
  cup_png: picture(230, 230, thing('trophy', 230)),
  prize_bg_png: picture(172, 210, plate(0, 0, 170, 208, 28, `fill="${fade('#D29C58/.26', '#D29C58/.12')}"`)),
};
