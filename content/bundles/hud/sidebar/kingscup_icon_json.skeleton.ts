import { type Pair, skeleton } from '../../../../tools/packer/skeleton';
import { beatWings, rigButterfly, spread } from '../../../kit/butterfly';

/** Before the player has joined it only stirs; then it takes off now and then. */
export default skeleton({
  width: 100,
  height: 100,
  ...rigButterfly('butterfly', 98, { angle: 8 }),
  animations: {
    inactive: beatWings('butterfly', [{ count: 2, seconds: 1.2, fold: 0.6 }]),
    animation: {
      butterfly: {
        move: spread<Pair>(1.5, [0, 0], [-4, 14], [5, 18], [0, 0]),
        turn: spread(1.5, 0, 10, -18, 0),
      },
      ...beatWings('butterfly', [
        { count: 6, seconds: 0.24 },
        { from: 1.9, count: 2, seconds: 1.1, fold: 0.65 },
      ]),
    },
  },
});
