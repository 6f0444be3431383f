/*
 * Draws the window's backdrop and goal plate, and the light and glint that flash refers to by
 * name.
 */
import { LAGOON } from '../../../kit/colours';
import { fade, picture, plate } from '../../../kit/draw';
import { pigBackdrop } from '../../../kit/pig';
import { shine, spark } from '../../../kit/sparkles';

export default {
  backdrop: pigBackdrop(),
  goal_bg: picture(116, 46, plate(0, 0, 114, 44, 22, `fill="${fade(...LAGOON)}"`)),
  light_png: shine(128),
  glint_png: spark(44),
};
