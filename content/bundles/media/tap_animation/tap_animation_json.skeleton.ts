/*
 * Plays a ring that widens and fades within 0.3 seconds, either alone or with five sparks.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { around, fly } from '../../../kit/burst';

const sparks = fly(around(5, 44, (to) => ({ picture: 'tap_spark_png', to, seconds: 0.32, size: 0.8 })));
/**
 * Shared by both animations, so a change to its keys alters the tap with sparks as well as the
 * plain one.
 */
const ring = {
  ring: {
    scale: [
      [0, 0.25],
      [0.3, 0.9, 'out'],
    ] as const,
    alpha: [
      [0, 0.8],
      [0.3, 0],
    ] as const,
  },
};

/** Where a finger touched nothing: small and quickly gone. */
export default skeleton<string, string, string>({
  width: 110,
  height: 110,
  bones: { ring: {}, ...sparks.bones },
  slots: { ring: { bone: 'ring', picture: 'tap_ring_png', colour: 'ffffff00' }, ...sparks.slots },
  animations: { ring, sparks: { ...ring, ...sparks.motions } },
});
