/*
 * Draws two piggy banks as SVG text from one shared pig, and the backdrop for their windows. The
 * shared pig takes a glaze, a finished flank and whether it is full; being full puts coins in the
 * slot and changes the face. The glass pig's flank is a pane with coins by stage, while the clay
 * pig's painted flank stays the same however full it is. Each flank brings its own place on the
 * body.
 */
import { coin, lyingCoin } from './coin';
import { IVORY, SHADOW } from './colours';
import { at, fade, glow, picture, plate, soft } from './draw';

/** The two piggy banks. A pig is 400 wide and 340 high, looks to the right, and stands on y = 152. */

interface Glaze {
  light: string;
  middle: string;
  dark: string;
  edge: string;
  snout: readonly [string, string];
}

const PINK: Glaze = {
  light: '#FFD3DF',
  middle: '#FFA3BF',
  dark: '#F2759E',
  edge: '#C9487A',
  snout: ['#FF9DBA', '#EE6794'],
};
const CLAY: Glaze = {
  light: '#FFCBB4',
  middle: '#F79C86',
  dark: '#E27462',
  edge: '#AE4A3E',
  snout: ['#F8A08E', '#DE6A5C'],
};
const INK = '#562F21';

const line = (path: string, colour: string, width: number, more = '') =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`;
const oval = (x: number, y: number, rx: number, ry: number, fill: string, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" ${more}/>`;

function ear({ middle, light, dark, edge }: Glaze): string {
  const outline = 'M-34 22C-42 -8 -30 -40 -12 -52C12 -42 36 -16 36 16C16 30 -14 32 -34 22Z';
  return [
    `<path d="${outline}" fill="${fade(light, middle)}" stroke="${edge}" stroke-width="5" stroke-linejoin="round"/>`,
    at({ x: -1, y: 2, scale: 0.58 }, `<path d="${outline}" fill="${fade(dark, edge)}"/>`),
  ].join('');
}

/**
 * The edge reaches 35 below `y`, so the near legs at 117 end at 152, where the pig stands. The far
 * ones at 110 and 104 end at 145 and 139, which sets them further back. The body is painted later
 * and hides the tops.
 */
const leg = (x: number, y: number, top: string, bottom: string, edge: string) =>
  plate(x, y, 62, 70, 22, `fill="${edge}"`) + plate(x, y - 5, 54, 64, 18, `fill="${fade(top, bottom)}"`);

function eye(x: number, y: number, size: number, isHappy: boolean): string {
  const open = oval(0, 0, 12, 16, INK) + oval(-3, -6, 5, 6, '#FFFFFF') + oval(4, 6, 2.2, 2.2, '#FFFFFF');
  return at({ x, y, scale: size }, isHappy ? line('M-13 6Q0 -16 13 6', INK, 7) : open);
}

function face({ snout, edge, dark }: Glaze, isHappy: boolean): string {
  const grin = `<path d="M84 58Q106 72 132 66Q124 94 104 89Q88 82 84 58Z" fill="${INK}"/>${oval(108, 83, 11, 6, '#F2607F')}`;
  return [
    oval(66, 14, 24, 17, glow(`${dark}/.95`, `${dark}/0`)),
    eye(80, -30, 1, isHappy),
    eye(139, -38, 0.88, isHappy),
    isHappy ? grin : line('M84 60Q100 78 122 72', edge, 6),
    oval(140, 21, 49, 39, edge),
    oval(141, 16, 45, 35, fade(...snout)),
    line('M112 2Q122 -12 142 -12', '#FFFFFF', 5, 'opacity=".6"'),
    oval(128, 19, 7.5, 12, edge),
    oval(158, 17, 7, 11.5, edge),
  ].join('');
}

/** Coins stick out of the slot of a full one. */
function slot({ edge, light }: Glaze, isFull: boolean): string {
  const coins =
    at({ x: -17, y: -19, scale: 0.56, turn: -14 }, coin()) + at({ x: 17, y: -24, scale: 0.6 }, coin());
  // The clip ends at y = 4, inside the dark slot, which reaches from -7.5 to 7.5. So the lower
  // part of each coin is cut off and it seems to stand in the slot.
  const above = `<clipPath id="slot"><path d="M-70 -70H70V4H-70Z"/></clipPath><g clip-path="url(#slot)">${coins}</g>`;
  return at(
    { x: -44, y: -103, turn: -11 },
    plate(0, 3, 92, 17, 9, `fill="${light}"`),
    plate(0, 0, 88, 15, 8, `fill="${fade(INK, edge)}"`),
    isFull ? above : '',
  );
}

/**
 * The order is the depth: tail, far legs, far ear and near legs go behind the body, then come
 * flank, slot, near ear and face. The flank is painted over the body's shine, so it has to bring
 * any shine of its own.
 */
function pig(glaze: Glaze, flank: string, isFull: boolean): string {
  const { light, middle, dark, edge } = glaze;
  const tail = 'M-158 -12C-186 -8 -198 -34 -184 -44C-170 -52 -164 -30 -180 -22Q-188 -18 -194 -22';
  return [
    line(tail, edge, 12),
    line(tail, middle, 5),
    leg(-42, 110, edge, dark, edge),
    leg(102, 104, edge, dark, edge),
    at({ x: 122, y: -92, turn: 32, scale: 0.86 }, ear(glaze)),
    leg(-92, 117, dark, middle, edge),
    leg(56, 117, dark, middle, edge),
    oval(0, 4, 170, 134, edge),
    oval(0, -1, 165, 125, fade(light, `${middle}@.4`, dark)),
    oval(0, -1, 160, 120, 'none', `stroke="${fade('#FFFFFF/.75', '#FFFFFF/0@.45')}" stroke-width="4"`),
    line('M-138 -44Q-126 -70 -102 -85', '#FFFFFF', 11, 'opacity=".65"'),
    flank,
    slot(glaze, isFull),
    at({ x: 50, y: -100, turn: -4 }, ear(glaze)),
    face(glaze, isFull),
  ].join('');
}

/** Rows of coins behind the glass, by stage. */
const ROWS = [0, 2, 5, 9];

function belly(stage: number): string {
  const pane = (fill: string, more = '') => oval(0, 0, 84, 72, fill, more);
  let coins = '';
  // From the top row down, so that each lower row overlaps the one above it.
  for (let row = ROWS[stage]! - 1; row >= 0; row--) {
    // Even rows hold five coins and odd rows four, shifted by half a step of 42: row 0 runs from x
    // = -84 to 84, row 1 from -63 to 63.
    for (let index = 0; index < 5 - (row % 2); index++) {
      // From -3 to 3, untidy but the same at each drawing. Row 1, index 2 gives 11 % 7 - 3 = 1, so
      // that coin lies 1.5 lower and is turned by 6.
      const tilt = ((row * 5 + index * 3) % 7) - 3;
      const place = { x: (index - 2 + (row % 2) / 2) * 42, y: 56 - row * 16 + tilt * 1.5, turn: tilt * 6 };
      coins += at({ ...place, scale: 0.54 }, lyingCoin());
    }
  }
  // Fills the gaps between the coins. A plate is placed by its middle, so its top is at 76 - 16 x
  // rows, 4 below the middles of the top row: with two rows 44 against 40. What hangs out below is
  // cut off by the pane.
  const ground = stage ? plate(0, 80, 180, ROWS[stage]! * 32 + 8, 0, 'fill="#C9780E"') : '';
  return at(
    { x: -52, y: 20 },
    oval(0, 3, 94, 82, PINK.light),
    oval(0, -1, 92, 80, PINK.edge),
    pane(fade('#4FB4D6', '#B9EEF5@.55', '#E9FDFB')),
    `<clipPath id="pane">${pane('#FFFFFF')}</clipPath><g clip-path="url(#pane)">${ground}${coins}</g>`,
    pane(glow('#FFFFFF/0@.7', '#FFFFFF/.45')),
    line('M-64 -16Q-56 -48 -22 -58', '#FFFFFF', 9, 'opacity=".85"'),
    oval(-67, 4, 4.5, 5, '#FFFFFF', 'opacity=".85"'),
  );
}

/** The potter has painted a flower on it, over a row of dots. */
function paintedFlank(): string {
  const petal = oval(0, -27, 17, 22, fade(...IVORY.face));
  const petals = [0, 1, 2, 3, 4].map((index) => at({ turn: 72 * index - 10 }, petal));
  // The square lifts the outer dots along the round of the belly: the middle one is at 74, the
  // last at 74 - 9 x 3.4 = 43.4.
  const dots = [-3, -2, -1, 0, 1, 2, 3].map((index) =>
    oval(index * 23, 74 - index * index * 3.4, 5.5, 5.5, IVORY.face[1]),
  );
  return at({ x: -56, y: 10 }, ...petals, oval(0, 0, 14, 14, fade('#5CC4F5', '#2AA6C6')), ...dots);
}

/**
 * These are the indexes of ROWS, so a new stage needs an entry in both. The last row count is the
 * one that makes the pig full.
 */
export const GLASS_STAGES = [0, 1, 2, 3];

export const glassPig = (stage: number) => pig(PINK, belly(stage), stage === ROWS.length - 1);

export const clayPig = (isFull = false) => pig(CLAY, paintedFlank(), isFull);

/** A pig alone, `width` wide. */
export const pigPicture = (shapes: string, width: number) =>
  picture(width, Math.round(width * 0.85), at({ scale: width / 404 }, shapes));

/** The head of both windows: the beach in pink light, and at the top the plate of the balance. */
export function pigBackdrop(): string {
  // One shape for ground, clip and rim, so that they meet exactly. With the rim's stroke of 6, 594
  // x 414 grows to the 600 x 420 of the picture.
  const frame = (paint: string) => plate(0, 0, 594, 414, 38, paint);
  const beams = Array.from({ length: 12 }, (_, index) =>
    at({ y: 50, turn: index * 30 + 15 }, '<path d="M0 0L-56 -430H56Z" fill="#FFFFFF" opacity=".22"/>'),
  );
  const scene = [
    frame(`fill="${fade('#FF9FC0', '#FFE9DC@.7')}"`),
    ...beams,
    oval(0, 40, 250, 190, glow('#FFFDF4/.95', '#FFFDF4/0')),
    plate(0, 130, 600, 70, 0, `fill="${fade('#2AA6C6', '#BFF2E2')}"`),
    `<path d="M-310 156Q0 112 310 156V220H-310Z" fill="${fade('#FFEBBE', '#EDB768')}" stroke="#FFFFFF" stroke-width="7"/>`,
    oval(0, 182, 140, 13, SHADOW, `opacity=".3" filter="${soft(5)}"`),
    ...[
      [-236, 178],
      [-196, 186],
      [-218, 166],
      [222, 182],
    ].map(([x, y]) => at({ x, y, scale: 0.52 }, lyingCoin())),
  ];
  // Rim and plate stay outside the clipped group: the clip would cut off the outer half of the
  // rim's stroke.
  const shapes = [
    `<clipPath id="frame">${frame('')}</clipPath><g clip-path="url(#frame)">${scene.join('')}</g>`,
    frame('fill="none" stroke="#D29C58" stroke-width="6"'),
    plate(0, -158, 276, 80, 40, 'fill="#FFFFFF" opacity=".7"'),
    plate(0, -159, 270, 74, 37, `fill="${fade('#083442', '#0F5468')}"`),
  ];
  return picture(600, 420, shapes.join(''));
}
