import { skeleton } from '../../../../tools/packer/skeleton';

/** Runs ahead of the hand in a swipe. At rest it points to the left. */
export default skeleton({
  width: 110,
  height: 110,
  bones: { arrow: { at: [-90, 0], angle: -90 } },
  slots: { arrow: { bone: 'arrow', picture: 'arrow_png', scale: 0.6 } },
  animations: {
    showup: {
      arrow: {
        alpha: [
          [0, 0],
          [0.15, 1],
        ],
      },
    },
    idle: { arrow: { alpha: [[0, 1]] } },
    hide: {
      arrow: {
        alpha: [
          [0, 1],
          [0.15, 0],
        ],
      },
    },
  },
});
