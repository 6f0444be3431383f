/*
 * Plays a short flash while fourteen sparks fly off a horizontal row, by turns to either side of
 * it.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';

const sparks = fly(
  Array.from({ length: 14 }, (_, index) => {
    // Steps of 20 centre the row on zero, from -130 to 130. Index 4 gives x -50 and, being even,
    // `up` -1, so its spark goes from [-40, -30] to [-62.5, -92].
    const x = -130 + index * 20;
    const up = index % 2 ? 1 : -1;
    return {
      picture: 'flash_spark_png',
      from: [x * 0.8, up * 30] as const,
      to: [x * 1.25, up * (78 + (index % 3) * 14)] as const,
      start: 0.1,
      seconds: 0.5,
      size: 0.7 + (index % 3) * 0.15,
    };
  }),
);

/** Covers the play button for a moment, while its number changes to the next level's. */
export default skeleton<string, string, string>({
  width: 320,
  height: 150,
  bones: { flash: { scale: [2.6, 1.2] }, ...sparks.bones },
  slots: { flash: { bone: 'flash', picture: 'play_flash_png', colour: 'ffffff00' }, ...sparks.slots },
  animations: {
    animation: {
      flash: {
        scale: [
          [0, 0.5],
          [0.3, 1, 'out'],
        ],
        alpha: [
          [0, 0],
          [0.15, 1],
          [0.5, 0],
        ],
      },
      ...sparks.motions,
    },
  },
});
