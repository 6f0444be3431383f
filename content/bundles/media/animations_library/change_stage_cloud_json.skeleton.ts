/*
 * Covers a change with nine puffs that spread round a larger one in the middle.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { around, fly } from '../../../kit/burst';

/**
 * The nine start at 40% of their targets, bunched near the middle, and the last of them ends at
 * 0.93 seconds.
 */
const cloud = fly([
  ...around(9, 95, (to, index) => ({
    picture: 'puff_png',
    from: [to[0] * 0.4, to[1] * 0.4],
    to,
    start: (index % 3) * 0.04,
    seconds: 0.85,
    size: 1.9,
  })),
  { picture: 'puff_png', to: [0, 10], seconds: 0.8, size: 2.4 },
]);

/** Hides the moment in which one thing becomes another. */
export default skeleton<string, string, string>({
  width: 300,
  height: 300,
  bones: cloud.bones,
  slots: cloud.slots,
  animations: { animation: cloud.motions },
});
