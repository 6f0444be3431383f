/*
 * Draws both states of the clay pig at one size, so that the animation can swap them in place,
 * along with the coin and the target mark.
 */
import { coin } from '../../../kit/coin';
import { CANDY } from '../../../kit/colours';
import { at, fade, picture } from '../../../kit/draw';
import { clayPig, pigPicture } from '../../../kit/pig';

const { face, lip } = CANDY.purple;

export default {
  pig_png: pigPicture(clayPig(), 364),
  pig_full_png: pigPicture(clayPig(true), 364),
  coin_png: picture(52, 54, at({ scale: 0.52 }, coin())),
  target_mark: picture(
    34,
    28,
    `<path d="M-12 -9H12L0 9Z" fill="${fade(...face)}" stroke="${lip}" stroke-width="5" stroke-linejoin="round" paint-order="stroke"/>`,
  ),
};
