/*
 * Builds one skeleton with three animations, one for each stage of the rules. A stage is a bone
 * that carries its pictures and its own butterfly, and each animation begins by scaling the other
 * two stages to nothing. The butterflies' bones and slots are spread in beside the stage's own, so
 * their names must stay distinct.
 */
import { type Key, type Motion, type Pair, skeleton } from '../../../../tools/packer/skeleton';
import { beatWings, hover, rigButterfly } from '../../../kit/butterfly';

const STAGES = ['catching', 'climbing', 'winning'];
/**
 * The paths end at this second back at their first value, so a repeat shows no jump.
 */
const SECONDS = 4.8;

/**
 * Starts over the tile in the left cell; the move of 96, 96 takes it to 0, 96, the middle of the
 * top cell.
 */
const caught = rigButterfly('caught', 130, { parent: 'catching', at: [-96, 0], scale: 0.66 });
/**
 * From 114, -22 the move of -114, 84 ends at 0, 62. That keeps it about 70 above the top of the
 * step in both places.
 */
const climber = rigButterfly('climber', 130, { parent: 'climbing', at: [114, -22], scale: 0.9 });
const winner = rigButterfly('winner', 130, { parent: 'winning', at: [0, 112], angle: 10 });

/** Hides the two other stages. */
const only = (shown: string): Record<string, Motion> =>
  Object.fromEntries(STAGES.map((stage) => [stage, { scale: [[0, stage === shown ? 1 : 0]] }]));

/** Rests at the first value, goes to the second, rests, and comes back. */
const thereAndBack = <T>(here: T, there: T): Key<T>[] => [
  [0, here],
  [0.8, here],
  [1.8, there],
  [3.6, there],
  [SECONDS, here],
];

/**
 * The beats fill the two moves of thereAndBack: 4 of 0.25 seconds run from 0.8 to 1.8, and 5 of
 * 0.24 from 3.6 to 4.8. Change both together.
 */
const flights = (name: string) =>
  beatWings(name, [
    { from: 0.8, count: 4, seconds: 0.25 },
    { from: 3.6, count: 5, seconds: 0.24 },
  ]);

export default skeleton<string, string, string>({
  width: 400,
  height: 340,
  bones: {
    ...Object.fromEntries(STAGES.map((stage) => [stage, {}])),
    tile: { parent: 'catching', at: [-96, 0] },
    rays: { parent: 'winning' },
    ...caught.bones,
    ...climber.bones,
    ...winner.bones,
  },
  slots: {
    board: { bone: 'catching', picture: 'board_png' },
    tile: { bone: 'tile', picture: 'tile_png' },
    steps: { bone: 'climbing', picture: 'steps_png', at: [0, -80] },
    rays: { bone: 'rays', picture: 'rays_png', scale: 1.7 },
    cup: { bone: 'winning', picture: 'cup_png', at: [0, -46] },
    ...caught.slots,
    ...climber.slots,
    ...winner.slots,
  },
  animations: {
    stage1: {
      ...only('catching'),
      tile: {
        scale: [
          [0.7, 0],
          [1, 1, 'overshoot'],
          [3.6, 1],
          [3.9, 0],
        ],
      },
      caught: { move: thereAndBack<Pair>([0, 0], [96, 96]) },
      ...flights('caught'),
    },
    stage2: {
      ...only('climbing'),
      climber: { move: thereAndBack<Pair>([0, 0], [-114, 84]), scale: thereAndBack(1, 1.3) },
      ...flights('climber'),
    },
    stage3: {
      ...only('winning'),
      // Fourteen rays: after this turn they stand as they did.
      rays: {
        turn: [
          [0, 0],
          [SECONDS, (2 * 360) / 14, 'linear'],
        ],
      },
      ...hover('winner', SECONDS, 14),
    },
  },
});
