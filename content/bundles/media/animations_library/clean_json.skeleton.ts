/*
 * Spreads six puffs to both sides, each starting at 40% of its final x. The one for -60 goes from
 * [-24, -20] to [-60, 22] in 0.51 seconds.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';

/** Dust that something leaves behind when it goes. */
const dust = fly(
  [-95, -60, -22, 22, 60, 95].map((x, index) => ({
    picture: 'puff_png',
    from: [x * 0.4, -20] as const,
    to: [x, 4 + (index % 2) * 18] as const,
    seconds: 0.45 + (index % 3) * 0.06,
    size: 0.8,
    colour: 'f6e6c8',
  })),
);

export default skeleton<string, string, string>({
  width: 260,
  height: 100,
  bones: dust.bones,
  slots: dust.slots,
  animations: { animation: dust.motions },
});
