/*
 * Lets four coins fall one after another, 0.13 seconds apart, from differing places to one point.
 * The last starts at 0.69 and lands at 1.03.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';

/** Coins drop into the slot of the pig. */
const coins = fly(
  [-30, 6, -14, -2].map((x, index) => ({
    picture: 'piggybank_coin_png',
    from: [x, 130],
    to: [-12, 30],
    start: 0.3 + 0.13 * index,
    seconds: 0.34,
    easing: 'in' as const,
  })),
);

export default skeleton<string, string, string>({
  width: 100,
  height: 100,
  bones: coins.bones,
  slots: coins.slots,
  animations: { animation: coins.motions },
});
