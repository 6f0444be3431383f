/*
 * Draws the beach and the parts of the boxes. The numbers in the strap and bow names are the skin
 * numbers of the box, so 1 is red, 2 blue and 3 purple in both sets.
 */
import { CANDY, type Candy } from '../../../kit/colours';
import { picture } from '../../../kit/draw';
import { LIGHTS } from '../../../kit/scene';
import { halfStage } from '../../../kit/stage';
import { basket, bow, strap, wovenLid } from '../../../kit/wovenBox';
import { STAGE } from './measures';

/**
 * The explicit frame is not centred: it runs from -59 to 55 in height, so the strap's own
 * coordinates can be used unshifted.
 */
const ribbon = (colour: Candy) => picture(34, 114, strap(colour), { x: -17, y: -59, width: 34, height: 114 });
const knot = (colour: Candy) => picture(130, 96, bow(colour), { x: -65, y: -48, width: 130, height: 96 });

export default {
  beach_png: halfStage({ ...STAGE, light: LIGHTS.morning, sun: 118, shore: 40 }),
  // The three boxes differ by their ribbons only.
  minigame_box_png: picture(190, 140, basket()),
  minigame_lid_png: picture(196, 60, wovenLid(), { x: -98, y: -5, width: 196, height: 60 }),
  minigame_strap1_png: ribbon(CANDY.red),
  minigame_strap2_png: ribbon(CANDY.blue),
  minigame_strap3_png: ribbon(CANDY.purple),
  minigame_bow1_png: knot(CANDY.red),
  minigame_bow2_png: knot(CANDY.blue),
  minigame_bow3_png: knot(CANDY.purple),
};
