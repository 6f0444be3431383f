import { at, picture } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { SIGNS } from '../../../kit/signs';

export default {
  prize_gift_png: picture(110, 110, thing('gift', 104)),
  mark_png: picture(
    64,
    64,
    `<circle r="29" fill="#1E7A33"/><circle r="25" fill="#35A536"/>${at({}, SIGNS.tick)}`,
  ),
};
