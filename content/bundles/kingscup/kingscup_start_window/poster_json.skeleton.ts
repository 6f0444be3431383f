/*
 * Lets three butterflies hover over the meadow and its cup. Ground and cup hang from a bone that
 * no animation moves, so only the butterflies stir, and they share one length so that they start
 * over together.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { hover, rigButterfly } from '../../../kit/butterfly';

const SECONDS = 7.2;

/**
 * The 130 has to match the size of the parts drawn for this window; the scale then makes each
 * butterfly larger or smaller.
 */
const large = rigButterfly('large', 130, { at: [-172, 48], angle: -16, scale: 0.95 });
const middle = rigButterfly('middle', 130, { at: [178, 26], angle: 20, scale: 0.72 });
const small = rigButterfly('small', 130, { at: [-140, -62], angle: -24, scale: 0.42 });

export default skeleton<string, string, string>({
  width: 548,
  height: 308,
  bones: { ground: {}, ...large.bones, ...middle.bones, ...small.bones },
  slots: {
    meadow: { bone: 'ground', picture: 'meadow_png' },
    cup: { bone: 'ground', picture: 'cup_png', at: [0, 2] },
    ...large.slots,
    ...middle.slots,
    ...small.slots,
  },
  animations: {
    idle: {
      ...hover('large', SECONDS, 14),
      ...hover('middle', SECONDS, -18),
      ...hover('small', SECONDS, -10),
    },
  },
});
