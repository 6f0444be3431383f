/*
 * Rocks a closed pack while idle; on open, squashes it and throws its top off. The top's bone is a
 * child of the pack's, so it follows the body's turn and scale. It takes off at 0.14, when the
 * squash is deepest, and has faded out by the end of its flight at 0.6.
 */
import { skeleton } from '../../../../tools/packer/skeleton';

export default skeleton({
  width: 300,
  height: 400,
  bones: { pack: { scale: 1.3 }, top: { parent: 'pack', at: [0, 134] } },
  slots: { pack: { bone: 'pack', picture: 'pack_body_png' }, top: { bone: 'top', picture: 'pack_top_png' } },
  animations: {
    idle: {
      pack: {
        turn: [
          [0, -4],
          [0.25, 4],
          [0.5, -4],
        ],
      },
    },
    open: {
      pack: {
        scale: [
          [0, 1],
          [0.14, [1.12, 0.86]],
          [0.4, 1, 'overshoot'],
        ],
      },
      top: {
        move: [
          [0.14, [0, 0]],
          [0.6, [170, 190], 'out'],
        ],
        turn: [
          [0.14, 0],
          [0.6, -80, 'out'],
        ],
        alpha: [
          [0, 1],
          [0.4, 1],
          [0.6, 0],
        ],
      },
    },
  },
});
