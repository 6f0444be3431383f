import { skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';

const COUNT = 9;

/** Sparks that leave a bar of that length, one after the other from left to right. */
const sparks = (length: number, height: number) =>
  fly(
    Array.from({ length: COUNT }, (_, index) => {
      const x = length * (index / (COUNT - 1) - 0.5);
      const y = index % 2 ? -height : height;
      return {
        picture: 'score_spark_png',
        from: [x, 0],
        to: [x + 12, y],
        start: 0.04 * index,
        seconds: 0.45,
        turn: 90,
      };
    }),
  );

const { bones, slots } = sparks(700, 0);

/** The animations that end in 2 are for the shorter bar of an upright screen. */
export default skeleton({
  width: 700,
  height: 100,
  bones,
  slots,
  skins: { yellow: { bit0: 'score_spark_png' } },
  animations: {
    open: sparks(700, 70).motions,
    idle: sparks(700, 30).motions,
    close: sparks(700, 10).motions,
    open2: sparks(450, 70).motions,
    idle2: sparks(450, 30).motions,
    close2: sparks(450, 10).motions,
  },
});
