/*
 * Throws sparks and stars outward over a shine that is brightest at once and gone after 0.55
 * seconds.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { around, fly } from '../../../kit/burst';

/**
 * Every fourth index is a star, always at full size because it is even. Starts are staggered by
 * 0.06, so the last pieces end at 0.72 seconds.
 */
const sparks = fly(
  around(16, 150, (to, index) => ({
    picture: index % 4 ? 'spark_png' : 'star_png',
    to,
    start: (index % 3) * 0.06,
    seconds: 0.6,
    size: index % 2 ? 0.7 : 1,
    turn: 90,
  })),
);

/** Where coins burst out. */
export default skeleton<string, string, string>({
  width: 340,
  height: 340,
  bones: { shine: { scale: 2 }, ...sparks.bones },
  slots: { shine: { bone: 'shine', picture: 'shine_png', colour: 'ffe68000' }, ...sparks.slots },
  animations: {
    animation: {
      shine: {
        scale: [
          [0, 0.3],
          [0.5, 1, 'out'],
        ],
        alpha: [
          [0, 0.9],
          [0.55, 0],
        ],
      },
      ...sparks.motions,
    },
  },
});
