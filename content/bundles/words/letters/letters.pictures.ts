import { glow, picture, plate, soft } from '../../../kit/draw';
import { TILE, tile } from '../../../kit/letters';

const selected = [
  `<circle r="56" fill="${glow('#C98AEC/.9@.6', '#C98AEC/0')}"/>`,
  '<circle r="40" fill="#9138BC" stroke="#F3E3FC" stroke-width="4"/>',
].join('');

export default {
  letter_bg_png: picture(TILE, TILE, tile()),
  letter_bg_highlighted_png: picture(TILE, TILE, tile({ face: ['#FFEE9A', '#FFC93A'], lip: '#D07C10' })),
  /** Under a letter of the wheel while the player's stroke goes through it. */
  letter_bg_glow_png: picture(112, 112, selected),
  /** Behind a highlighted tile. */
  highlighted_png: picture(150, 150, plate(0, 0, 108, 108, 26, `fill="#FFF3B0" filter="${soft(9)}"`)),
};
