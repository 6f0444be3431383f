import { CANDY, IVORY } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { spark } from '../../../kit/sparkles';
import { tickBadge } from '../../../kit/tickBadge';
import { card, hollow, steppingStone } from '../../../kit/wares';

const arrow =
  '<path d="M-5 -10L7 0L-5 10" fill="none" stroke="#14806F" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>';
const ripple = (x: number, y: number, width: number) =>
  plate(x, y, width, 5, 2.5, 'fill="#FFFFFF" opacity=".45"');

export default {
  free_tile_bg: card(110, IVORY.face, IVORY.lip),
  paid_tile_bg: card(110, ['#EFE7D5', CANDY.sand.face[0]], CANDY.sand.lip),
  free_rewards_bg: hollow('#BDF0DF'),
  paid_rewards_bg: hollow('#D8CBAF'),
  water_png: picture(
    120,
    120,
    plate(0, 0, 118, 118, 34, `fill="${fade('#6FE0C8', '#35BDAA@.4')}"`) +
      ripple(-36, -46, 14) +
      ripple(36, 48, 14),
  ),
  arrow: picture(64, 64, at({ scale: [0.5, 1.05], y: -4 }, steppingStone()) + at({ y: -5 }, arrow)),
  lock_png: picture(76, 80, thing('lock', 74)),
  tick_png: tickBadge(72),
  spark_png: spark(44),
};
