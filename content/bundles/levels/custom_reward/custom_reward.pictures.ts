/*
 * Draws the piggy bank, its coin and a tooltip in two parts. Bubble and arrow share their ivory
 * colours, and the arrow's last shape, which has no outline, covers the line along its top edge.
 */
import { coin } from '../../../kit/coin';
import { IVORY } from '../../../kit/colours';
import { at, picture, plate } from '../../../kit/draw';
import { clayPig, pigPicture } from '../../../kit/pig';

export default {
  piggybank_png: pigPicture(clayPig(), 112),
  piggybank_coin_png: picture(36, 38, at({ scale: 0.36 }, coin())),
  tooltip_bubble: picture(
    60,
    60,
    plate(0, 0, 58, 58, 18, `fill="${IVORY.lip}"`) + plate(0, -1, 50, 48, 14, `fill="${IVORY.face[0]}"`),
  ),
  tooltip_arrow: picture(
    28,
    24,
    `<path d="M-10 -9H8L10 9Z" fill="${IVORY.face[0]}" stroke="${IVORY.lip}" stroke-width="4" stroke-linejoin="round"/><path d="M-13 -12H12V-7H-13Z" fill="${IVORY.face[0]}"/>`,
  ),
};
