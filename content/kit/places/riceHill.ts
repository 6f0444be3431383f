/*
 * Stacks fields and earth walls into a terraced hill, returned as one SVG string. `riceHill` works
 * out the size and paint of a level and `step` draws it, starting with the lowest, so that a
 * higher level covers the back of the one below. The levels share one `dice` and take two numbers
 * apiece, which ties their shapes to that order.
 */
import { fade, round } from '../draw';
import { dice } from '../scene';
import { type Point, smooth } from './smooth';

const MIRROR = ['#D9F6F4', '#BDECF0', '#93D9E8'] as const;
const YOUNG = ['#D6F08E', '#A4DA68', '#7FC65C'] as const;

interface Step {
  x: number;
  y: number;
  width: number;
  depth: number;
  rise: number;
  paint: readonly string[];
}

/** One step of a hill: its earth wall, and on it a field with a grassy rim. */
function step({ x, y, width, depth, rise, paint }: Step, between: ReturnType<typeof dice>): string {
  // May be a fraction, and then the ripple does not meet itself after a full turn. The field's
  // outline starts and ends at the back, at -π / 2, where the next level covers the seam on all
  // but the top one.
  const bays = between(4, 6);
  const turn = between(0, 6);
  const edge = (angle: number, drop = 0): Point => {
    const bay = 1 + 0.07 * Math.sin(bays * angle + turn) + 0.04 * Math.sin(9 * angle + turn);
    return [x + Math.cos(angle) * width * bay, y + Math.sin(angle) * depth * bay + drop];
  };
  const arc = (from: number, to: number, drop = 0) =>
    Array.from({ length: 33 }, (_, index) => edge(from + ((to - from) * index) / 32, drop));
  const front = smooth(arc(-0.2, Math.PI + 0.2));
  // The front half let down by `rise`, then closed through the two ends at field height. The field
  // painted next hides that straight line.
  const wall = `${smooth(arc(0, Math.PI, rise))}L${edge(Math.PI).map(round).join(' ')}L${edge(0).map(round).join(' ')}Z`;
  return [
    `<path d="${wall}" fill="${fade('#5FB258', '#3C9159@.7', '#2A7A5A')}"/>`,
    `<path d="${smooth(arc(-Math.PI / 2, 1.5 * Math.PI))}Z" fill="${fade(...paint)}" stroke="#8ACB62" stroke-width="4"/>`,
    `<path d="${front}" fill="none" stroke="#6DBB52" stroke-width="${round(rise * 0.3)}" stroke-linecap="round"/>`,
    `<path d="${front}" fill="none" stroke="#D2F08C" stroke-width="${round(rise * 0.13)}" stroke-linecap="round" transform="translate(0 ${round(-rise * 0.09)})"/>`,
  ].join('');
}

/** A hill of so many steps, the middle of its top at 0, 0. */
export function riceHill(levels: number): string {
  const between = dice(5);
  return Array.from({ length: levels }, (_, index) => {
    const level = levels - 1 - index;
    // Level 2, for one, gets y = 62 + 3.6 = 65.6, a width of 92 + 104 + 16 = 212 and a depth of
    // 36. Levels 0, 2, 5, 8 and so on are green, the others pale blue.
    return step(
      {
        x: level * 9,
        y: level * 31 + level ** 2 * 0.9,
        width: 92 + level * 52 + level ** 2 * 4,
        depth: 20 + level * 8,
        rise: 15 + level * 1.4,
        paint: level % 3 === 2 ? YOUNG : level ? MIRROR : YOUNG,
      },
      between,
    );
  }).join('');
}
