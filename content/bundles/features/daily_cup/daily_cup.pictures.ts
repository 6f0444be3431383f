/*
 * Draws the title, star, leaders icon and table background of the daily cup, mostly from shared
 * shapes placed and scaled here.
 */
import { CANDY, LAGOON } from '../../../kit/colours';
import { CONCH_CUP } from '../../../kit/dailyCup';
import { at, fade, picture, plate } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { slab } from '../../../kit/slab';
import { goldStar } from '../../../kit/star';

/**
 * Later shapes cover earlier ones, so the ribbon lies over the cup. The dark plate reaches 9 lower
 * than the bright one and shows as its lip; `side` mirrors both place and turn of the flowers.
 */
const title = [
  at({ y: -62, scale: 1.2 }, CONCH_CUP),
  plate(0, 44, 560, 108, 26, 'fill="#A82A33"'),
  plate(0, 37, 560, 104, 26, `fill="${fade('#FF8F7B', '#E0433F')}"`),
  plate(0, 37, 542, 86, 18, 'fill="none" stroke="#FFE0A8" stroke-width="3" opacity=".85"'),
  ...[-1, 1].map((side) => at({ x: side * 272, y: -4, turn: side * 20 }, thing('hibiscus', 84))),
];

export default {
  daily_cup_title_png: picture(660, 244, title.join('')),
  dailycup_star_png: picture(72, 72, at({ scale: 0.7 }, goldStar())),
  daily_cup_leaders_icon_png: picture(
    100,
    100,
    at({ y: -5 }, slab({ width: 90, height: 82 }, CANDY.blue), thing('trophy', 60)),
  ),
  table_bg_png: picture(
    120,
    120,
    plate(0, 0, 114, 114, 40, `fill="${LAGOON[1]}" fill-opacity=".92" stroke="#E8AE6C" stroke-width="5"`),
  ),
};
