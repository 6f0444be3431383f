/*
 * Paints one scene in two formats, upright and wide, as a list of parts handed to `framed`. Each
 * format describes itself once in a layout, and the same object goes to the sky, the sea, the
 * landing stage and the frame, so that they agree on horizon and shore. What comes later in the
 * list covers what came before, so it runs from the distance to the things close by.
 */
import { UPRIGHT_SIZE, WIDE_SIZE } from '../beaches';
import { at } from '../draw';
import { type Decor, framed, LIGHTS, type Light, type SceneLayout, sea, sky } from '../scene';
import { kiteMast } from './fishKite';
import { basket, landingStage, net, rowingBoat } from './landingStage';
import type { Place } from './Place';
import { stiltHouse } from './stiltHouse';

/** A fishing village in the water, seen from its landing stage. Fish of cloth swim in the wind above it. */

const LIGHT: Light = {
  ...LIGHTS.morning,
  sky: ['#3FA9DD', '#93D8EA', '#FFF0D6'],
  sea: ['#4DBFBE', '#2FB3AE', '#63D0BA', '#9FE6CC'],
};

const UPRIGHT_SKY: readonly Decor[] = [
  { kind: 'cloud', x: 520, y: 292, size: 0.5 },
  { kind: 'hill', x: 430, size: 0.8 },
];

const WIDE_SKY: readonly Decor[] = [
  { kind: 'cloud', x: 900, y: 240, size: 0.8 },
  { kind: 'hill', x: 1000, size: 0.8 },
  { kind: 'hill', x: 1420, size: 0.88, mirrored: true },
];

export const village: Place = {
  upright() {
    const layout: SceneLayout = {
      ...UPRIGHT_SIZE,
      horizon: 405,
      shore: 1072,
      light: LIGHT,
      decor: UPRIGHT_SKY,
    };
    // The mast comes before the houses although its y of 470 is lower in the picture than theirs,
    // so a house that overlaps it hides it. The houses grow as they come nearer: 0.5 at y 446,
    // 0.84 at y 466.
    return framed(
      layout,
      sky(layout),
      sea(layout),
      at({ x: 322, y: 470 }, kiteMast(360)),
      at({ x: 226, y: 446, scale: 0.5 }, stiltHouse('rose', 'slope')),
      at({ x: 606, y: 446, scale: 0.5 }, stiltHouse('blue', 'slope')),
      at({ x: 78, y: 466, scale: 0.84 }, stiltHouse('white', 'slope')),
      at({ x: 744, y: 466, scale: 0.84 }, stiltHouse('yellow', 'gable')),
      landingStage(layout, 410),
      at({ x: 706, y: 1500, scale: 0.82 }, basket()),
      at({ x: 690, y: 1508, scale: 0.72 }, net()),
    );
  },
  wide() {
    const layout: SceneLayout = { ...WIDE_SIZE, horizon: 500, shore: 860, light: LIGHT, decor: WIDE_SKY };
    // Three rows of houses, far to near: about 0.7 at y 560, 0.95 at y 600, and 1.36 to 1.48
    // beyond y 700. A house moved to another row needs that row's scale and place in the list.
    return framed(
      layout,
      sky(layout),
      sea(layout),
      at({ x: 1618, y: 560, scale: 0.76 }, kiteMast(572)),
      at({ x: 438, y: 560, scale: 0.7 }, stiltHouse('blue', 'gable')),
      at({ x: 1964, y: 560, scale: 0.7 }, stiltHouse('blue', 'slope')),
      at({ x: 662, y: 600, scale: 0.95 }, stiltHouse('rose', 'slope')),
      at({ x: 1740, y: 600, scale: 0.95 }, stiltHouse('yellow', 'gable')),
      at({ x: 236, y: 726, scale: 1.48 }, stiltHouse('white', 'slope')),
      at({ x: 2150, y: 716, scale: 1.36 }, stiltHouse('rose', 'gable')),
      at({ x: 820, y: 815 }, rowingBoat()),
      landingStage(layout, 1200),
      at({ x: 1700, y: 1184, scale: 0.9 }, basket()),
      at({ x: 1682, y: 1195, scale: 0.8 }, net()),
    );
  },
};
