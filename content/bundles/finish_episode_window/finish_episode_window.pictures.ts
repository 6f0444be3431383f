/*
 * Draws three pictures: a happy hero composed with a trophy on one 300 by 300 canvas, pale yellow
 * rays, and a spark.
 */
import { at, picture } from '../../kit/draw';
import { thing } from '../../kit/drawing';
import { hero } from '../../kit/hero';
import { rays, spark } from '../../kit/sparkles';

const cheering = at({ x: -26, y: 104, scale: 0.66 }, hero('happy')) + at({ x: 88, y: 64 }, thing('trophy', 120));

export default {
  episode_prize_png: picture(300, 300, cheering, { x: -150, y: -170, width: 300, height: 300 }),
  rays_png: rays(300, '#FFE680'),
  spark_png: spark(44),
};
