import type { Motion } from '../../tools/packer/skeleton';

/** Penna hops on the spot: for places where one picture of her is enough. Her bone is at her feet. */
export const HOP: Motion = {
  move: [
    [0, [0, 0]],
    [0.3, [0, 30], 'out'],
    [0.6, [0, 0], 'in'],
    [1.3, [0, 0]],
  ],
  scale: [
    [0, [1.02, 0.97]],
    [0.3, [0.99, 1.02]],
    [0.6, [1.03, 0.96]],
    [0.85, 1, 'overshoot'],
    [1.3, [1.02, 0.97]],
  ],
};
