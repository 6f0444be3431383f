/*
 * Draws the sticker frames, all of a card's size, with the badge and the spark. The badge's stroke
 * makes its plate 121 by 49, which just fits the canvas of 122 by 50.
 */
import { CANDY } from '../../../kit/colours';
import { fade, picture, plate } from '../../../kit/draw';
import { spark } from '../../../kit/sparkles';
import { CARD, cardFrame, hollow } from '../../../kit/stickers';

const { width, height } = CARD;

export default {
  silver_frame_png: picture(width, height, cardFrame('pearl')),
  gold_frame_png: picture(width, height, cardFrame('gold')),
  gray_frame_png: picture(width, height, hollow()),
  sticker_badge_png: picture(
    122,
    50,
    plate(0, 0, 117, 45, 17, `fill="${fade(...CANDY.red.face)}" stroke="#FFFFFF" stroke-width="4"`),
  ),
  spark_png: spark(40),
};
