import { skeleton } from '../../../../tools/packer/skeleton';
import { box } from './box';

/** In "animation" something inside wants out. */
export default skeleton({
  width: 200,
  height: 210,
  bones: { box: { at: [0, -95] }, lid: { parent: 'box', at: [0, 115] } },
  ...box,
  animations: {
    idle: {
      box: {
        scale: [
          [0, 1],
          [1, [1.01, 0.99]],
          [2, 1],
        ],
      },
    },
    animation: {
      box: {
        scale: [
          [0, 1],
          [0.15, [1.07, 0.92]],
          [0.32, [0.96, 1.06], 'out'],
          [0.55, 1],
          [2.2, 1],
        ],
      },
      lid: {
        move: [
          [0.15, [0, 0]],
          [0.35, [0, 14], 'out'],
          [0.55, [0, 0], 'in'],
        ],
        turn: [
          [0.15, 0],
          [0.3, 6],
          [0.45, -4],
          [0.6, 0],
        ],
      },
    },
  },
});
