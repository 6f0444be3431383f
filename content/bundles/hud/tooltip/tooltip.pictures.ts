import { IVORY, SHADOW } from '../../../kit/colours';
import { picture, plate, soft } from '../../../kit/draw';

/** Room round the bubble: 4 above, 8 below for the shadow. */
const bubble = [
  plate(0, 4, 88, 80, 24, `fill="${SHADOW}" opacity=".35" filter="${soft(3)}"`),
  plate(0, -2, 92, 88, 26, `fill="${IVORY.lip}"`),
  plate(0, -2, 82, 78, 21, `fill="${IVORY.face[0]}"`),
].join('');

/**
 * Lies over the bubble's edge and opens it towards what was touched. The game lets it stick out by 17 above or 16
 * below; `edge` is how deep the middle of the bubble's edge lies then, counted from the tip.
 */
function arrow(edge: number, isDown: boolean): string {
  const height = edge + 5;
  const outline = `M8 ${edge}C17 ${edge} 19 ${edge - 4} 22 ${edge - 9}L27 6.5Q30 1.5 33 6.5L38 ${edge - 9}C41 ${edge - 4} 43 ${edge} 52 ${edge}`;
  const shapes = [
    `<path d="${outline}V${edge + 4}H8Z" fill="${IVORY.face[0]}"/>`,
    `<path d="${outline}" fill="none" stroke="${IVORY.lip}" stroke-width="5"/>`,
  ].join('');
  const turned = isDown ? `<g transform="translate(0 ${height}) scale(1 -1)">${shapes}</g>` : shapes;
  return picture(60, height, turned, { x: 0, y: 0, width: 60, height });
}

export default {
  tooltip_bg_png: picture(100, 100, bubble),
  tooltip_plus_png: picture(
    26,
    26,
    `<path d="M-9 0H9M0 -9V9" stroke="${IVORY.lip}" stroke-width="6" stroke-linecap="round"/>`,
  ),
  tooltip_top_arrow_png: arrow(23.5, false),
  tooltip_bottom_arrow_png: arrow(26.5, true),
};
