/*
 * Moves a lot's lock: still in idle, shaken by a tap in refuse, and thrown off in open. The swings
 * of refuse die away to 0, the pose of idle, and open fades the lock out by the time its flight
 * ends.
 */
import { skeleton } from '../../../../tools/packer/skeleton';

export default skeleton({
  width: 76,
  height: 80,
  bones: { lock: {} },
  slots: { lock: { bone: 'lock', picture: 'lock_png' } },
  animations: {
    idle: { lock: { turn: [[0, 0]] } },
    refuse: {
      lock: {
        turn: [
          [0, 0],
          [0.07, 16],
          [0.16, -14],
          [0.25, 8],
          [0.34, -4],
          [0.42, 0],
        ],
      },
    },
    open: {
      lock: {
        turn: [
          [0, 0],
          [0.08, 14],
          [0.16, -14],
          [0.45, 30],
        ],
        move: [
          [0.16, [0, 0]],
          [0.45, [-20, 60], 'out'],
        ],
        alpha: [
          [0.25, 1],
          [0.45, 0],
        ],
      },
    },
  },
});
