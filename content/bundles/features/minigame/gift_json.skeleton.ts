import { skeleton } from '../../../../tools/packer/skeleton';

/** When the lid flies off, and the prize begins to rise. */
const OPENS = 0.4;
/** The lid leans against the basket from then on. */
const LANDS = 0.8;
const ASIDE = { move: [118, -22], turn: -78 } as const;

const skin = (number: number) => ({
  strap: `minigame_strap${number}_png`,
  bow: `minigame_bow${number}_png`,
});

/** The box that the player has picked, as the reward window shows it. */
export default skeleton({
  width: 290,
  height: 290,
  bones: { box: { at: [0, -140], scale: 1.2 }, lid: { parent: 'box', at: [0, 115] } },
  slots: {
    box: { bone: 'box', picture: 'minigame_box_png', at: [0, 58] },
    strap: { bone: 'box', picture: 'minigame_strap1_png', at: [0, 60] },
    lid: { bone: 'lid', picture: 'minigame_lid_png', at: [0, 1] },
    bow: { bone: 'lid', picture: 'minigame_bow1_png', at: [0, 26] },
  },
  skins: { 1: skin(1), 2: skin(2), 3: skin(3) },
  animations: {
    open: {
      box: {
        scale: [
          [0, 1],
          [0.26, [1.1, 0.87]],
          [OPENS, [0.95, 1.08], 'out'],
          [0.58, [1.04, 0.96]],
          [LANDS, 1],
        ],
      },
      lid: {
        move: [
          [OPENS - 0.1, [0, 0]],
          [0.58, [70, 110], 'out'],
          [LANDS, [...ASIDE.move], 'in'],
        ],
        turn: [
          [OPENS - 0.1, 0],
          [LANDS, ASIDE.turn],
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
  },
});
