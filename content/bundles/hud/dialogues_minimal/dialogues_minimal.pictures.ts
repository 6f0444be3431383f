import { roundWindow } from '../../../kit/bust';
import { IVORY, SHADOW } from '../../../kit/colours';
import { fade, picture, plate, soft } from '../../../kit/draw';

/** The speech box, drawn for a screen that is wider than high; upright ones show it at 0.6. */
const bubble = [
  plate(0, 14, 268, 262, 60, `fill="${SHADOW}" opacity=".4" filter="${soft(8)}"`),
  plate(0, 6, 284, 286, 64, 'fill="#C08A48"'),
  plate(0, -1, 284, 272, 64, 'fill="#E6B673"'),
  plate(0, -1, 270, 258, 57, `fill="${fade('#FFFEF8', IVORY.face[1])}"`),
].join('');

export default {
  bg_minimal_png: picture(300, 306, bubble),
  round_window_png: picture(280, 284, roundWindow()),
};
