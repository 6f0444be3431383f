import type { Motion } from '../../tools/packer/skeleton';

/** When the lid flies off, and the prize begins to rise. */
export const LID_OPENS = 0.4;
/** The lid leans against the box from then on. */
export const LID_LANDS = 0.8;
const ASIDE = { move: [118, -22], turn: -78 } as const;

/** A gift that opens for the reward window, on the bones "box" and "lid". */
export const unwrap = {
  open: {
    box: {
      scale: [
        [0, 1],
        [0.26, [1.1, 0.87]],
        [LID_OPENS, [0.95, 1.08], 'out'],
        [0.58, [1.04, 0.96]],
        [LID_LANDS, 1],
      ],
    },
    lid: {
      move: [
        [LID_OPENS - 0.1, [0, 0]],
        [0.58, [70, 110], 'out'],
        [LID_LANDS, [...ASIDE.move], 'in'],
      ],
      turn: [
        [LID_OPENS - 0.1, 0],
        [LID_LANDS, ASIDE.turn],
      ],
    },
  },
  idle: {
    box: {
      scale: [
        [0, 1],
        [1.2, [1.01, 0.99]],
        [2.4, 1],
      ],
    },
    lid: { move: [[0, [...ASIDE.move]]], turn: [[0, ASIDE.turn]] },
  },
  close: {
    lid: { move: [[0, [...ASIDE.move]]], turn: [[0, ASIDE.turn]] },
    box: {
      scale: [
        [0, 1],
        [0.12, [1.05, 0.93], 'out'],
        [0.3, 1],
      ],
    },
  },
} satisfies Record<string, Record<'box' | 'lid', Motion>>;
