/*
 * Joins a flash of light with six sparks from the shared burst kit. Bones, slots and motions of
 * the sparks are each spread in beside those of the light, and all three are needed, since they
 * refer to one another by name.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { around, fly } from '../../../kit/burst';

/**
 * They start at 0.08, when the light is brightest, and end at 0.48, just after it has gone.
 */
const sparks = fly(
  around(6, 70, (to) => ({
    picture: 'coin_glint_png',
    to,
    start: 0.08,
    seconds: 0.4,
    size: 0.8,
    colour: 'fff3b0',
  })),
);

/** Flares up round a letter that a hint has brought. */
export default skeleton<string, string, string>({
  width: 160,
  height: 160,
  bones: { light: {}, ...sparks.bones },
  slots: { light: { bone: 'light', picture: 'light_png', colour: 'ffe68000' }, ...sparks.slots },
  animations: {
    idle: {
      light: {
        scale: [
          [0, 0.5],
          [0.35, 1.15, 'out'],
        ],
        alpha: [
          [0, 0],
          [0.08, 0.95],
          [0.45, 0],
        ],
      },
      ...sparks.motions,
    },
  },
});
