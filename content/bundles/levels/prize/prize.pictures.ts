/*
 * Draws the gift and a green mark, whose tick comes last to lie on both circles.
 */
import { at, picture } from '../../../kit/draw';
import { giftBox } from '../../../kit/giftBox';
import { SIGNS } from '../../../kit/signs';

export default {
  prize_gift_png: picture(110, 110, giftBox(92)),
  mark_png: picture(
    64,
    64,
    `<circle r="29" fill="#1E7A33"/><circle r="25" fill="#35A536"/>${at({}, SIGNS.tick)}`,
  ),
};
