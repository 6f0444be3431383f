/*
 * Swells the shine from 3 to 9 while it fades out within 0.4 s.
 */
import { moving } from '../../../kit/stickerMotions';

export default moving(200, 200, 'shine_png', {
  animation: {
    scale: [
      [0, 3],
      [0.4, 9, 'out'],
    ],
    alpha: [
      [0, 1],
      [0.4, 0],
    ],
  },
});
