/*
 * Keeps the colour change in the middle third, between .33 and .67.
 */
import { fade, picture, plate } from '../../../kit/draw';

export default {
  scrollbar_png: picture(
    16,
    48,
    plate(0, 0, 14, 46, 7, 'fill="#8A5228"') +
      plate(0, -1, 10, 41, 5, `fill="${fade('#E8AE6C@.33', '#B56F38@.67')}"`),
  ),
};
