/*
 * Builds a wreck on an even keel and then, in `ship`, tilts it, sinks it and cuts it off at the
 * water. The rigging comes before the hull, so the hull covers the feet of the masts, while the
 * foam lies outside the cut and on top. `rigging` hangs the tattered cloth that `sail` makes on
 * masts with broken tips.
 */
import { at, fade, round } from '../draw';

/** An old ship that ran aground long ago. About 720 long, bow to the left, its water line at 0. */

type Point = readonly [x: number, y: number];

const line = (path: string, paint: string, width: number, opacity = 1) =>
  `<path d="${path}" fill="none" stroke="${paint}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" opacity="${opacity}"/>`;

const SPAR = '#7C5443';
const HOLD = '#43303A';

/**
 * Reaches 90 below the water line; the clip in `ship` takes away what is under water.
 */
const HULL =
  'M-318 -172C-262 -130 -190 -104 -96 -98H96L100 -148C160 -150 226 -164 290 -192C284 -120 276 -40 250 90H-150C-206 30 -262 -60 -318 -172Z';

function hull(): string {
  const planks = [0, 1, 2, 3, 4].map((row) => {
    const y = -74 + row * 28;
    // Going down, rows begin 25 further right and end 5 further left, after the slant of bow and
    // stern: the first runs from -282 to 281, the last from -182 to 261.
    return `M${-282 + row * 25} ${y - 42}C${-226 + row * 16} ${y - 10} -150 ${y} -90 ${y}H110Q200 ${y - 4} ${281 - row * 5} ${y - 28}`;
  });
  const ribs = [-214, -186, -158, -130, -102].map((x) => `M${x} -84Q${x + 6} -30 ${x + 30} 40`);
  const port = (x: number, y: number, lid: string) =>
    at({ x, y }, `<rect x="-16" y="-13" width="32" height="28" rx="5" fill="${HOLD}"/>`, lid);
  const moss = (x: number, y: number, size: number) =>
    at(
      { x, y, scale: size },
      `<path d="M-60 -6C-40 -16 40 -14 62 -4C60 10 50 14 44 2C40 30 28 34 24 6C18 22 8 20 6 6C0 46 -16 48 -18 8C-26 22 -36 20 -38 4C-46 16 -58 10 -60 -6Z" fill="${fade('#9AD07C', '#4E9A62')}"/>`,
    );
  // The hole has to cover the planks, and the ribs have to come after the hole. The posts of the
  // rail stand on a rising curve, so the one at x = 278 starts at -150 - 168² / 800, about -185.
  return [
    `<path d="${HULL}" fill="${fade('#C0936A', '#8A6350@.55', '#54424A')}"/>`,
    line(planks.join(''), '#5A4040', 4, 0.42),
    // The planks have fallen off the bow, and the ribs show.
    `<path d="M-236 -88L-204 -74L-190 -92L-158 -68L-128 -84L-98 -60L-70 -66L-84 -38L-56 -20L-82 0L-60 26L-70 90H-180C-200 40 -206 10 -232 -26L-212 -44Z" fill="${fade('#4D3940', '#2E2631')}"/>`,
    line(ribs.join(''), '#B07F58', 11),
    line('M-222 -54L-84 -30', '#8F6549', 10),
    port(-10, -62, '<path d="M-18 -14H18L23 -30H-14Z" fill="#9C6E50"/>'),
    port(60, -62, ''),
    port(160, -98, ''),
    port(226, -108, '<path d="M-18 -14H18L23 -30H-14Z" fill="#9C6E50"/>'),
    line('M98 -98L101 -148', SPAR, 10),
    line('M-318 -172C-262 -130 -190 -104 -96 -98H96M101 -148C160 -150 226 -164 290 -192', '#E0B486', 12),
    // Two posts of the rail are gone.
    line(
      [116, 142, 168, 250, 278].map((x) => `M${x} ${round(-150 - (x - 110) ** 2 / 800)}v-26`).join('') +
        'M104 -176C130 -177 160 -180 186 -184M240 -196L286 -220',
      '#A87A58',
      7,
    ),
    moss(-170, -104, 0.7),
    moss(40, -92, 0.8),
    moss(214, -158, 0.75),
  ].join('');
}

/** Cloth on a yard that is 2 * `half` long, 0, 0 being its middle. `edge` runs from its right end to the left one. */
function sail(half: number, edge: readonly Point[], holes = ''): string {
  let path = `M${-half} 2Q0 12 ${half} 0`;
  edge.forEach(([x, y], index) => {
    // The first point has no predecessor, so its curve starts at the right end of the yard.
    const [fromX, fromY] = edge[index - 1] ?? [half, 0];
    // The control point takes most of its x from the new point and most of its y from the old one,
    // so the cloth runs sideways before it drops, in ragged steps. From 78, 0 to 70, 62 it is
    // 72.4, 15.5.
    path += `Q${round(fromX * 0.3 + x * 0.7)} ${round(fromY * 0.75 + y * 0.25)} ${x} ${y}`;
  });
  // `holes` must be closed paths that lie inside the cloth; the even-odd rule then cuts them out.
  return [
    `<path d="${path}Z${holes}" fill="${fade('#FFFBEA', '#EFE3C4@.55', '#CDBD98')}" fill-rule="evenodd"/>`,
    line(`M${-half - 14} 0H${half + 14}`, SPAR, 10),
  ].join('');
}

/**
 * Listed from right to left, as `sail` expects, and cut for a yard with a `half` of 78. A new
 * length in `rigging` needs new points here.
 */
const TOPSAIL: readonly Point[] = [
  [70, 62],
  [56, 50],
  [48, 84],
  [30, 58],
  [14, 70],
  [2, 40],
  [-20, 78],
  [-34, 60],
  [-52, 96],
  [-62, 66],
  [-76, 70],
];
const MAINSAIL: readonly Point[] = [
  [108, 84],
  [92, 76],
  [84, 132],
  [66, 92],
  [50, 108],
  [38, 60],
  [18, 70],
  [4, 124],
  [-16, 96],
  [-34, 150],
  [-52, 104],
  [-72, 128],
  [-84, 88],
  [-108, 104],
];
const FORESAIL: readonly Point[] = [
  [58, 34],
  [40, 30],
  [30, 84],
  [14, 60],
  [-4, 112],
  [-20, 76],
  [-38, 96],
  [-60, 70],
];

function rigging(): string {
  // The three short strokes at the top make the broken tip. Together they go 1.2 widths to the
  // right, from -0.6 to 0.6 about the leaning middle, so the mast tapers alike on both sides.
  const mast = (x: number, foot: number, top: number, lean: number, width: number) =>
    `<path d="M${x - width} ${foot}L${x + lean - width * 0.6} ${top}l${width * 0.4} -14l${width * 0.3} 10l${width * 0.5} -6L${x + width} ${foot}Z" fill="#94664C"/>`;
  // Ropes lie behind the masts and sails before them. The yard at 26, -396 sits on the main mast,
  // whose middle is at about 29 there, so a change of `lean` has to move the sails too.
  return [
    line('M-290 -150L-434 -240', '#94664C', 14),
    line(
      'M-424 -232L-152 -306L24 -476M44 -476L214 -300M30 -420L-96 -104M36 -420L96 -104M-150 -290L-250 -130',
      '#5F4A4A',
      3,
      0.6,
    ),
    mast(-140, -96, -306, -12, 12),
    mast(10, -96, -510, 26, 14),
    mast(200, -160, -300, 12, 10),
    at({ x: 26, y: -396, turn: 6 }, sail(78, TOPSAIL, 'M30 22l16 6l-6 14l-14 -6Z')),
    at(
      { x: 18, y: -262, turn: -4 },
      sail(110, MAINSAIL, 'M-66 30l22 4l8 22l-20 8l-16 -14ZM66 26l14 10l-12 16l-10 -12Z'),
    ),
    at({ x: -146, y: -250, turn: 16 }, sail(62, FORESAIL, 'M-20 26l16 2l2 16l-16 -2Z')),
    // The yard of the third mast hangs by one end.
    line('M206 -282L262 -176', SPAR, 9),
    `<path d="M4 -430H62L54 -402H14Z" fill="${fade('#B98560', '#7C5443')}"/>`,
    `<path d="M40 -514C60 -528 78 -504 108 -516L96 -500L112 -484C84 -474 62 -492 38 -478Z" fill="${fade('#FF8F7A', '#E2584F')}"/>`,
  ].join('');
}

export function ship(): string {
  // The clip stays outside the tilted group, so the water line remains level while the ship turns
  // by 9 degrees, which lifts the tip of the bow by about 50, less the 22 it sinks. The id must
  // match the `url` below and be used for nothing else in the page.
  return [
    '<clipPath id="water-line"><path d="M-520 -700H420V-4Q330 6 240 -2T60 0T-120 2T-300 -4H-520Z"/></clipPath>',
    '<g clip-path="url(#water-line)">',
    at({ y: 22, turn: 9 }, rigging(), hull()),
    '</g>',
    line('M-236 6Q-200 -2 -160 6T-60 6M-30 4Q40 -4 110 5T250 2M270 8H300M-270 12H-246', '#FFFFFF', 7, 0.85),
  ].join('');
}
