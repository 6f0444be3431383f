import { at, fade } from './draw';
import { leaningPalm } from './palms';
import { type Decor, type Light, lit, scene } from './scene';
import { sloop } from './sloop';

/**
 * The beach in the two formats that cover every screen. A screen cuts off what sticks out: up to 80 at the top
 * and bottom or 35 at the sides of the upright one, up to 140 or 310 of the wide one.
 */

export const UPRIGHT_SKY: readonly Decor[] = [
  { kind: 'cloud', x: 150, y: 330, size: 0.9 },
  { kind: 'cloud', x: 560, y: 210, size: 0.75 },
  { kind: 'hill', x: 690, size: 0.85 },
  { kind: 'hill', x: 70, size: 1.15 },
];

export const WIDE_SKY: readonly Decor[] = [
  { kind: 'cloud', x: 560, y: 170, size: 0.9 },
  { kind: 'cloud', x: 1700, y: 240, size: 0.8 },
  { kind: 'hill', x: 1780, size: 0.88 },
  { kind: 'hill', x: 1560, size: 0.7, mirrored: true },
  { kind: 'hill', x: 640, size: 1.6 },
];

export const UPRIGHT_SIZE = { width: 820, height: 1624, horizon: 760, shore: 1075, scale: 1.15 };
export const WIDE_SIZE = { width: 2400, height: 1334, horizon: 560, shore: 860, scale: 0.8 };

/** The end of the bay: its waterline meets the right edge of a picture at 0, 0. */
function headland(light: Light): string {
  const { hills, sand, foam } = light;
  return [
    `<path d="M20 0V-132C-20 -150 -66 -128 -84 -98C-120 -104 -150 -84 -160 -58C-196 -56 -220 -34 -236 0Z" fill="${fade(hills[3], hills[2])}"/>`,
    `<path d="M20 18V-20C-70 -34 -190 -30 -300 10Q-140 20 20 18Z" fill="${fade(...sand)}"/>`,
    `<path d="M-316 12Q-150 26 20 20" fill="none" stroke="${foam}" stroke-width="6" stroke-linecap="round"/>`,
    at({ x: -70, y: -12 }, lit(light, leaningPalm())),
  ].join('');
}

/** Behind a level all stands above the board or in the corners: the wheel and the word need the rest. */
export function levelBeach(light: Light, decor: readonly Decor[] = []): string {
  const layout = {
    ...UPRIGHT_SIZE,
    horizon: 395,
    light,
    decor: [
      { kind: 'cloud', x: 120, y: 290, size: 0.8 },
      { kind: 'hill', x: 120, size: 1 },
      { kind: 'leaves', x: 812, y: 1590, size: 1.1, mirrored: true },
      ...decor,
    ] as const,
  };
  return scene(layout, {
    back: at({ x: 820, y: 420 }, headland(light)) + at({ x: 104, y: 412, scale: 0.9 }, sloop('leaf')),
  });
}

export function wideLevelBeach(light: Light, decor: readonly Decor[] = []): string {
  const layout = { ...WIDE_SIZE, light, decor: [...WIDE_SKY, ...WIDE_LEVEL, ...decor] };
  return scene(layout, { back: at({ x: 1580, y: 800, scale: 1.4 }, sloop('leaf')) });
}

/** Phones show the crowns whole, and a square screen no tip of them at its edges. */
const WIDE_LEVEL: readonly Decor[] = [
  { kind: 'palm', x: 670, y: 930, height: 380, lean: 30, size: 0.72 },
  { kind: 'palm', x: 228, y: 985, height: 545, lean: 46, size: 1.15 },
  { kind: 'palm', x: 2166, y: 970, height: 530, lean: -44, size: 1.15 },
  { kind: 'leaves', x: 2290, y: 1320, size: 1.55, mirrored: true },
  { kind: 'hibiscus', x: 2210, y: 1140, size: 1.3 },
];

export const WIDE_PALMS: readonly Decor[] = [
  { kind: 'palm', x: 600, y: 935, height: 460, lean: 40, size: 0.85 },
  { kind: 'palm', x: 370, y: 980, height: 760, lean: -40, size: 1.25 },
  { kind: 'palm', x: 2010, y: 960, height: 720, lean: 50, size: 1.2 },
];

/** A square screen cuts them off: no tip may be left over at its edges. */
const WIDE_CORNERS: readonly Decor[] = [
  { kind: 'leaves', x: 210, y: 1320, size: 1.2 },
  { kind: 'leaves', x: 2190, y: 1320, size: 1.2, mirrored: true },
  { kind: 'hibiscus', x: 2160, y: 1155, size: 1.3 },
];

/** Behind the map there is room for palms on both sides. */
export function mapBeach(light: Light): string {
  return scene({
    ...UPRIGHT_SIZE,
    light,
    decor: [
      ...UPRIGHT_SKY,
      { kind: 'cloud', x: 730, y: 420, size: 0.6 },
      { kind: 'palm', x: 70, y: 1200, height: 420, lean: -30, size: 1 },
      { kind: 'palm', x: 760, y: 1180, height: 360, lean: 30, size: 0.95 },
      { kind: 'leaves', x: 8, y: 1590, size: 1.1 },
      { kind: 'leaves', x: 812, y: 1590, size: 1.1, mirrored: true },
      { kind: 'hibiscus', x: 730, y: 1490, size: 1 },
      // Beside the button.
      { kind: 'shell', x: 146, y: 1312, size: 0.8 },
      { kind: 'crab', x: 726, y: 1290, size: 0.9 },
    ],
  });
}

export function wideMapBeach(light: Light): string {
  const boat: Decor[] = [
    { kind: 'sailboat', x: 1620, y: 690, size: 0.9 },
    { kind: 'island', x: 800, y: 700, size: 1.1 },
    { kind: 'shell', x: 700, y: 1120, size: 0.8 },
    { kind: 'crab', x: 1740, y: 1130, size: 0.9 },
  ];
  return scene({ ...WIDE_SIZE, light, decor: [...WIDE_SKY, ...WIDE_PALMS, ...boat, ...WIDE_CORNERS] });
}
