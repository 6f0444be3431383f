/*
 * Flashes the highlight twice, at 0.2 and 0.8, and fades it out.
 */
import { moving } from '../../../kit/stickerMotions';

export default moving(224, 262, 'highlight_png', {
  animation: {
    alpha: [
      [0, 0],
      [0.2, 1],
      [0.5, 0.4],
      [0.8, 1],
      [1.3, 0],
    ],
  },
});
