/*
 * Draws the beach stage, the gift, the badge and the spark for the window, with the beach taking
 * its size from the shared STAGE.
 */
import { LAGOON } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { ICONS } from '../../../kit/icons';
import { LIGHTS } from '../../../kit/scene';
import { spark } from '../../../kit/sparkles';
import { halfStage } from '../../../kit/stage';
import { STAGE } from './measures';

const coin = (x: number, y: number, scale: number, turn: number) => at({ x, y, scale, turn }, ICONS.coin);

/**
 * Painted in this order: two coins lie behind the big icon, and the last two in front of it.
 */
const gift = [
  coin(-128, 22, 0.62, -20),
  coin(134, 14, 0.56, 24),
  at({ y: -10, scale: 2.3 }, ICONS.noAds),
  coin(-138, 72, 0.7, -10),
  coin(128, 68, 0.78, 12),
];

export default {
  beach_png: halfStage({ ...STAGE, light: LIGHTS.noon, sun: 20, shore: -60, shadow: [-118, 200] }),
  noads_gift_png: picture(360, 260, gift.join('')),
  noads_badge_png: picture(
    220,
    80,
    plate(0, 0, 214, 74, 37, `fill="${fade(...LAGOON)}" stroke="#FFE27A" stroke-width="5"`),
  ),
  spark_png: spark(44),
};
