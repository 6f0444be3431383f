import { coin } from '../../../kit/coin';
import { at, picture } from '../../../kit/draw';
import { puff, rays, ring, shine, spark, star } from '../../../kit/sparkles';

export default {
  animations_coin: picture(70, 72, at({ scale: 0.7 }, coin())),
  spark_png: spark(48),
  shine_png: shine(160),
  ring_png: ring(160),
  puff_png: puff(90),
  star_png: star(48),
  // Large and soft: drawn small and stretched by the skeleton.
  rays_yellow_png: rays(210, '#FFE680'),
  rays_white_png: rays(210, '#FFFFFF'),
  rays_blue_png: rays(210, '#7FDDF5'),
};
