import { skeleton } from '../../../../tools/packer/skeleton';

/** It swallows when the reward arrives. */
export default skeleton({
  width: 140,
  height: 140,
  bones: { bag: { at: [0, -56] } },
  slots: { bag: { bone: 'bag', picture: 'bag_png', at: [0, 70] } },
  animations: {
    animation: {
      bag: {
        scale: [
          [0, 1],
          [0.5, [0.94, 1.08], 'out'],
          [0.8, [1.12, 0.88], 'in'],
          [1.15, 1, 'overshoot'],
        ],
      },
    },
  },
});
