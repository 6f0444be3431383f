/*
 * Describes the curtain as one half picture used twice, the right one mirrored by a negative
 * scale. Closing brings both halves from 1100 units outside to their resting places in 0.4
 * seconds, and opening runs the same way back.
 */
import { type Key, type Pair, skeleton } from '../../../../tools/packer/skeleton';

/** Two halves of leaves that meet in the middle. Their square box covers screens of any shape. */
const AWAY = 1100;

/**
 * Side -1 turns 1100 into -1100 for the left half.
 */
const slide = (keys: readonly [number, number][], side: 1 | -1, easing: 'out' | 'in') =>
  keys.map(([second, x], index): Key<Pair> => [second, [side * x, 0], index ? easing : 'smooth']);

const both = (keys: readonly [number, number][], easing: 'out' | 'in') => ({
  left: { move: slide(keys, -1, easing) },
  right: { move: slide(keys, 1, easing) },
});

export default skeleton({
  width: 1400,
  height: 1400,
  bones: { left: { at: [-160, 0] }, right: { at: [160, 0], scale: [-1, 1] } },
  slots: {
    left: { bone: 'left', picture: 'half_png', scale: 2.5 },
    right: { bone: 'right', picture: 'half_png', scale: 2.5 },
  },
  animations: {
    close: both(
      [
        [0, AWAY],
        [0.4, 0],
      ],
      'out',
    ),
    open: both(
      [
        [0, 0],
        [0.4, AWAY],
      ],
      'in',
    ),
  },
});
