/*
 * Builds an arrow with one animation for each of four directions: it holds its turn, moves out by
 * 22 and is back after 0.8 seconds.
 */
import { type Motion, type Pair, skeleton } from '../../../../tools/packer/skeleton';

/** Named after where it points; it nods towards what it means. */
const nod = (angle: number, [x, y]: Pair): { arrow: Motion } => ({
  arrow: {
    turn: [[0, angle]],
    move: [
      [0, [0, 0]],
      [0.4, [x * 22, y * 22]],
      [0.8, [0, 0]],
    ],
  },
});

/**
 * Here y grows upwards, unlike in the pictures, so down is [0, -1]. The picture itself points down
 * and needs no turn for that.
 */
export default skeleton({
  width: 150,
  height: 150,
  bones: { arrow: {} },
  slots: { arrow: { bone: 'arrow', picture: 'arrow_png' } },
  animations: {
    down: nod(0, [0, -1]),
    right: nod(90, [1, 0]),
    up: nod(180, [0, 1]),
    left: nod(-90, [-1, 0]),
  },
});
