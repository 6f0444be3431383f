import { type Decor, type Light, scene } from './scene';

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

/** Behind a level only the corners are dressed: the wheel and the board need the rest. */
export function levelBeach(light: Light, decor: readonly Decor[] = []): string {
  return scene({
    ...UPRIGHT_SIZE,
    light,
    decor: [
      ...UPRIGHT_SKY,
      { kind: 'palm', x: 900, y: 1200, height: 900, lean: -110, size: 1.05 },
      { kind: 'leaves', x: 8, y: 1590, size: 1.1 },
      { kind: 'leaves', x: 812, y: 1590, size: 1.1, mirrored: true },
      ...decor,
    ],
  });
}

export function wideLevelBeach(light: Light, decor: readonly Decor[] = []): string {
  return scene({ ...WIDE_SIZE, light, decor: [...WIDE_SKY, ...WIDE_PALMS, ...decor, ...WIDE_CORNERS] });
}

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
