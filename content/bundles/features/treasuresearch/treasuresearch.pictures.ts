/*
 * Builds SVG markup for the pictures of the treasure search and exports them under their frame
 * names. The helpers stack plates and shapes into strings, where what comes later covers what came
 * before, and picture() gives the result its size. Shapes lie around a middle at 0, 0 except in
 * shore(), which passes a box of its own. Sizes come from the shared measures, so the fish, edges
 * and hover frame fit the cells that the prefabs lay out.
 */
import { barFill, barHollow } from '../../../kit/bars';
import { CANDY, type Candy, IVORY, LAGOON, SHADOW } from '../../../kit/colours';
import { at, fade, glow, picture, plate, soft } from '../../../kit/draw';
import { float, rod } from '../../../kit/fishing';
import { clownfish, lilyPad, puffer, turtle, WATER, waterTile, whale } from '../../../kit/lagoonLife';
import { palm } from '../../../kit/palms';
import { ring, shine } from '../../../kit/sparkles';
import { tickBadge } from '../../../kit/tickBadge';
import { chestPictures } from './chests';
import { CELL, EDGE, ROD_BOX, STYLE } from './measures';

/**
 * The paper is 122 high and its face 118, moved up by 2, so both begin at -61 and 4 of the lip
 * shows below. The ground leaves a border of 6 above and at the sides but 14 beneath. A wider
 * photograph widens every layer, and the 8 extra units of canvas leave room for the blurred
 * shadow.
 */
const photograph = (ground: string[], width = 108) =>
  picture(
    width + 8,
    132,
    plate(0, 4, width - 4, 118, 14, `fill="${SHADOW}" opacity=".32" filter="${soft(2)}"`) +
      plate(0, 0, width, 122, 14, `fill="${IVORY.lip}"`) +
      plate(0, -2, width, 118, 14, `fill="${fade(...IVORY.face)}"`) +
      plate(0, -6, width - 12, 98, 9, `fill="${fade(...ground)}"`),
  );

/** Sky, sea and sand behind the photographs and the rod. */
function shore(
  { width, height }: { width: number; height: number },
  horizon: number,
  sand: number,
  palms: string,
) {
  // Puts the origin in the upper left corner, so that horizon and sand count downwards from the
  // top edge.
  const box = { x: 0, y: 0, width, height };
  // Used twice, as the clip and as the visible frame, so the two cannot drift apart. It is inset
  // by 3 on each side, and half of the 6 wide stroke then reaches just to the picture's edge.
  const outline = (paint: string) => plate(width / 2, height / 2, width - 6, height - 6, 28, paint);
  // The middle glint lies lower than its neighbours. With horizon 84 and sand 150 they stand at 84
  // + 66 * 0.25 = 100.5 and 84 + 66 * 0.55 = 120.3.
  const glints = [0.1, 0.42, 0.7].map((x, index) =>
    plate(
      width * (x + 0.06),
      horizon + (sand - horizon) * (0.25 + 0.3 * (index % 2)),
      54,
      5,
      3,
      'fill="#FFFFFF" opacity=".55"',
    ),
  );
  // The path runs 10 past the right side and 9 past the bottom, so that the clip cuts off its
  // white outline there and the line remains visible only along the water.
  const beach = `M0 ${sand}Q${width * 0.3} ${sand + 18} ${width * 0.6} ${sand}T${width + 10} ${sand - 4}V${height + 9}H0Z`;
  // The beach's edge dips up to 9 below `sand`, therefore the sea goes on for 20 below it and
  // leaves no gap. The frame is drawn after the clipped group, or the clip would cut away its
  // outer half.
  return picture(
    width,
    height,
    `<clipPath id="shore">${outline('')}</clipPath><g clip-path="url(#shore)">` +
      `<rect width="${width}" height="${horizon}" fill="${fade('#3FB2E3', '#E2F9EF')}"/>` +
      `<rect y="${horizon}" width="${width}" height="${sand - horizon + 20}" fill="${fade('#2AA6C6', '#BFF2E2')}"/>` +
      glints.join('') +
      `<path d="${beach}" fill="${fade('#FFEBBE', '#EDB768')}" stroke="#FFFFFF" stroke-width="5"/>${palms}</g>` +
      outline(`fill="none" stroke="${CANDY.wood.face[0]}" stroke-width="6"`),
    box,
  );
}

/**
 * The last two plates both end at 64, but the water begins 6 lower than the darker one, which
 * leaves a strip of shade under the upper rim.
 */
const pond = [
  plate(0, 0, 160, 160, 44, `fill="${CANDY.wood.lip}"`),
  plate(0, -3, 160, 154, 44, `fill="${fade(...CANDY.wood.face)}"`),
  plate(0, -1, 132, 130, 32, 'fill="#2FA9B5"'),
  plate(0, 2, 132, 124, 31, `fill="${WATER}"`),
].join('');

/**
 * The stroke of the face reaches 31 above the middle, which is exactly half of the 62 high canvas,
 * so a thicker stroke needs a higher picture.
 */
const ivoryPlate = (width: number) =>
  picture(
    width,
    62,
    plate(0, 0, width - 2, 60, 30, `fill="${IVORY.lip}"`) +
      plate(0, -2, width - 2, 56, 28, `fill="${fade(...IVORY.face)}" stroke="${IVORY.lip}" stroke-width="2"`),
  );

/**
 * Radius 9.5 and half of the stroke make 11, which leaves 1 free on each side of the 24 wide
 * canvas.
 */
const notch = ({ face, lip }: Candy) =>
  picture(24, 24, `<circle r="9.5" fill="${fade(...face)}" stroke="${lip}" stroke-width="3"/>`);

/**
 * The keys are what other code asks for, such as `edge_side` in the cell prefab and `timer_bg` in
 * the window, so a key can't be renamed here alone.
 */
export default {
  pond: picture(160, 160, pond),
  shore_upright: shore(STYLE.view[0].header, 84, 150, ''),
  shore_wide: shore(STYLE.view[1].header, 470, 690, at({ x: 6, y: 760, scale: 0.42 }, palm(640, 40))),
  grass: picture(CELL, CELL + 8, waterTile()),
  cell_hover: picture(CELL, CELL, plate(0, -8, 162, 148, 32, 'fill="#FFFFFF" opacity=".3"')),
  edge_side: picture(CELL, EDGE, plate(0, 0, CELL, EDGE, 0, `fill="${fade(`${WATER}@.08`, `${WATER}/0`)}"`)),
  edge_corner: picture(
    EDGE,
    EDGE,
    `<circle cx="${-EDGE / 2}" cy="${-EDGE / 2}" r="${EDGE}" fill="${glow(`${WATER}@.08`, `${WATER}/0`)}"/>`,
  ),
  lily: picture(140, 150, lilyPad(false)),
  lily_flower: picture(140, 150, lilyPad(true)),
  ripple: ring(150),
  drop: picture(24, 24, '<circle r="11" fill="#FFFFFF"/>'),
  float: picture(60, 108, float()),
  fishing_rod: picture(ROD_BOX.width, ROD_BOX.height, rod(), ROD_BOX),
  fishing_line: picture(8, 8, plate(0, 0, 8, 4, 0, 'fill="#FFFFFF"')),

  fish_1: picture(CELL, CELL, puffer()),
  fish_2: picture(CELL, 2 * CELL, clownfish()),
  fish_3: picture(2 * CELL, 2 * CELL, turtle()),
  fish_4: picture(2 * CELL, 3 * CELL, whale()),
  color_bg_foto_1x1: photograph(['#B5E6FF', '#6CC4F2']),
  color_bg_foto_2x1: photograph(['#C8F7EA', '#6FDDD0']),
  color_bg_foto_2x2: photograph(['#FFE0D6', '#FFAE9C']),
  color_bg_foto_3x2: photograph(['#FFF3BD', '#FFD76B'], 132),

  ...chestPictures(1),
  bg_treasure_search: barHollow(34),
  bar_treasure_search: barFill('green', 34),
  notch_pg_brown: notch(CANDY.wood),
  notch_pg_green: notch(CANDY.green),
  current_stage_bg: picture(
    170,
    170,
    `<circle r="85" fill="${glow('#FFD23F', '#FFDA55/.85@.55', '#FFE680/0')}"/>`,
  ),
  stage_passed: tickBadge(46),
  bg_text: picture(
    58,
    48,
    plate(0, 0, 58, 48, 24, 'fill="#FFFDF4"') + plate(0, 0, 52, 42, 21, `fill="${fade(...LAGOON)}"`),
  ),
  timer_bg: ivoryPlate(100),
  amount_bg: ivoryPlate(132),
  purple_bg: picture(160, 160, plate(0, 0, 160, 160, 44, `fill="${LAGOON[0]}"`)),
  shine_png: shine(128),
};
