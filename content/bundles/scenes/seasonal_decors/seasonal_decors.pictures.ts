/*
 * Draws the ornaments of both seasons as SVG text. Small helpers return path or shape strings,
 * which are joined, moved, turned and mirrored with at() and finally wrapped by picture() with a
 * size. Shapes are painted in the order they are joined, so later ones cover earlier ones, and
 * most outlines and shadows rest on that. The exported names are a contract: the skeletons use
 * those ending in _png, and the plugin reads the others as frames.
 */
import { CANDY, IVORY } from '../../../kit/colours';
import { at, fade, glow, picture, plate } from '../../../kit/draw';

const times = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => draw(index)).join('');
const line = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

// Winter

/** Snow that lies on an edge and hangs over it. */
function snow(width: number): string {
  // About one lump for every 44 units: a width of 240 gives five lumps, 150 gives three.
  const count = Math.round(width / 44);
  const lumps = (dy: number, paint: string) =>
    plate(0, dy - 4, width - 8, 30, 15, paint) +
    times(count, (index) => {
      // Centres the lumps in equal shares of the width. With five lumps at width 240 they run from
      // -86.4 to 86.4.
      const x = ((index + 0.5) / count - 0.5) * (width - 24);
      return `<ellipse cx="${x}" cy="${dy + [2, -2, 6][index % 3]!}" rx="25" ry="${[19, 22, 17][index % 3]}" ${paint}/>`;
    });
  // The blue copy lies five units lower than the white one, so just its lower rim shows, as a
  // shadow.
  return picture(width, 64, lumps(4, 'fill="#B5D9EE"') + lumps(-1, 'fill="#FFFFFF"'));
}

function bauble(x: number, y: number, { face, lip }: (typeof CANDY)['red']): string {
  const ball = `<circle cy="2" r="19" fill="${lip}"/><circle r="18" fill="${fade(...face)}"/>`;
  const light = '<ellipse cx="-6" cy="-7" rx="5" ry="3.5" fill="#FFFFFF" opacity=".7"/>';
  return at({ x, y }, plate(0, -20, 11, 9, 2, `fill="${CANDY.gold.face[1]}"`), ball, light);
}

/**
 * Ten open V shapes in a row, nine units apart, make the needles; their overlap stands in for a
 * stem.
 */
const twig = (colour: string, width: number) =>
  times(10, (index) => line(`M${index * 9 + 14} -17L${index * 9} 0L${index * 9 + 14} 17`, colour, width));
/**
 * Three twigs fan out from one point near the upper left corner. Each is drawn broad and dark
 * first, then narrow and light, which leaves a dark outline.
 */
const fir = [-8, 44, 96]
  .map((turn) => at({ x: -48, y: -48, turn }, twig(CANDY.green.lip, 9), twig('#4DB548', 4)))
  .join('');

// Autumn

const leaf = (face: readonly [string, string]) =>
  `<path d="M0 0C-20 -10 -16 -32 0 -42C16 -32 20 -10 0 0Z" fill="${fade(...face)}" stroke="${CANDY.gold.lip}" stroke-width="2.5"/>${line('M0 -2V-28', CANDY.gold.lip, 2)}`;

/**
 * Eight leaves sit 40 apart from -140 to 140, turned to alternate sides of the stem. Every third
 * one, beginning with the first, is red.
 */
const vine =
  line('M-150 0Q-112 -22 -75 0T0 0T75 0T150 0', CANDY.wood.lip, 7) +
  times(8, (index) =>
    at(
      { x: index * 40 - 140, turn: index % 2 ? 150 : 25 },
      leaf(index % 3 ? CANDY.gold.face : CANDY.red.face),
    ),
  );

/**
 * The body is centred at 66 - height / 2, so its foot stays at 66 for any height and candles of
 * different heights stand on one line.
 */
const candle = (height: number) =>
  `<circle cy="${46 - height}" r="30" fill="${glow('#FFE680/.8', '#FFE680/0')}"/>` +
  plate(
    0,
    66 - height / 2,
    38,
    height,
    9,
    `fill="${fade(...IVORY.face)}" stroke="${IVORY.lip}" stroke-width="3"`,
  ) +
  at(
    { y: 62 - height },
    `<path d="M0 0C-14 -4 -9 -18 0 -30C9 -18 14 -4 0 0Z" fill="${fade(...CANDY.gold.face)}"/>`,
  );

/**
 * The middle ellipse comes last in the list, so it overlaps both sides and the ribs look round.
 */
const pumpkin =
  line('M0 -42Q0 -58 12 -62', CANDY.green.lip, 12) +
  [-30, 30, 0]
    .map(
      (x) =>
        `<ellipse cx="${x}" cy="8" rx="38" ry="52" fill="${fade('#FFB347', '#F0741B')}" stroke="#B8520A" stroke-width="4"/>`,
    )
    .join('') +
  '<path d="M-38 4L-24 -16L-12 4ZM38 4L24 -16L12 4ZM-36 20Q0 32 36 20Q26 46 0 46T-36 20Z" fill="#6E2B0D" stroke="#6E2B0D" stroke-width="4" stroke-linejoin="round"/>';

/**
 * Five threads leave the upper right corner, 22.5 degrees apart, and cover the quarter from
 * straight down to straight left.
 */
const web =
  times(5, (index) => at({ x: 76, y: -76, turn: 90 + index * 22.5 }, line('M0 0H150', CANDY.sand.lip, 3))) +
  times(12, (index) => {
    // Three rings in each of the four gaps, with radii 42, 84 and 126. The line width is divided
    // by the scale, so it stays 2.5 on every ring.
    const scale = 0.42 * (1 + (index % 3));
    return at(
      { x: 76, y: -76, turn: 90 + Math.floor(index / 3) * 22.5, scale },
      line('M100 0Q86 17 92.4 38.3', CANDY.sand.lip, 2.5 / scale),
    );
  });

const legs = times(3, (index) =>
  line(`M14 ${42 + index * 8}q16 ${index * 6 - 14} 22 ${index * 8}`, CANDY.purple.lip, 4),
);
const eye = '<circle cx="8" cy="46" r="7" fill="#FFFFFF"/><circle cx="7" cy="48" r="3.5" fill="#3C2D19"/>';
const both = (shapes: string) => shapes + at({ scale: [-1, 1] }, shapes);
/**
 * The legs come before the body, which covers their inner ends; the eyes come after it.
 */
const spider = `${line('M0 -80V30', CANDY.sand.lip, 3)}${both(legs)}<circle cy="50" r="22" fill="${fade(...CANDY.purple.face)}"/>${both(eye)}`;

export default {
  xmas_fir_png: picture(180, 180, fir),
  xmas_baubles_png: picture(120, 110, bauble(22, -18, CANDY.gold) + bauble(-22, 18, CANDY.red)),
  xmas_snow_png: snow(240),
  xmas_flake_png: picture(
    32,
    32,
    times(3, (index) => at({ turn: index * 60 }, line('M0 -13V13', '#FFFFFF', 4))),
  ),
  xmas_menubar: snow(150),
  halloween_candle: picture(110, 150, at({ x: -20 }, candle(84)) + at({ x: 22 }, candle(54))),
  halloween_lian: picture(330, 96, vine),
  halloween_web: picture(160, 160, web),
  halloween_pumpkin: picture(146, 140, pumpkin),
  halloween_spider: picture(84, 160, spider),
};
