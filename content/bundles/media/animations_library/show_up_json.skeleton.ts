/*
 * Plays a shine, a widening ring and eight sparks almost at once, all over by 0.52 seconds.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { around, fly } from '../../../kit/burst';

/**
 * The sparks start at 0.12, just when shine and ring reach their strongest alpha, so they seem to
 * come out of the flash. The ring's bone scale multiplies its keys: 1.6 times 1.05 ends at 1.68.
 */
const sparks = fly(
  around(8, 125, (to) => ({ picture: 'spark_png', to, start: 0.12, seconds: 0.4, size: 0.8 })),
);

/** A flash behind something that appears. */
export default skeleton<string, string, string>({
  width: 280,
  height: 280,
  bones: { shine: { scale: 1.6 }, ring: { scale: 1.6 }, ...sparks.bones },
  slots: {
    shine: { bone: 'shine', picture: 'shine_png', colour: 'fff3b000' },
    ring: { bone: 'ring', picture: 'ring_png', colour: 'ffffff00' },
    ...sparks.slots,
  },
  animations: {
    animation: {
      shine: {
        scale: [
          [0, 0.3],
          [0.3, 1, 'out'],
        ],
        alpha: [
          [0, 0],
          [0.12, 0.95],
          [0.45, 0],
        ],
      },
      ring: {
        scale: [
          [0, 0.3],
          [0.1, 0.4],
          [0.5, 1.05, 'out'],
        ],
        alpha: [
          [0, 0],
          [0.12, 0.8],
          [0.5, 0],
        ],
      },
      ...sparks.motions,
    },
  },
});
