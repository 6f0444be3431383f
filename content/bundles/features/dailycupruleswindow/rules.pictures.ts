/*
 * Draws the three stage pictures of the rules, with the rays and the spark. The keys `stage_1` to
 * `stage_3` are the names the guide skeletons pass on.
 */
import { CONCH_CUP } from '../../../kit/dailyCup';
import { at, picture } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { rays, spark } from '../../../kit/sparkles';
import { goldStar } from '../../../kit/star';

/**
 * The large middle star comes last, so it lies over the two beside it.
 */
const stars = [
  at({ x: -72, y: 34, turn: -16, scale: 1.06 }, goldStar()),
  at({ x: 72, y: 34, turn: 16, scale: 1.06 }, goldStar()),
  at({ y: -16, scale: 1.64 }, goldStar()),
];

export default {
  stage_1: picture(290, 290, thing('book', 280)),
  stage_2: picture(350, 290, at({ scale: 1.3 }, ...stars)),
  stage_3: picture(330, 330, at({ scale: 3 }, CONCH_CUP)),
  rays_png: rays(256, '#FFE9A8'),
  spark_png: spark(48),
};
