/*
 * Draws a narrow strip from violet to orange, the upright window's verticalBg.
 */
import { fade, picture, plate } from '../../../kit/draw';

export default {
  light_png: picture(
    16,
    128,
    plate(0, 0, 16, 128, 0, `fill="${fade('#9138BC/.4', '#9138BC/.1@.55', '#FF7A1F/.25')}"`),
  ),
};
