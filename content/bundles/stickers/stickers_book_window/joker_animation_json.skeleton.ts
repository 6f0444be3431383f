/*
 * Rocks the joker card while idle; on open, shakes it, squeezes it to a sliver and hides it amid
 * sparks and turning rays. SWAP ties the tracks together: at 1.4 the card vanishes and the burst
 * starts, and the rays stay full until 1.8.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { around, fly } from '../../../kit/burst';
import { CARD } from '../../../kit/stickers';

/** After the start of "open" the sticker takes the card's place. */
const SWAP = 1.4;

/**
 * The sparks fly until 1.4 + 0.7 = 2.1, so they end just before the rays are gone at 2.2.
 */
const burst = fly(
  around(14, 330, (to) => ({ picture: 'spark_png', to, start: SWAP, seconds: 0.7, size: 1.6, turn: 120 })),
);

/**
 * The rays' colour ends in a zero alpha, which keeps them unseen in idle, where no track touches
 * them.
 */
export default skeleton<string, string, string>({
  ...CARD,
  bones: { rays: {}, card: { scale: 1.5 }, ...burst.bones },
  slots: {
    rays: { bone: 'rays', picture: 'rays_png', scale: 4, colour: 'ffffff00' },
    card: { bone: 'card', picture: 'joker_png' },
    ...burst.slots,
  },
  animations: {
    idle: {
      card: {
        turn: [
          [0, -6],
          [0.3, 6],
          [0.6, -6],
        ],
      },
    },
    open: {
      rays: {
        alpha: [
          [0, 0],
          [0.3, 1],
          [SWAP + 0.4, 1],
          [2.2, 0],
        ],
        turn: [
          [0, 0],
          [2.2, 70, 'linear'],
        ],
      },
      card: {
        turn: [
          [0, 0],
          [0.5, 0],
          [0.62, 5],
          [0.74, -6],
          [0.86, 7],
          [0.98, -7],
          [1.1, 0],
        ],
        scale: [
          [0, 1],
          [0.25, 1.1, 'overshoot'],
          [1.15, 1.1],
          [SWAP, [0.02, 1], 'in'],
        ],
        alpha: [
          [0, 1],
          [SWAP, 0, 'jump'],
        ],
      },
      ...burst.motions,
    },
  },
});
