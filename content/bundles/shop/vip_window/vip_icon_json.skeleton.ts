/*
 * Builds a skeleton of 300 by 300 with one animation of three seconds. The board squashes and
 * springs back within 0.45 s while the sparks fly; the clapper then opens slowly and shuts between
 * 2.85 and 3 s. Clapper and hinge hang on one bone, a child of the board's, so they turn together
 * and follow the board. The sparks' bones, slots and motions are spread into the matching sections
 * and belong together.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';

/**
 * Both sparks have landed by 0.05 + 0.5 = 0.55 s, well before the clapper starts to open at 1 s.
 */
const sparks = fly([
  { picture: 'vip_spark_png', from: [100, 55], to: [150, 95], start: 0.02, seconds: 0.5, turn: 90 },
  { picture: 'vip_spark_png', from: [100, 45], to: [160, 30], start: 0.05, seconds: 0.5, turn: -90 },
]);

/** A clapperboard. The clap is the very end of the animation, and its sound belongs to the next start. */
export default skeleton<string, string, string>({
  width: 300,
  height: 300,
  bones: {
    rays: {},
    board: { at: [0, -115], angle: 4 },
    clapper: { parent: 'board', at: [-96, 168] },
    ...sparks.bones,
  },
  slots: {
    rays: { bone: 'rays', picture: 'vip_rays_png', scale: 1.6 },
    board: { bone: 'board', picture: 'vip_board_png', at: [0, 90] },
    clapper: { bone: 'clapper', picture: 'vip_clapper_png', at: [96, 23] },
    hinge: { bone: 'clapper', picture: 'vip_hinge_png', at: [0, 3] },
    ...sparks.slots,
  },
  animations: {
    animation: {
      rays: {
        scale: [
          [0, 1],
          [0.2, 1.1, 'out'],
          [3, 1],
        ],
      },
      board: {
        scale: [
          [0, 1],
          [0.08, [1.06, 0.92], 'out'],
          [0.45, 1, 'overshoot'],
        ],
      },
      clapper: {
        turn: [
          [0, 0],
          [1, 0],
          [1.9, 22],
          [2.85, 26],
          [3, 0, 'in'],
        ],
      },
      ...sparks.motions,
    },
  },
});
