/*
 * Draws the pack both whole and as a separate body and top, equally wide, with the shine and the
 * spark.
 */
import { picture } from '../../../kit/draw';
import { shine, spark } from '../../../kit/sparkles';
import { pack, packBody, packTop } from '../../../kit/stickers';

export default {
  pack_body_png: picture(224, 304, packBody()),
  sticker_pack_png: picture(224, 320, pack()),
  pack_top_png: picture(224, 38, packTop()),
  shine_png: shine(200),
  spark_png: spark(52),
};
