/*
 * Draws the storm skies, bolt, star, lights and card of the lighting rush. The three skies take
 * their arguments from `SKIES`, so their measures are changed there and not here.
 */
import { at, picture, plate } from '../../../kit/draw';
import { shine, spark } from '../../../kit/sparkles';
import { bigBolt, boltStar, stormSky } from '../../../kit/storm';
import { SKIES } from './measures';

export default {
  sky_start_png: stormSky(...SKIES.start),
  sky_wide_png: stormSky(...SKIES.wide),
  sky_tall_png: stormSky(...SKIES.tall),
  bolt_png: bigBolt(),
  star_png: picture(110, 110, at({ scale: 1.08 }, boltStar())),
  shine_png: shine(128),
  spark_png: spark(40),
  card_png: picture(
    80,
    80,
    plate(0, 1, 78, 76, 26, 'fill="#FFFFFF"') + plate(0, -1, 78, 76, 26, 'fill="#F5DDAE"'),
  ),
};
