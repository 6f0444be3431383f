import { skeleton } from '../../../../tools/packer/skeleton';

/** What waits at the end of a bar: it barely stirs until it can be taken, and then hops. */
export default skeleton({
  width: 110,
  height: 110,
  // It stands on its bottom.
  bones: { gift: { at: [0, -50] } },
  slots: { gift: { bone: 'gift', picture: 'prize_gift_png', at: [0, 50] } },
  animations: {
    idle: {
      gift: {
        scale: [
          [0, [1, 1]],
          [1.2, [1.02, 0.98]],
          [2.4, [1, 1]],
        ],
      },
    },
    animation: {
      gift: {
        move: [
          [0, [0, 0]],
          [0.25, [0, 22], 'out'],
          [0.5, [0, 0], 'in'],
          [1.4, [0, 0]],
        ],
        scale: [
          [0, [1.06, 0.94]],
          [0.25, [0.97, 1.04]],
          [0.5, [1.07, 0.93]],
          [0.8, [1, 1], 'overshoot'],
          [1.4, [1.06, 0.94]],
        ],
      },
    },
  },
});
