import { at, picture, plate } from '../../../kit/draw';
import { frond } from '../../../kit/palms';

/** The paper is white, and gets its colours in the skeleton. */
export default {
  confetti_strip_png: picture(32, 18, plate(0, 0, 30, 16, 4, 'fill="#FFFFFF"')),
  confetti_dot_png: picture(20, 20, '<circle r="9" fill="#FFFFFF"/>'),
  confetti_curl_png: picture(
    48,
    24,
    '<path d="M-19 4Q-12 -12 -5 0T9 0T19 -4" fill="none" stroke="#FFFFFF" stroke-width="7" stroke-linecap="round"/>',
  ),
  confetti_leaf_png: picture(
    68,
    44,
    at({ scale: 0.38 }, frond([-80, 0], [0, -20], [80, 6], { width: 46, leaflets: 9 })),
  ),
};
