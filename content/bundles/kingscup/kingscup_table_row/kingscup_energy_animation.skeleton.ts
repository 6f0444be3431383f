import { type Pair, skeleton } from '../../../../tools/packer/skeleton';
import { beatWings, rigButterfly, spread } from '../../../kit/butterfly';

/** A butterfly settles on the player's score. */
export default skeleton({
  width: 70,
  height: 70,
  ...rigButterfly('butterfly', 70),
  animations: {
    animation: {
      butterfly: {
        move: spread<Pair>(0.8, [-90, 90], [16, 40], [0, 0]),
        scale: spread(0.8, 0, 1.7, 1),
        turn: spread(0.8, -50, 16, 0),
      },
      ...beatWings('butterfly', [{ count: 4, seconds: 0.2 }]),
    },
  },
});
