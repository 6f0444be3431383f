import { LAGOON, SHADOW } from '../../../kit/colours';
import { at, fade, picture, plate, soft } from '../../../kit/draw';
import { ICONS } from '../../../kit/icons';
import { rays, spark } from '../../../kit/sparkles';

const coin = (x: number, y: number, scale: number, turn: number) => at({ x, y, scale, turn }, ICONS.coin);

const gift = [
  `<ellipse cy="104" rx="150" ry="14" fill="${SHADOW}" opacity=".28" filter="${soft(5)}"/>`,
  coin(-128, 22, 0.62, -20),
  coin(134, 14, 0.56, 24),
  at({ y: -10, scale: 2.3 }, ICONS.noAds),
  coin(-138, 72, 0.7, -10),
  coin(128, 68, 0.78, 12),
];

export default {
  noads_gift_png: picture(360, 260, gift.join('')),
  noads_badge_png: picture(
    220,
    80,
    plate(0, 0, 214, 74, 37, `fill="${fade(...LAGOON)}" stroke="#FFE27A" stroke-width="5"`),
  ),
  rays_png: rays(260, '#FFD24A'),
  spark_png: spark(44),
};
