/*
 * Draws a tick badge and a framed sea view with a sailboat, an island and a compass above the
 * route between them.
 */
import { afloat } from '../../../kit/afloat';
import { at, fade, picture, plate } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { tickBadge } from '../../../kit/tickBadge';

/**
 * Runs from near the boat to near the island. Its dashes are only 2 long, so the round caps of the
 * 10 wide stroke turn them into dots.
 */
const route = 'M-170 50Q-90 110 -20 40T130 20';

export default {
  check_mark_png: tickBadge(52),
  renovation_window_png: picture(
    640,
    320,
    [
      plate(0, 0, 636, 316, 44, 'fill="#D29C58"'),
      plate(0, 0, 624, 304, 38, `fill="${fade('#8FD8F2', '#E2F9EF@.45', '#5CC4F5@.46', '#1C7A93')}"`),
      `<path d="${route}" fill="none" stroke="#FFFDF4" stroke-width="10" stroke-linecap="round" stroke-dasharray="2 22"/>`,
      at({ x: -205, y: 5 }, afloat('sailboat', 150)),
      at({ x: 175, y: -15 }, afloat('island', 240)),
      at({ x: -30, y: -75 }, thing('compass', 100)),
    ].join(''),
  ),
};
