/*
 * Draws a rounded badge; the smaller plate leaves a rim of 3 units.
 */
import { LAGOON } from '../../../kit/colours';
import { fade, picture, plate } from '../../../kit/draw';

export default {
  reward_element_bg_png: picture(
    74,
    70,
    plate(0, 0, 74, 70, 35, 'fill="#FFF3D2" opacity=".9"') +
      plate(0, 0, 68, 64, 32, `fill="${fade(...LAGOON)}"`),
  ),
};
