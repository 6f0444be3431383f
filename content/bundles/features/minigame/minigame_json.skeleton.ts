import { skeleton } from '../../../../tools/packer/skeleton';

const skin = (number: number) => ({
  strap: `minigame_strap${number}_png`,
  bow: `minigame_bow${number}_png`,
});

/** In "animation" something inside wants out. */
export default skeleton({
  width: 200,
  height: 210,
  bones: { box: { at: [0, -95] }, lid: { parent: 'box', at: [0, 115] } },
  slots: {
    box: { bone: 'box', picture: 'minigame_box_png', at: [0, 58] },
    strap: { bone: 'box', picture: 'minigame_strap1_png', at: [0, 60] },
    lid: { bone: 'lid', picture: 'minigame_lid_png', at: [0, 1] },
    bow: { bone: 'lid', picture: 'minigame_bow1_png', at: [0, 26] },
  },
  skins: { 1: skin(1), 2: skin(2), 3: skin(3) },
  animations: {
    idle: {
      box: {
        scale: [
          [0, 1],
          [1, [1.01, 0.99]],
          [2, 1],
        ],
      },
    },
    animation: {
      box: {
        scale: [
          [0, 1],
          [0.15, [1.07, 0.92]],
          [0.32, [0.96, 1.06], 'out'],
          [0.55, 1],
          [2.2, 1],
        ],
      },
      lid: {
        move: [
          [0.15, [0, 0]],
          [0.35, [0, 14], 'out'],
          [0.55, [0, 0], 'in'],
        ],
        turn: [
          [0.15, 0],
          [0.3, 6],
          [0.45, -4],
          [0.6, 0],
        ],
      },
    },
  },
});
