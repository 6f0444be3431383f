import type { Slot } from '../../../../tools/packer/skeleton';

const skin = (number: number) => ({
  strap: `minigame_strap${number}_png`,
  bow: `minigame_bow${number}_png`,
});

/** What the boxes look like, on the bones "box" and "lid". There is a skin for each of the three. */
export const box = {
  slots: {
    box: { bone: 'box', picture: 'minigame_box_png', at: [0, 58] },
    strap: { bone: 'box', picture: 'minigame_strap1_png', at: [0, 60] },
    lid: { bone: 'lid', picture: 'minigame_lid_png', at: [0, 1] },
    bow: { bone: 'lid', picture: 'minigame_bow1_png', at: [0, 26] },
  },
  skins: { 1: skin(1), 2: skin(2), 3: skin(3) },
} satisfies { slots: Record<string, Slot<'box' | 'lid'>>; skins: object };
