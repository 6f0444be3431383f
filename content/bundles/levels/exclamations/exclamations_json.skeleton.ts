/*
 * Plays a short burst behind a word: a glow flares up while eighteen bits fly outwards, stars and
 * sparks by turns. The bits start in four groups, the last at 0.25, and so end by 1.15, before the
 * glow has faded at 1.3.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { around, fly } from '../../../kit/burst';

/** Stars and sparks leave the word, which is much wider than high. */
const bits = fly(
  around(18, 360, ([x, y], index) => ({
    picture: index % 2 ? 'exclamation_spark_png' : 'exclamation_star_png',
    from: [0.4 * x, 0],
    to: [x, 0.62 * y],
    start: 0.1 + 0.05 * (index % 4),
    seconds: 0.9,
    size: 0.8 + 0.2 * (index % 3),
    turn: index % 2 ? 120 : -120,
  })),
);

export default skeleton({
  width: 650,
  height: 200,
  bones: { glow: { scale: [8, 3.4] }, ...bits.bones },
  slots: { glow: { bone: 'glow', picture: 'exclamation_shine_png', colour: 'fff3ae00' }, ...bits.slots },
  animations: {
    animation: {
      glow: {
        alpha: [
          [0, 0],
          [0.2, 0.8, 'out'],
          [1.3, 0],
        ],
      },
      ...bits.motions,
    },
  },
});
