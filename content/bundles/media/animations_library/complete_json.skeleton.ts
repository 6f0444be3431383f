/*
 * Moves a shine diagonally across the box while seven sparks fly outward.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { around, fly } from '../../../kit/burst';

/**
 * The sparks start at 0.15, when the shine is already well on its way from [-70, 70] to [70, -70],
 * and end at 0.65, a little after it has faded.
 */
const sparks = fly(
  around(7, 105, (to) => ({ picture: 'spark_png', to, start: 0.15, seconds: 0.5, size: 0.85 })),
);

/** Light runs over something that is finished. */
export default skeleton<string, string, string>({
  width: 240,
  height: 240,
  bones: { shine: { at: [-70, 70] }, ...sparks.bones },
  slots: { shine: { bone: 'shine', picture: 'shine_png', colour: 'ffffff00' }, ...sparks.slots },
  animations: {
    animation: {
      shine: {
        move: [
          [0, [0, 0]],
          [0.5, [140, -140]],
        ],
        scale: [
          [0, 0.5],
          [0.25, 1.1],
          [0.5, 0.5],
        ],
        alpha: [
          [0, 0],
          [0.2, 0.8],
          [0.5, 0],
        ],
      },
      ...sparks.motions,
    },
  },
});
