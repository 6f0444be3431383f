/*
 * Sends six sparks upward one after another, drifting slightly apart: x -80 ends at -92. They
 * start 0.5 seconds apart and last 1.8, so at most four are in flight together.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';

/** Slow sparks that rise behind something that floats. */
const sparks = fly(
  [-80, 50, -25, 85, 10, -60].map((x, index) => ({
    picture: 'spark_png',
    from: [x, -70] as const,
    to: [x * 1.15, 75] as const,
    start: index * 0.5,
    seconds: 1.8,
    size: 0.55 + (index % 3) * 0.15,
    easing: 'linear' as const,
    colour: 'fff3b0',
  })),
);

export default skeleton<string, string, string>({
  width: 240,
  height: 240,
  bones: sparks.bones,
  slots: sparks.slots,
  animations: { animation: sparks.motions },
});
