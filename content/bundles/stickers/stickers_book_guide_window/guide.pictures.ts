/*
 * Draws three guide stages of one size: a card with a pack, an album page and a gift box.
 */
import { at, picture } from '../../../kit/draw';
import { giftBox } from '../../../kit/giftBox';
import { card, hollow, pack } from '../../../kit/stickers';

const page = Array.from({ length: 9 }, (_, place) => {
  // Places 0 to 2 are gold, 3 to 7 pearl, and the last stays hollow.
  const sticker = place === 8 ? hollow() : card(0, place, place < 3 ? 'gold' : 'pearl');
  // The grid is centred: place 5 is column 2, row 1, and lands at x 124, y 0.
  return at({ x: ((place % 3) - 1) * 124, y: (Math.floor(place / 3) - 1) * 148, scale: 0.63 }, sticker);
});

export default {
  first_stage_png: picture(
    380,
    460,
    at({ x: 70, y: -90, turn: 14 }, card(0, 2)) + at({ x: -40, y: 50, turn: -8 }, pack()),
  ),
  second_stage_png: picture(380, 460, page.join('')),
  third_stage_png: picture(380, 460, giftBox(280)),
};
