/*
 * Draws a beach at dusk, a sailboat and a spark. The boat's view starts at y -90 and is 160 high,
 * so its origin lies 10 below the picture's middle.
 */
import { afloat } from '../../../kit/afloat';
import { picture } from '../../../kit/draw';
import { LIGHTS } from '../../../kit/scene';
import { spark } from '../../../kit/sparkles';
import { halfStage } from '../../../kit/stage';
import { STAGE } from './measures';

export default {
  beach_png: halfStage({ ...STAGE, light: LIGHTS.dusk, sun: 0, shore: -92 }),
  boat_png: picture(180, 160, afloat('sailboat', 176), { x: -90, y: -90, width: 180, height: 160 }),
  spark_png: spark(44),
};
