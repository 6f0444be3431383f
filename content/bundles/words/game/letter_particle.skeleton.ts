import { skeleton } from '../../../../tools/packer/skeleton';
import { around, fly } from '../../../kit/burst';

/** Sparks that a letter sheds when it sets off for its cell. */
const sparks = fly(
  around(7, 78, (to, index) => ({
    picture: 'coin_glint_png',
    to,
    start: index * 0.02,
    seconds: 0.45,
    size: 0.6 + (index % 3) * 0.15,
    colour: index % 2 ? 'fff3b0' : 'ffffff',
  })),
);

export default skeleton<string, string, string>({
  width: 160,
  height: 160,
  bones: sparks.bones,
  slots: sparks.slots,
  animations: { animation: sparks.motions },
});
