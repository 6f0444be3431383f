import { color } from '#engine';
import type { StrokeStyle } from '../../ui/styles/decorators';

/** Texts by where they stand: on paper, on lagoon, on candy. Fonts hold these colours, so all of them follow. */
export const PALETTE = {
  // On paper
  DARK_TEXT_COLOR: color(60, 45, 25),
  TILE_REWARDS_COLOR: color(130, 70, 40),
  LIGHT_BROWN_COLOR_1: color(138, 82, 40),
  GREEN: color(27, 112, 48),
  DARK_BLUE_TEXT_COLOR: color(15, 84, 104),
  COLOR_RED: color(194, 47, 47),
  COLOR_BONUS: color(145, 56, 188),
  LIGHT_TEXT_DISABLED_COLOR: color(125, 109, 80),
  // On lagoon
  YELLOW_TEXT_COLOR: color(255, 226, 122),
};

/** White letters on a plate have an edge in the colour of its lip. */
export const TITLE_STROKE: StrokeStyle = { color: color(176, 47, 60), size: 3 };
