import { at, picture } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { hero } from '../../../kit/hero';
import { rays, spark } from '../../../kit/sparkles';

const cheering =
  at({ x: -32, y: 140, scale: 0.6 }, hero('happy')) + at({ x: 88, y: 88 }, thing('trophy', 116));

export default {
  episode_prize_png: picture(300, 310, cheering, { x: -150, y: -162, width: 300, height: 310 }),
  rays_png: rays(300, '#FFE680'),
  spark_png: spark(44),
};
