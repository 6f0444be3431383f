/*
 * Draws the parts of the score bar. The hollow and the fill are both made with 28, so they fit
 * each other.
 */
import { barFill, barHollow } from '../../../kit/bars';
import { CANDY, type Candy, LAGOON } from '../../../kit/colours';
import { fade, glow, picture, plate } from '../../../kit/draw';
import { spark } from '../../../kit/sparkles';

/**
 * A triangle pointing down. The stroke is painted before the fill, which covers its inner half, so
 * 3.5 of the 7 remains as an outline.
 */
const corner = ({ face, lip }: Candy) =>
  picture(
    64,
    40,
    `<path d="M-24 -13H24L0 13Z" fill="${fade(...face)}" stroke="${lip}" stroke-width="7" stroke-linejoin="round" paint-order="stroke"/>`,
  );

export default {
  score_progress_bg_png: barHollow(28),
  score_progress_png: barFill('gold', 28),
  score_avatar_billet_png: picture(132, 132, plate(0, 0, 132, 132, 26, `fill="${fade(...LAGOON)}"`)),
  score_user_corner_png: corner(CANDY.purple),
  score_opponent_corner_png: corner(CANDY.sand),
  score_avatar_line_png: picture(12, 92, plate(0, 0, 8, 90, 4, 'fill="#FFFFFF"')),
  score_dot_png: picture(26, 26, '<circle r="12" fill="#FFFFFF"/>'),
  score_glow_png: picture(
    128,
    64,
    `<ellipse rx="64" ry="32" fill="${glow('#FFF6C4', '#FFE680/.7@.55', '#FFE680/0')}"/>`,
  ),
  score_spark_png: spark(44),
};
