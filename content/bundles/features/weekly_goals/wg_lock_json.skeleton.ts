/*
 * Animates the lock picture on a single bone: idle just shows it, while open shakes it for half a
 * second and then lets it grow and fade away by 0.8 seconds.
 */
import { skeleton } from '../../../../tools/packer/skeleton';

export default skeleton<string, string, string>({
  width: 64,
  height: 64,
  bones: { lock: {} },
  slots: { lock: { bone: 'lock', picture: 'wg_lock_png' } },
  animations: {
    idle: { lock: { alpha: [[0, 1]] } },
    open: {
      lock: {
        turn: [
          [0, 0],
          [0.1, 14],
          [0.2, -14],
          [0.3, 12],
          [0.4, -8],
          [0.5, 0],
        ],
        scale: [
          [0, 1],
          [0.5, 1.1],
          [0.8, 1.6, 'out'],
        ],
        alpha: [
          [0, 1],
          [0.5, 1],
          [0.8, 0],
        ],
      },
    },
  },
});
