import { skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';

/** Up and to the right; the game mirrors it for the other side. */
const stars = fly(
  Array.from({ length: 9 }, (_, index) => ({
    picture: index % 3 ? 'star_png' : 'spark_png',
    to: [30 + index * 15, 150 - ((index * 37) % 90)] as const,
    start: index * 0.03,
    seconds: 0.6 + (index % 3) * 0.1,
    size: 0.6 + ((index * 5) % 4) * 0.14,
    turn: 140,
  })),
);

export default skeleton<string, string, string>({
  width: 360,
  height: 340,
  bones: stars.bones,
  slots: stars.slots,
  animations: { animation: stars.motions },
});
