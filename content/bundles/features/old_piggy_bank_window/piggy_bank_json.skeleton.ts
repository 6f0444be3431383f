/*
 * Animates the clay pig in two ways: piggy_bank is a slow breath of 2.4 seconds, and piggy_full a
 * jump whose landing throws out four coins. The landing time drives the pig's keys and the coins'
 * start alike, so moving it keeps them together.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';

/** The window sounds the landing by the same times. */
const [TAKE_OFF, LANDING, END] = [0.65, 1.15, 2.53];

/**
 * Coins thrown farther sideways end lower: x -210 gives 130 - 70 = 60, x 130 gives about 87. They
 * leave 0.04 apart, so the last starts at 1.27 and ends at 1.97, well before END.
 */
const spilt = fly(
  [-210, -140, 130, 200].map((x, index) => ({
    picture: 'coin_png',
    from: [-40, 50],
    to: [x, 130 - Math.abs(x) / 3],
    start: LANDING + 0.04 * index,
    seconds: 0.7,
    turn: -x,
  })),
);

/**
 * The type arguments are plain strings because fly supplies some of the names.
 */
export default skeleton<string, string, string>({
  width: 600,
  height: 420,
  bones: { pig: { at: [0, -184] }, ...spilt.bones },
  slots: { ...spilt.slots, pig: { bone: 'pig', picture: 'pig_png', at: [0, 137] } },
  animations: {
    piggy_bank: {
      pig: {
        scale: [
          [0, 1],
          [1.2, [0.99, 1.03]],
          [2.4, 1],
        ],
      },
    },
    piggy_full: {
      pig: {
        show: [[0, 'pig_full_png']],
        move: [
          [0, [0, 0]],
          [TAKE_OFF, [0, 0]],
          [0.9, [0, 26], 'out'],
          [LANDING, [0, 0], 'in'],
        ],
        scale: [
          [0, 1],
          [0.4, 1],
          [TAKE_OFF, [1.07, 0.9]],
          [0.85, [0.97, 1.02], 'out'],
          [LANDING, 1],
          [1.25, [1.08, 0.9], 'out'],
          [1.6, 1, 'overshoot'],
          [END, 1],
        ],
      },
      ...spilt.motions,
    },
  },
});
