/*
 * Draws one page of the level map, 600 by 990: a framed sheet of sea, an island in three layers
 * and the path on top. `path` runs through the grid of `COLUMNS` and `ROWS`, which count from the
 * middle of the page. `episodePage` stacks the layers from back to front, and `picture` adds the
 * gradients and the blur they refer to.
 */
import { SHADOW } from './colours';
import { fade, picture, plate, soft } from './draw';

/**
 * A page of the map: an island with the path from level 1 to 15. The buttons stand on it where the map's
 * styles say (`LevelsView`); rows and columns here must agree with them.
 */
export const COLUMNS = [-170, 0, 170] as const;
/**
 * Keep them in order from top to bottom, as `path` takes the next entry for the row below.
 */
export const ROWS = [-270, -115, 40, 195, 350];

function path(): string {
  let way = '';
  ROWS.forEach((y, row) => {
    // Only the first row moves the pen. Later rows start where the last bend ended, so the way
    // stays one line.
    way += `${row ? '' : `M${COLUMNS[0]} ${y}`}L${COLUMNS[0]} ${y}`;
    way += `C${COLUMNS[0] + 60} ${y + 8} ${COLUMNS[1] - 60} ${y - 10} ${COLUMNS[1]} ${y}`;
    way += `S${COLUMNS[2] - 60} ${y - 10} ${COLUMNS[2]} ${y}`;
    const next = ROWS[row + 1];
    if (next) {
      // The bend back to the left crosses the middle column just below half way: between -270 and
      // -115 that is -192.5 + 4 = -188.5.
      const half = (y + next) / 2;
      way += `C${COLUMNS[2] + 6} ${half} ${COLUMNS[1] + 50} ${half - 6} ${COLUMNS[1]} ${half + 4}`;
      way += `S${COLUMNS[0] + 2} ${half + 26} ${COLUMNS[0]} ${next}`;
    }
  });
  const stroke = (colour: string, width: number, extra = '') =>
    `<path d="${way}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linejoin="round" ${extra}/>`;
  // The same way four times, each narrower than the last: 40 under 32 leaves a rim of 4 on both
  // sides. Dashes of 0.1 with round caps become dots.
  return [
    stroke('#3F9A4C', 44, 'transform="translate(0 4)" opacity=".5"'),
    stroke('#E2B06A', 40),
    stroke('#FFEBBE', 32),
    stroke('#E3B877', 5, 'stroke-linecap="round" stroke-dasharray="0.1 20"'),
  ].join('');
}

/** An uneven round corner shape, so that the island does not look like a window. */
const island = (grow: number) => {
  // `grow` pushes the outline out on all sides: 18 gives a half width of 268, -8 gives 242.
  const [w, h, top] = [250 + grow, 392 + grow, -322 - grow];
  const bottom = h + 40;
  return [
    `M${-w + 50} ${top + 6}C${-w / 2} ${top - 8} ${w / 3} ${top + 12} ${w - 56} ${top + 2}`,
    `C${w - 6} ${top - 2} ${w + 6} ${top + 30} ${w - 4} ${top + 90}`,
    `C${w - 14} ${top + 300} ${w + 12} ${top + 420} ${w + 2} ${bottom - 90}`,
    `C${w + 4} ${bottom - 20} ${w - 10} ${bottom - 6} ${w - 70} ${bottom - 8}`,
    `C${w / 3} ${bottom - 14} ${-w / 3} ${bottom + 14} ${-w + 70} ${bottom}`,
    `C${-w + 6} ${bottom + 2} ${-w - 6} ${bottom - 30} ${-w + 4} ${bottom - 100}`,
    `C${-w + 14} ${bottom - 330} ${-w - 12} ${top + 360} ${-w + 2} ${top + 90}`,
    `C${-w - 4} ${top + 30} ${-w} ${top + 12} ${-w + 50} ${top + 6}Z`,
  ].join('');
};

export function episodePage(): string {
  const shapes = [
    plate(0, 6, 586, 968, 46, `fill="${SHADOW}" opacity=".4" filter="${soft(7)}"`),
    plate(0, 2, 588, 974, 46, 'fill="#D29C58"'),
    plate(0, -6, 588, 966, 46, 'fill="#FFFDF4"'),
    plate(0, -6, 564, 942, 34, `fill="${fade('#0C5875', '#0F6A86@.16', '#1FA0B4@.6', '#35BFCB')}"`),
    `<path d="${island(18)}" fill="#8FE3EA" opacity=".55"/>`,
    `<path d="${island(9)}" fill="#FFE3A8"/>`,
    `<path d="${island(-8)}" fill="${fade('#8CD86A', '#4FB765')}"/>`,
    path(),
  ];
  return picture(600, 990, shapes.join(''));
}
