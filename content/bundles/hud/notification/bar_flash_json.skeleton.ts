/*
 * Feeds twelve staggered sparks to fly and packs the result as one animation.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';

/** Sparks jump off the bar, from its start to its end. */
const { bones, slots, motions } = fly(
  Array.from({ length: 12 }, (_, index) => {
    // Index 0 gives -187 and index 11 gives 187, centred in the width of 400.
    const x = 34 * (index - 5.5);
    return {
      picture: 'notification_spark_png',
      from: [x, 0],
      to: [x + 14, (index % 2 ? 1 : -1) * (26 + 9 * (index % 3))],
      start: 0.04 * index,
      seconds: 0.5,
      turn: 90,
      colour: 'ffb81f',
    };
  }),
);

export default skeleton({ width: 400, height: 100, bones, slots, animations: { animation: motions } });
