/*
 * Builds an arrow with three animations, in each of which it keeps a fixed angle, moves out along
 * it and is back after 1.2 seconds.
 */
import { type Motion, skeleton } from '../../../../tools/packer/skeleton';

const NUDGE = 16;

/** It leans towards the next picture, again and again. */
function point(degrees: number): { arrow: Motion } {
  const radians = (degrees * Math.PI) / 180;
  // The step is rounded to whole units: 0 degrees gives [16, 0] and -50 gives [10, -12].
  const ahead = [Math.round(NUDGE * Math.cos(radians)), Math.round(NUDGE * Math.sin(radians))] as const;
  return {
    arrow: {
      turn: [[0, degrees]],
      move: [
        [0, [0, 0]],
        [0.6, ahead],
        [1.2, [0, 0]],
      ],
    },
  };
}

export default skeleton({
  width: 130,
  height: 130,
  bones: { arrow: {} },
  slots: { arrow: { bone: 'arrow', picture: 'arrow_png' } },
  animations: { horizontal: point(0), vertical: point(-50), diagonal: point(-145) },
});
