/*
 * Animates the butterfly on the board: it arrives, rests, is picked up, flies and leaves. The
 * animations are cut to follow one another, so their end poses must agree. Show ends in the
 * resting pose from which idle, up and hide begin, and up ends at [0, 16] and the lifted scale,
 * which is where fly starts before it comes back to rest.
 */
import { type Pair, skeleton } from '../../../../tools/packer/skeleton';
import { beatWings, rigButterfly, spread } from '../../../kit/butterfly';

/**
 * The end of up and the start of fly share this scale; two different values would make it jump
 * between them.
 */
const LIFTED = 1.35;

/** Its view enlarges it to a little less than a cell, and holds it off the middle. */
export default skeleton({
  width: 50,
  height: 50,
  ...rigButterfly('butterfly', 110, { at: [2.5, 5], scale: 0.44, angle: 10 }),
  animations: {
    idle: beatWings('butterfly', [{ from: 0, count: 2, seconds: 0.9, fold: 0.55 }], 4.5),
    show: {
      butterfly: {
        move: spread<Pair>(1.2, [-40, 60], [14, 26], [0, 0]),
        scale: spread(1.2, 0, 1.6, LIFTED, 1),
        turn: spread(1.2, -50, 14, 0),
      },
      ...beatWings('butterfly', [{ count: 5, seconds: 0.24 }]),
    },
    up: {
      butterfly: { move: spread<Pair>(0.4, [0, 0], [0, 16]), scale: spread(0.4, 1, LIFTED) },
      ...beatWings('butterfly', [{ count: 2, seconds: 0.2 }]),
    },
    fly: {
      butterfly: {
        move: spread<Pair>(1.5, [0, 16], [-7, 26], [7, 12], [-4, 18], [0, 0]),
        scale: spread(1.5, LIFTED, 1.5, LIFTED, 1),
        turn: spread(1.5, 0, 16, -26, 8, 0),
      },
      ...beatWings('butterfly', [{ count: 6, seconds: 0.25 }]),
    },
    hide: {
      butterfly: {
        move: spread<Pair>(0.8, [0, 0], [-10, 34], [24, 80]),
        scale: spread(0.8, 1, LIFTED, 0),
        turn: spread(0.8, 0, 12, -40),
      },
      ...beatWings('butterfly', [{ count: 4, seconds: 0.2 }]),
    },
  },
});
