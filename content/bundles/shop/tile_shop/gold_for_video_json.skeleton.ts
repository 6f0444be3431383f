/*
 * Builds a small looping scene of a screen, a coin and a flying spark, whose bones, slots and
 * motions are merged in from the glint.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';

/**
 * Starts at 0.5, while the coin is still settling from its hop, which ends at 0.6 of a timeline
 * that lasts until 3.
 */
const glint = fly([{ picture: 'spark_png', from: [76, 0], to: [78, 8], start: 0.5, seconds: 0.6, turn: 60 }]);

/** A coin hops beside the screen now and then. */
export default skeleton<string, string, string>({
  width: 190,
  height: 130,
  bones: { screen: { at: [-8, -4] }, coin: { at: [56, -30] }, ...glint.bones },
  slots: {
    screen: { bone: 'screen', picture: 'video_screen_png' },
    coin: { bone: 'coin', picture: 'video_coin_png' },
    ...glint.slots,
  },
  animations: {
    animation: {
      coin: {
        scale: [
          [0, 1],
          [0.2, 1.25, 'out'],
          [0.6, 1, 'overshoot'],
          [3, 1],
        ],
      },
      ...glint.motions,
    },
  },
});
