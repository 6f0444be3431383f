/*
 * Builds one cliff scene in two formats, each a `framed` call that takes a layout and a list of
 * SVG strings. The layout goes to the sky, the sea and the ground at one's feet, while the things
 * between them have coordinates written by hand for that format. The strings run from far to near,
 * so their order matters wherever two shapes overlap.
 */
import { UPRIGHT_SIZE, WIDE_SIZE } from '../beaches';
import { at } from '../draw';
import { type Decor, dice, framed, LIGHTS, type Light, type SceneLayout, sea, sky } from '../scene';
import { sloop } from '../sloop';
import { cliff, surf } from './cliffs';
import { cottage, lightTower } from './lightTower';
import { lookout, thrift } from './lookout';
import type { Place } from './Place';

/** White cliffs above a deep sea, with a lighthouse at their end. The eye stands on a cliff, too. */

const LIGHT: Light = {
  ...LIGHTS.noon,
  sky: ['#1F8BDD', '#6CC3F2', '#DDF4FD'],
  sea: ['#2F86CC', '#2283CA', '#34AAD6', '#74D3DE'],
};

/**
 * Its wings span 80 units about the point between them, so a `scale` of 0.46 gives a bird about 37
 * wide.
 */
const gull = (x: number, y: number, scale: number) =>
  at(
    { x, y, scale },
    '<path d="M-40 -10C-28 -20 -12 -16 0 0C12 -16 28 -20 40 -10C26 -12 12 -4 3 10Q0 13 -3 10C-12 -4 -26 -12 -40 -10Z" fill="#FFFFFF"/>',
    '<path d="M-40 -10Q-33 -15 -26 -16L-28 -11ZM40 -10Q33 -15 26 -16L28 -11Z" fill="#5E7F99"/>',
  );

const UPRIGHT_SKY: readonly Decor[] = [
  { kind: 'cloud', x: 120, y: 320, size: 0.75 },
  { kind: 'cloud', x: 590, y: 268, size: 0.45 },
];

const WIDE_SKY: readonly Decor[] = [
  { kind: 'cloud', x: 690, y: 220, size: 0.9 },
  { kind: 'cloud', x: 2010, y: 290, size: 0.7 },
];

export const lighthouse: Place = {
  upright() {
    const layout: SceneLayout = {
      ...UPRIGHT_SIZE,
      horizon: 392,
      shore: 1078,
      light: LIGHT,
      decor: UPRIGHT_SKY,
    };
    const between = dice(3);
    // The upper edge of the cliff, from left to right. The buildings are set against it by hand:
    // the tower's 446, 344 lies 6 below the edge there, and the cliff follows it in the list. Move
    // a point and the buildings must follow.
    const top = [
      [322, 362],
      [340, 346],
      [410, 338],
      [500, 338],
      [570, 336],
      [630, 320],
      [690, 306],
      [780, 304],
      [840, 290],
    ] as const;
    return framed(
      layout,
      sky(layout),
      sea(layout),
      at({ x: 92, y: 414, scale: 0.8 }, sloop('coral')),
      gull(262, 240, 0.46),
      gull(336, 222, 0.34),
      at({ x: 446, y: 344, scale: 0.63 }, lightTower()),
      at({ x: 734, y: 312, scale: 0.56 }, cottage()),
      cliff({ top, foot: 424, step: 44, turf: 13 }, between),
      surf(308, 830, 424, 5),
      lookout(layout),
      at({ x: 692, y: 1506, scale: 0.72 }, thrift()),
    );
  },
  wide() {
    const layout: SceneLayout = { ...WIDE_SIZE, horizon: 520, shore: 862, light: LIGHT, decor: WIDE_SKY };
    // Both cliffs draw from this one, the headland first, so a change to the headland can also
    // reshape the stack.
    const between = dice(8);
    const headland = [
      [1690, 470],
      [1714, 444],
      [1790, 430],
      [1880, 432],
      [1990, 430],
      [2060, 408],
      [2120, 376],
      [2240, 330],
      [2440, 250],
    ] as const;
    const stack = [
      [344, 468],
      [362, 440],
      [424, 426],
      [484, 436],
      [506, 462],
    ] as const;
    // `surf` repeats the `foot` of the cliff before it, 640 and then 600, and the two have to move
    // together.
    return framed(
      layout,
      sky(layout),
      sea(layout),
      at({ x: 250, y: 690, scale: 1.5 }, sloop('coral')),
      gull(300, 350, 0.8),
      gull(384, 310, 0.55),
      at({ x: 1802, y: 440, scale: 0.8 }, lightTower()),
      at({ x: 1994, y: 426, scale: 0.84 }, cottage()),
      cliff({ top: headland, foot: 640, step: 80, turf: 22 }, between),
      surf(1658, 2440, 640, 9),
      cliff({ top: stack, foot: 600, step: 60, turf: 18 }, between),
      surf(320, 530, 600, 8),
      lookout(layout),
      at({ x: 1730, y: 1196 }, thrift()),
      at({ x: 2250, y: 1186, scale: [-1.2, 1.2] }, thrift()),
    );
  },
};
