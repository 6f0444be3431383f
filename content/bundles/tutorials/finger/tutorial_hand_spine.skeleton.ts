import { type Key, type Motion, type Pair, skeleton } from '../../../../tools/packer/skeleton';

/** One tap: the hand comes down onto the spot, which answers with a ring. */
function taps(starts: readonly number[], seconds: number): Record<'hand' | 'touch', Motion> {
  const up = 1.08;
  const scale: Key<number>[] = [[0, up]];
  const size: Key<number>[] = [[0, 0.3]];
  const alpha: Key<number>[] = [[0, 0]];
  for (const start of starts) {
    scale.push([start, up], [start + 0.12, 0.94, 'in'], [start + 0.3, up, 'out']);
    size.push([start + 0.11, 0.3, 'jump'], [start + 0.45, 1, 'out']);
    alpha.push([start + 0.11, 0], [start + 0.12, 0.95], [start + 0.45, 0]);
  }
  scale.push([seconds, up]);
  return { hand: { scale }, touch: { scale: size, alpha } };
}

/** In a drag the spot is a letter, which has to stay readable: the fingertip only touches the ring around it. */
const BESIDE: Motion['move'] = [[0, [8, -42]]];

const pressed: Record<'hand' | 'touch', Motion> = {
  hand: { move: BESIDE, scale: [[0, 0.94]] },
  touch: { scale: [[0, 0.7]], alpha: [[0, 0.9]] },
};

const FINGERTIP: Pair = [-15, 93];

/** Its box is the hand's, and its anchor the spot that it shows. */
export default skeleton({
  width: 150,
  height: 200,
  bones: { anchor: { at: FINGERTIP }, touch: { at: FINGERTIP }, hand: { at: FINGERTIP } },
  slots: {
    touch: { bone: 'touch', picture: 'touch_png', colour: 'ffffff00' },
    hand: { bone: 'hand', picture: 'hand_png', at: [15, -93], angle: 0 },
  },
  animations: {
    tap: taps([0.25], 0.9),
    double_tap: taps([0.2, 0.55], 1.2),
    swipePress: {
      hand: {
        move: BESIDE,
        scale: [
          [0, 1.08],
          [0.2, 0.94, 'in'],
        ],
      },
      touch: {
        scale: [
          [0, 0.2],
          [0.2, 0.7, 'out'],
        ],
        alpha: [
          [0, 0],
          [0.2, 0.9],
        ],
      },
    },
    swipeIdle: pressed,
    swipeRelease: {
      hand: {
        move: BESIDE,
        scale: [
          [0, 0.94],
          [0.2, 1.08, 'out'],
        ],
      },
      touch: {
        scale: [
          [0, 0.7],
          [0.25, 1.1, 'out'],
        ],
        alpha: [
          [0, 0.9],
          [0.25, 0],
        ],
      },
    },
  },
});
