/*
 * Draws the pictures for the three stages of the rules: board and tile, steps, and cup with rays.
 * The butterfly's parts are spread into the same export, so its names share one set with these.
 */
import { butterflyParts } from '../../../kit/butterfly';
import { LAGOON } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { rays } from '../../../kit/sparkles';
import { goldStar } from '../../../kit/star';

const CELLS = [
  [-1, 0],
  [0, 0],
  [1, 0],
  [0, -1],
  [0, 1],
] as const;

/**
 * Cells stand 96 apart and are 86 wide, which leaves 10 between them before the outline.
 */
const board = CELLS.map(([x, y]) =>
  plate(96 * x, 96 * y, 86, 86, 19, `fill="${fade(...LAGOON)}" stroke="#3FA5BC" stroke-width="3"`),
);

/**
 * The middle is derived from the height, so that steps of any height end at 75: a height of 96
 * gives a middle of 27.
 */
const step = (x: number, height: number, top: string, bottom: string) =>
  plate(x, 75 - height / 2, 112, height, 18, `fill="${fade(top, bottom)}" stroke="#FFF3D2" stroke-width="4"`);

export default {
  ...butterflyParts(130),
  board_png: picture(352, 332, board.join('')),
  tile_png: picture(
    92,
    92,
    plate(0, 2, 90, 88, 19, 'fill="#D29C58"') +
      plate(0, -3, 90, 82, 19, `fill="${fade('#FFFDF4', '#FDEBC4')}"`) +
      at({ y: -3, scale: 0.54 }, goldStar()),
  ),
  steps_png: picture(
    350,
    160,
    step(-114, 96, '#C98AEC', '#9138BC') +
      step(114, 66, '#C98AEC', '#9138BC') +
      step(0, 146, '#FFB42E', '#F2571F'),
  ),
  cup_png: picture(250, 250, thing('trophy', 250)),
  rays_png: rays(256, '#FFE9A8'),
};
