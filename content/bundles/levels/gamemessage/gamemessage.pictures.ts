import { SHADOW } from '../../../kit/colours';
import { at, fade, picture, soft } from '../../../kit/draw';
import { frond } from '../../../kit/palms';

/** Woven into the ivory, no darker than paper. */
const leaf = frond([-80, 0], [0, -26], [84, 8], { width: 46, colours: ['#F9E7BE', '#FBEBC8', '#F4DDAC'] });

/** The banner that crosses the screen at the start of a hard level. Its text is brown: it lies on ivory. */
export default {
  gamemessage_bg_png: picture(
    120,
    240,
    [
      `<rect x="-60" y="-92" width="120" height="200" fill="${SHADOW}" opacity=".3" filter="${soft(6)}"/>`,
      `<rect x="-60" y="-100" width="120" height="204" fill="#C08A48"/>`,
      `<rect x="-60" y="-100" width="120" height="194" fill="${fade('#FFFEF8', '#FDEBC4')}"/>`,
      '<rect x="-60" y="-90" width="120" height="5" fill="#E6B673"/>',
      '<rect x="-60" y="79" width="120" height="5" fill="#E6B673"/>',
    ].join(''),
  ),
  gamemessage_pattern_png: picture(
    230,
    160,
    at({ x: -48, y: -34, turn: -12 }, leaf) + at({ x: 52, y: 40, turn: 168 }, leaf),
  ),
};
