/*
 * Draws a blue button with a chevron, at rest and pressed, in frames of equal size.
 */
import { CANDY } from '../../../kit/colours';
import { at, picture } from '../../../kit/draw';
import { line } from '../../../kit/signs';
import { slab } from '../../../kit/slab';

/** Leads from league to league. */
function arrow(pressed: boolean): string {
  const face = slab({ width: 108, height: 64 }, { ...CANDY.blue, pressed });
  // At rest the chevron sits 4 above the middle; pressed, 4 - 4 puts it at 0.
  const sign = at({ y: pressed ? 4 : 0 }, line('M-7 -15L9 0L-7 15', 10));
  return picture(130, 90, at({ y: -4 }, face, sign));
}

export default {
  league_arrow_png: arrow(false),
  league_arrow_on_png: arrow(true),
};
