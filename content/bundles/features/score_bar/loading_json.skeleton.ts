/*
 * Builds a loading animation in which each dot hops 0.15 after the one before.
 */
import { type Motion, skeleton } from '../../../../tools/packer/skeleton';

/**
 * Up for 0.2, down for 0.2: a start of 0.35 peaks at 0.55 and lands at 0.75. The last key gives
 * every dot the same length of 0.9, so start must not exceed 0.5.
 */
const hop = (start: number): Motion => ({
  move: [
    [0, [0, 0]],
    [start, [0, 0]],
    [start + 0.2, [0, 18], 'out'],
    [start + 0.4, [0, 0], 'in'],
    [0.9, [0, 0]],
  ],
});

/** Three dots that hop one after the other. */
export default skeleton({
  width: 110,
  height: 60,
  bones: { left: { at: [-36, 0] }, middle: {}, right: { at: [36, 0] } },
  slots: {
    left: { bone: 'left', picture: 'score_dot_png' },
    middle: { bone: 'middle', picture: 'score_dot_png' },
    right: { bone: 'right', picture: 'score_dot_png' },
  },
  animations: { animation: { left: hop(0.05), middle: hop(0.2), right: hop(0.35) } },
});
