import { skeleton } from '../../../../tools/packer/skeleton';
import { strike } from '../../../kit/storm';

/** A bolt strikes out of its cloud, which shakes. */
export default skeleton({
  width: 100,
  height: 100,
  bones: { cloud: { at: [0, 18] }, bolt: { at: [0, -8] } },
  slots: {
    cloud: { bone: 'cloud', picture: 'storm_cloud_png' },
    bolt: { bone: 'bolt', picture: 'lightning_png' },
  },
  animations: {
    animation: {
      bolt: strike(0.9, 6),
      cloud: {
        scale: [
          [0, 1],
          [0.25, 1.1],
          [0.35, [1.04, 0.88], 'in'],
          [0.75, 1, 'overshoot'],
        ],
      },
    },
  },
});
