/*
 * Gives the sign a skeleton of its own: opening rocks it to 4, then -3, and back to rest at 0.55
 * s.
 */
import { skeleton } from '../../../../tools/packer/skeleton';

export default skeleton({
  width: 560,
  height: 130,
  bones: { sign: { at: [0, -5] } },
  slots: { sign: { bone: 'sign', picture: 'sign_png' } },
  animations: {
    open: {
      sign: {
        turn: [
          [0, 0],
          [0.15, 4],
          [0.35, -3],
          [0.55, 0],
        ],
      },
    },
    idle: { sign: { turn: [[0, 0]] } },
  },
});
