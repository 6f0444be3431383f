/*
 * Draws the stretchable frame behind a thought picture and the bubble of its trail. Both share one
 * paper fill and rim colour.
 */
import { IVORY } from '../../../kit/colours';
import { fade, picture, plate } from '../../../kit/draw';

const paper = `fill="${fade('#FFFEF8', IVORY.face[1])}"`;

export default {
  dialogue_image_bg_png: picture(
    100,
    100,
    plate(0, 2, 96, 94, 36, 'fill="#C08A48"') +
      plate(0, -1, 96, 92, 36, 'fill="#E6B673"') +
      plate(0, -1, 86, 82, 31, paper),
  ),
  dialogue_bubble_png: picture(80, 80, `<circle r="35" ${paper} stroke="#E6B673" stroke-width="6"/>`),
};
