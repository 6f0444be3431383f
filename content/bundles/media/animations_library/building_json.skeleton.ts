import { skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';

/** Something is being made: dust to both sides and a spark now and then, without end. */
const work = fly([
  ...[-1, 1, -1, 1].map((side, index) => ({
    picture: 'puff_png',
    from: [side * 30, -70] as const,
    to: [side * 105, -40 + index * 8] as const,
    start: index * 0.35,
    seconds: 0.6,
    size: 0.9,
    colour: 'f6e6c8',
  })),
  { picture: 'spark_png', from: [-30, 10], to: [-55, 60], start: 0.2, seconds: 0.5, size: 0.9 },
  { picture: 'spark_png', from: [35, 20], to: [60, 75], start: 0.9, seconds: 0.5, size: 0.9 },
]);

export default skeleton<string, string, string>({
  width: 260,
  height: 260,
  bones: work.bones,
  slots: work.slots,
  animations: { animation: work.motions },
});
