/*
 * Draws the dialogue's panel, name plate, arrow and skip button, the last with two overlapping
 * play signs.
 */
import { CANDY, IVORY, SHADOW } from '../../../kit/colours';
import { at, fade, picture, plate, soft } from '../../../kit/draw';
import { SIGNS } from '../../../kit/signs';
import { button } from '../../../kit/slab';

/**
 * Painted from back to front. The dark edge reaches down to 84 and the lighter rim to 74, while
 * both start at -80, so the edge shows 10 units at the bottom only.
 */
const panel = [
  plate(0, 8, 150, 150, 40, `fill="${SHADOW}" opacity=".35" filter="${soft(5)}"`),
  plate(0, 2, 160, 164, 42, 'fill="#C08A48"'),
  plate(0, -3, 160, 154, 42, 'fill="#E6B673"'),
  plate(0, -3, 150, 144, 37, `fill="${fade('#FFFEF8', IVORY.face[1])}"`),
].join('');

export default {
  bg_png: picture(172, 182, panel),
  dialogue_name: picture(
    100,
    66,
    plate(0, 3, 96, 58, 20, `fill="${CANDY.purple.lip}"`) +
      plate(0, -1, 96, 54, 20, `fill="${fade(...CANDY.purple.face)}"`),
  ),
  dialogue_arrow_png: picture(
    54,
    44,
    `<path d="M-21 17L-13 -13L21 17Z" fill="${IVORY.face[0]}" stroke="#E6B673" stroke-width="5" stroke-linejoin="round"/>`,
  ),
  skip_button_png: button(92, 98, 'wood', {
    radius: 60,
    sign: at({ x: -12, scale: 0.7 }, SIGNS.play) + at({ x: 12, scale: 0.7 }, SIGNS.play),
  }),
};
