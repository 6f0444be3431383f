/*
 * Composes a lagoon for two canvas sizes from the same parts. Each scene fills in a layout, which
 * the sky and the water read, and then lists its pieces from far to near, since later strings
 * cover earlier ones. The helpers return markup in scene coordinates, while boats and fish are
 * scaled by hand to suit their distance. The horizon is written again in the atolls and in the
 * vanishing point of the pier, so these numbers must move together.
 */
import { UPRIGHT_SIZE, WIDE_SIZE } from '../beaches';
import { at, fade, once, round } from '../draw';
import { thicket } from '../jungle';
import { crown } from '../palms';
import { dice, framed, LIGHTS, type Light, type SceneLayout, sky } from '../scene';
import { ripples } from '../water';
import { canoe, outrigger } from './outrigger';
import type { Place } from './Place';
import { pier } from './pier';

/** A lagoon so clear that its bed is seen, with a pier and the boats of the islanders. */

const CLEAR: Light = {
  ...LIGHTS.morning,
  sky: ['#4CC3E2', '#9FE4E6', '#FFF4D2'],
  sun: '#FFFBE0',
};

/** From the horizon to the lower edge. Near the player the sun plays on the bed. */
function water({ width, height, horizon }: SceneLayout): string {
  const between = dice(3);
  const deep = height - horizon;
  // One glint for each 12000 square units of water, so both canvases look equally busy: 820 by
  // 1394 gives 95.
  const glints = Array.from({ length: Math.round((width * deep) / 12000) }, () => {
    // A share of the way from the horizon, 0, to the lower edge, 1. Stopping at 0.72 keeps the
    // glints off the nearest water, where the bed shows. Length and thickness grow with it: at 0.5
    // the length is 69 before the random factor.
    const depth = between(0.03, 0.72);
    const length = (24 + 90 * depth) * between(0.7, 1.2);
    return `<rect x="${round(between(-30, width))}" y="${round(horizon + depth * deep)}" width="${round(length)}" height="${round(2 + 5 * depth)}" rx="3"/>`;
  });
  // The net covers the lower 62 percent. It is asked for at twice that height and then halved,
  // which flattens its meshes as if seen at a slant. With 1394 of water it is about 864 high,
  // centred near y 1192.
  const bed = deep * 0.62;
  const net = ripples(width, 2 * bed, 150);
  return [
    `<rect y="${horizon}" width="${width}" height="${deep}" fill="${fade('#1FA3BC', '#2DBEC6@.14', '#5CD6CB@.42', '#A5EDD6@.75', '#D9F7DF')}"/>`,
    at(
      { x: width / 2, y: height - bed / 2, scale: [1, 0.5] },
      `<path d="${net}" fill="${fade('#1FA8A8/0', '#1FA8A8/.05@.3', '#1FA8A8/.17')}"/>`,
    ),
    `<g fill="#FFFFFF" opacity=".3">${glints.join('')}</g>`,
  ].join('');
}

/** The rim of the lagoon far out: a strip of sand under palms. */
function atoll(x: number, y: number, width: number, palms: readonly number[]): string {
  const between = dice(width);
  const half = width / 2;
  // The sand reaches only half way to its control point, so its crest is 9 above `y`. The thicket
  // comes last and hides the feet of palms behind it.
  return [
    `<path d="M${x - half} ${y + 4}Q${x} ${y - 22} ${x + half} ${y + 4}Z" fill="#FBE9BE"/>`,
    ...palms.map((place, index) => {
      // `place` runs from -1 to 1 across the strip, and the heights repeat as 74, 92, 110. With x
      // 60 and width 300, place -0.6 puts the foot at -30.
      const [foot, height] = [x + place * half, 74 + (index % 3) * 18];
      // Palms lean away from the middle, more so near the ends. The crown uses the same shift, so
      // it stays on its trunk.
      const lean = place * 16;
      return (
        `<path d="M${foot - 4} ${y - 6}Q${foot} ${y - height / 2} ${foot + lean - 2} ${y - height}h5Q${foot + 6} ${y - height / 2} ${foot + 4} ${y - 6}Z" fill="#A97650"/>` +
        at({ x: foot + lean, y: y - height, scale: 0.23 }, once('crown', crown))
      );
    }),
    `<path d="${thicket(
      [x - half * 0.8, y, x - half * 0.3, y - 26, x + half * 0.4, y - 22, x + half * 0.82, y],
      20,
      y,
      between,
    )}" fill="${fade('#5DBE86', '#2F9C7C')}"/>`,
  ].join('');
}

/** Their heads to the upper left. */
function shoal(x: number, y: number, scale = 1): string {
  // Drawn head up, then turned 58 degrees to the left.
  const fish = (dx: number, dy: number, size: number) =>
    at(
      { x: dx, y: dy, turn: -58, scale: size },
      '<path d="M0 -34C13 -20 12 8 3 24L14 42Q0 36 -14 42L-3 24C-12 8 -13 -20 0 -34Z"/>',
    );
  // The opacity belongs to the group, so fish that overlap do not darken each other.
  return at(
    { x, y, scale },
    `<g fill="#168F98" opacity=".42">${fish(0, 0, 1)}${fish(62, -20, 0.8)}${fish(48, 34, 0.9)}${fish(112, 14, 0.75)}${fish(-14, 50, 0.7)}</g>`,
  );
}

function upright(): string {
  // Both atolls run past the sides of the canvas, and the pier ends at 1640, 16 below the lower
  // edge, so no end of it shows.
  const layout: SceneLayout = {
    ...UPRIGHT_SIZE,
    horizon: 230,
    light: CLEAR,
    decor: [{ kind: 'cloud', x: 600, y: 140, size: 0.4 }],
  };
  return framed(
    layout,
    sky(layout),
    water(layout),
    atoll(60, 230, 300, [-0.6, -0.2, 0.16, 0.6]),
    atoll(800, 230, 210, [-0.5, 0.1]),
    at({ x: 300, y: 246, scale: 0.16 }, outrigger('straw')),
    at({ x: 612, y: 241, scale: 0.13 }, outrigger('ivory')),
    at({ x: 452, y: 262, scale: 0.28 }, outrigger()),
    pier({
      vanishing: [190, 230],
      near: [-90, 250, 1430],
      far: 520,
      bottom: 1640,
      board: 74,
      posts: [560, 630, 720, 810],
    }),
    shoal(654, 1262, 0.85),
    at({ x: 690, y: 1452, scale: 0.56, turn: 58 }, canoe()),
  );
}

function wide(): string {
  const layout: SceneLayout = {
    ...WIDE_SIZE,
    horizon: 470,
    light: CLEAR,
    decor: [
      { kind: 'cloud', x: 1180, y: 190, size: 0.8 },
      { kind: 'cloud', x: 2040, y: 270, size: 0.7 },
    ],
  };
  return framed(
    layout,
    sky(layout),
    water(layout),
    atoll(284, 470, 490, [-0.7, -0.36, -0.02, 0.32, 0.64]),
    atoll(2200, 470, 420, [-0.6, -0.1, 0.3]),
    at({ x: 2186, y: 536, scale: 0.3 }, outrigger('straw')),
    at({ x: 2300, y: 502, scale: 0.22 }, outrigger('ivory')),
    at({ x: 1980, y: 664, scale: 0.5 }, outrigger()),
    pier({
      vanishing: [800, 470],
      near: [-50, 840, 1250],
      far: 600,
      bottom: 1350,
      board: 90,
      posts: [630, 680, 750, 860, 1080],
    }),
    shoal(1935, 1105, 1.05),
    at({ x: 1680, y: 1116, scale: 0.8, turn: 62 }, canoe()),
  );
}

export const lagoon: Place = { upright, wide };
