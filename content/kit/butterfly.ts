import type { Bone, Key, Motion, Pair, Slot } from '../../tools/packer/skeleton';
import { at, fade, glow, picture, round } from './draw';

const RIM = `fill="${fade('#8A3FBF', '#4B1F78')}" stroke="#FFF3D2" stroke-width="2.4" stroke-linejoin="round"`;
const dot = (x: number, y: number, radius: number, colour = '#FFF6DC') =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${colour}"/>`;

/** The right pair of wings; the hinge is at 0, 0. Their light edge keeps them apart from a dark cell. */
const WINGS = [
  `<path d="M0 0C14 -4 38 2 39 19C40 33 28 42 18 39C7 36 1 20 0 0Z" ${RIM}/>`,
  `<path d="M6 6C16 4 32 8 32 20C32 28 26 33 20 31C12 29 7 18 6 6Z" fill="${fade('#FF9F2E', '#F2571F')}"/>`,
  `<path d="M0 2C2 -20 18 -42 37 -42C50 -42 49 -26 45 -15C40 0 20 6 0 2Z" ${RIM}/>`,
  `<path d="M6 -3C9 -18 20 -34 33 -35C39 -35 39 -26 36 -18C32 -7 20 -2 6 -3Z" fill="${fade('#FFD95A', '#FF7A1F')}"/>`,
  '<path d="M7 -4L31 -28M15 -11L33 -14M7 7L24 25" fill="none" stroke="#C2451A" stroke-width="1.5" stroke-linecap="round" opacity=".55"/>',
  '<path d="M14 -18Q21 -30 30 -31" fill="none" stroke="#FFFFFF" stroke-width="2.4" stroke-linecap="round" opacity=".7"/>',
  dot(42.5, -33, 2.2),
  dot(42.5, -25, 1.8),
  dot(40, -17.5, 1.4),
  dot(34.5, 26, 1.5),
  dot(29, 33, 1.9),
].join('');

const FEELER = `<path d="M1.5 -20Q4 -32 10 -36" fill="none" stroke="#4B1F78" stroke-width="2.2" stroke-linecap="round"/>${dot(10.5, -36.5, 2.8, '#FFB42E')}`;

const BODY = [
  FEELER,
  at({ scale: [-1, 1] }, FEELER),
  `<path d="M0 -14C7 -14 6.5 4 4.5 16Q3 27 0 27Q-3 27 -4.5 16C-6.5 4 -7 -14 0 -14Z" fill="${fade('#7B35AD', '#3D1763')}"/>`,
  `<circle cy="-16" r="6.5" fill="${glow('#8F48C2', '#4B1F78')}"/>`,
  '<path d="M-1.5 -7V8" stroke="#FFFFFF" stroke-width="1.8" stroke-linecap="round" opacity=".4"/>',
].join('');

/** The sign of the kings cup, in a box of 100. */
export const BUTTERFLY = WINGS + at({ scale: [-1, 1] }, WINGS) + BODY;

/** The two pictures of a butterfly that is `size` wide and beats its wings. */
export function butterflyParts(size: number) {
  const part = (x: number, width: number, shapes: string) =>
    picture((size * width) / 100, size * 0.9, shapes, { x, y: -45, width, height: 90 });
  return { butterfly_wings_png: part(-2, 52, WINGS), butterfly_body_png: part(-15, 30, BODY) };
}

/** Bones and slots of a butterfly made of parts that are `size` wide. Its wings are `<name>Left` and `<name>Right`. */
export function rigButterfly(name: string, size: number, bone: Bone = {}) {
  const [left, right] = [`${name}Left`, `${name}Right`];
  const wings: Pick<Slot, 'picture' | 'at'> = { picture: 'butterfly_wings_png', at: [0.24 * size, 0] };
  const bones: Record<string, Bone> = {
    [name]: bone,
    [left]: { parent: name, scale: [-1, 1] },
    [right]: { parent: name },
  };
  const slots: Record<string, Slot> = {
    [left]: { ...wings, bone: left },
    [right]: { ...wings, bone: right },
    [name]: { bone: name, picture: 'butterfly_body_png' },
  };
  return { bones, slots };
}

interface Beats {
  from?: number;
  count: number;
  /** Duration of one beat. */
  seconds: number;
  /** The part of their width to which the wings fold. */
  fold?: number;
}

/** Runs of wing beats, and the rest after them up to `until`. */
export function beatWings(name: string, runs: Beats[], until?: number): Record<string, Motion> {
  const scale = runs.flatMap(({ from = 0, count, seconds, fold = 0.3 }) =>
    Array.from({ length: 2 * count + 1 }, (_, half): Key<Pair> => {
      return [round(from + (half * seconds) / 2), half % 2 ? [fold, 1.06] : [1, 1]];
    }),
  );
  if (until) scale.push([until, [1, 1]]);
  return { [`${name}Left`]: { scale }, [`${name}Right`]: { scale } };
}

/** Keys at even steps over so many seconds. */
export function spread<T>(seconds: number, ...values: T[]): Key<T>[] {
  return values.map((value, index) => [round((index * seconds) / (values.length - 1)), value]);
}

/** A butterfly that hovers in a figure of eight; `seconds` is a multiple of 0.8. */
export function hover(name: string, seconds: number, reach: number): Record<string, Motion> {
  const [x, y] = [reach, Math.abs(reach) * 0.7];
  const move = spread<Pair>(seconds, [0, 0], [x, y], [x, -y / 2], [-x, y], [-x, -y / 2], [0, 0]);
  return {
    [name]: { move, turn: spread(seconds, 0, -8, 4, 9, -4, 0) },
    ...beatWings(name, [{ count: Math.round(seconds / 0.8), seconds: 0.8, fold: 0.45 }]),
  };
}
