import { fade, picture, plate } from '../../kit/draw';

export default {
  /** A found word's place: white letters stand on it. */
  words_bg_png: picture(
    60,
    60,
    plate(0, 1, 58, 58, 18, 'fill="#8FE6EA" opacity=".6"') +
      plate(0, -1, 58, 56, 18, `fill="${fade('#0B5872', '#0F6A86')}"`),
  ),
  words_border_png: picture(72, 72, plate(0, 0, 66, 66, 22, 'fill="none" stroke="#D29C58" stroke-width="5"')),
};
