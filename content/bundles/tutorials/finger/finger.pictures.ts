/*
 * Draws the hand, ring and arrow. The hand's view is centred on 15, 93, which the hand skeleton's
 * offset of [15, -93] has to match.
 */
import { picture } from '../../../kit/draw';
import { arrow, hand } from '../../../kit/hand';
import { ring } from '../../../kit/sparkles';

export default {
  hand_png: picture(150, 202, hand(), { x: -60, y: -8, width: 150, height: 202 }),
  touch_png: ring(110),
  arrow_png: picture(110, 146, arrow(), { x: -55, y: -138, width: 110, height: 146 }),
};
