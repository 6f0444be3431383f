import { fade, picture, plate } from '../../../kit/draw';

export default {
  /** A found word's place: white letters stand on it. The empty rim keeps it off its neighbours and off the border. */
  words_bg_png: picture(
    72,
    60,
    plate(0, 1.5, 56, 53, 14, 'fill="#8FE6EA" opacity=".6"') +
      plate(0, -0.5, 56, 53, 14, `fill="${fade('#0B5872', '#0F6A86')}"`),
  ),
  words_border_png: picture(72, 72, plate(0, 0, 68, 68, 18, 'fill="none" stroke="#D29C58" stroke-width="4"')),
};
