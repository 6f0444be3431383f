/*
 * Builds the caught mark from a light, a butterfly and a ring of sparks. The bone whole carries
 * the light and the butterfly, so one motion lifts and swells both while the wings beat on their
 * own.
 */
import { type Pair, skeleton } from '../../../../tools/packer/skeleton';
import { around, fly } from '../../../kit/burst';
import { beatWings, rigButterfly, spread } from '../../../kit/butterfly';

/**
 * Hung from whole, which the bones below therefore declare first.
 */
const mark = rigButterfly('mark', 110, { parent: 'whole', scale: 0.62 });
/**
 * They start at 0.1 and take 0.55, so they are gone by 0.65, before whole settles at 0.85.
 */
const sparks = fly(around(7, 70, (to) => ({ picture: 'spark_png', to, start: 0.1, seconds: 0.55 })));

/** The mark of a caught butterfly: it rises out of its cell in a golden light. */
export default skeleton<string, string, string>({
  width: 80,
  height: 80,
  bones: { whole: {}, ...mark.bones, ...sparks.bones },
  slots: { light: { bone: 'whole', picture: 'light_png', colour: 'ffd95a' }, ...mark.slots, ...sparks.slots },
  animations: {
    animation: {
      whole: {
        move: spread<Pair>(0.4, [0, -80], [0, 0]),
        scale: [
          [0, 0.2],
          [0.4, 1.15, 'overshoot'],
          [0.85, 1],
        ],
      },
      ...beatWings('mark', [{ count: 3, seconds: 0.26 }]),
      ...sparks.motions,
    },
  },
});
