/*
 * Pulses the shine in idle, ending at the scale where it began; open starts from that same 2.6,
 * swells and fades out.
 */
import { moving } from '../../../kit/stickerMotions';

export default moving(200, 200, 'shine_png', {
  idle: {
    scale: [
      [0, 2.6],
      [0.4, 2.9],
      [0.8, 2.6],
    ],
  },
  open: {
    scale: [
      [0, 2.6],
      [0.3, 3.6, 'out'],
    ],
    alpha: [
      [0, 1],
      [0.4, 1],
      [0.9, 0],
    ],
  },
});
