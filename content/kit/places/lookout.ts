/*
 * Draws the near ground as SVG strings: grass that fills the picture from `shore` down, and a
 * flowering cushion to set upon it. Both functions scatter blades with a `dice` of their own, so
 * the draws of one leave the other alone. The order of the draws shapes the result, and strings
 * joined later cover earlier ones.
 */
import { at, fade, once, round } from '../draw';
import { dice, type SceneLayout } from '../scene';

/** The top of a cliff, as one stands on it: dry grass as far as its edge, and thrift. */

export function lookout({ width, height, shore }: SceneLayout): string {
  const between = dice(9);
  let edge = `M-20 ${shore}`;
  // Waves of 270 bulge up and down by turns, ending 5 lower and then 5 higher, so the edge does
  // not drift from `shore`. The last may run past the right side: at a width of 600 they start at
  // -20, 250 and 520 and end at 790.
  for (let x = -20, isUp = true; x < width; x += 270, isUp = !isUp) {
    edge += `q135 ${isUp ? -20 : 18} 270 ${isUp ? 5 : -5}`;
  }
  /** Tufts of three, which the wind bends to the right. */
  const tufts = (count: number, top: number, bottom: number, tall: number) => {
    let path = '';
    // `count` may be a fraction, which in effect rounds up: 34.6 gives 35 tufts.
    for (let index = 0; index < count; index++) {
      const [x, y] = [between(-10, width), between(top, bottom)];
      for (const lean of [0.1, 0.5, 0.95]) {
        const size = tall * between(0.7, 1.1) * (1.15 - lean * 0.4);
        path += `M${round(x + lean * 9)} ${round(y)}q${round(size * lean * 0.2)} ${round(-size * 0.6)} ${round(size * lean)} ${round(-size)}`;
      }
    }
    return path;
  };
  const stroke = (path: string, paint: string, opacity: number) =>
    `<path d="${path}" fill="none" stroke="${paint}" stroke-width="4" stroke-linecap="round" opacity="${opacity}"/>`;
  const area = (width * (height - shore)) / 1000;
  // The first tufts come before the ground, which hides their roots and lets the tips stand out
  // above the edge.
  return [
    stroke(tufts(width / 26, shore + 4, shore + 16, 26), '#B9C765', 1),
    `<path d="${edge}V${height + 10}H-20Z" fill="${fade('#FBEFB4', '#E6E38E@.35', '#A9D077')}"/>`,
    stroke(tufts(area / 11, shore + 60, height, 26), '#8FB552', 0.5),
    stroke(tufts(area / 11, shore + 60, height, 26), '#FFFBD0', 0.65),
  ].join('');
}

/** A cushion of pink flowers, 230 wide, its foot at 0, 0. */
export function thrift(): string {
  const between = dice(4);
  let blades = '';
  for (let index = 0; index < 60; index++) {
    const x = between(-106, 106);
    // Blades shrink towards the sides, to 0.61 of their height at x = 106, and lean outwards,
    // which makes a dome.
    const [lean, tall] = [x * 0.3 + between(-8, 8), between(30, 58) * (1 - (x / 170) ** 2)];
    blades += `M${round(x)} ${round(between(-14, 10))}q${round(lean * 0.3)} ${round(-tall / 2)} ${round(lean)} ${round(-tall)}`;
  }
  const stems = FLOWERS.map(([x, y]) => `M${round(x * 0.55)} 0Q${round(x * 0.6)} ${y / 2} ${x} ${y}`);
  return [
    '<ellipse cy="4" rx="124" ry="15" fill="#6E8B3C" opacity=".4"/>',
    `<path d="M-104 6C-124 -24 -62 -50 0 -50C62 -50 124 -24 104 6Q0 18 -104 6Z" fill="${fade('#5DBB74', '#2F8F66')}"/>`,
    `<path d="${stems.join('')}" fill="none" stroke="#3C9A62" stroke-width="5" stroke-linecap="round"/>`,
    `<path d="${blades}" fill="none" stroke="#8BDD7A" stroke-width="4" stroke-linecap="round" opacity=".8"/>`,
    ...FLOWERS.map(([x, y, scale]) => at({ x, y, scale }, once('thrift', flower))),
  ].join('');
}

/**
 * Read when `thrift` runs, so nothing may call that function before this module has loaded this
 * far.
 */
const FLOWERS: readonly [x: number, y: number, size: number][] = [
  [-84, -78, 0.85],
  [66, -112, 0.9],
  [-38, -120, 1],
  [18, -88, 1.1],
  [98, -66, 0.8],
];

/**
 * Eight petals at 45 degrees, an even number, so the two pinks still alternate where the circle
 * closes.
 */
const flower = () =>
  [
    `<circle r="22" fill="${fade('#FFB3D1', '#EC5F9A')}"/>`,
    ...Array.from({ length: 8 }, (_, index) =>
      at(
        { turn: 45 * index },
        `<ellipse cy="-16" rx="8.5" ry="9" fill="${index % 2 ? '#F77FB0' : '#FF9CC4'}"/>`,
      ),
    ),
    '<circle cy="-3" r="12" fill="#FFC4DC"/><circle cx="-4" cy="-7" r="3.5" fill="#FFFFFF" opacity=".8"/>',
  ].join('');
