/*
 * Moves a bulb and a light behind it, each on its own bone. The bulb's bone sits 32 below the
 * middle and its picture 32 above the bone, so it rocks and stretches from its lower part. The
 * light's colour ends in 00, which hides it until hint raises its alpha.
 */
import { type Key, skeleton } from '../../../../tools/packer/skeleton';

/**
 * Still from 0.64 on; the last key makes the track as long as the light's fade in hint, 1.6.
 */
const rock: Key<number>[] = [
  [0, 0],
  [0.12, 12],
  [0.3, -12],
  [0.48, 8],
  [0.64, 0],
  [1.6, 0],
];

/** The bulb of the hint button barely stirs, until it wants to help. */
export default skeleton({
  width: 76,
  height: 84,
  bones: { light: { at: [0, 8] }, bulb: { at: [0, -32] } },
  slots: {
    light: { bone: 'light', picture: 'light_png', colour: 'ffe68000', scale: 0.8 },
    bulb: { bone: 'bulb', picture: 'hint_icon_png', at: [0, 32] },
  },
  animations: {
    idle: {
      bulb: {
        scale: [
          [0, 1],
          [1.5, [0.985, 1.02]],
          [3, 1],
        ],
      },
    },
    hint: {
      bulb: { turn: rock },
      light: {
        alpha: [
          [0, 0],
          [0.3, 0.9],
          [0.8, 0.9],
          [1.6, 0],
        ],
      },
    },
    animation: {
      bulb: { turn: rock },
    },
  },
});
