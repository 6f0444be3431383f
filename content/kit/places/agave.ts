/*
 * Turns one leaf shape through two tables of turns, lengths and widths. Array order is paint
 * order: the darker back row comes first and the brighter front row lies over it.
 */
import { at, fade } from '../draw';

/** Thick, pointed leaves in a rosette, 0, 0 being its heart. About 320 wide and 220 high. */

type Leaf = readonly [turn: number, length: number, width: number];

const BEHIND: readonly Leaf[] = [
  [-8, 205, 30],
  [14, 190, 30],
  [-32, 190, 32],
  [38, 185, 32],
  [-58, 172, 32],
  [62, 168, 32],
];
/**
 * Outer leaves first, so the short middle one ends on top.
 */
const BEFORE: readonly Leaf[] = [
  [-82, 160, 30],
  [84, 158, 30],
  [-46, 150, 34],
  [50, 146, 34],
  [-20, 150, 34],
  [24, 142, 34],
  [2, 118, 34],
];

function leaf([turn, length, width]: Leaf, lit: string, shade: string, edge: string): string {
  // Pushes the tip towards the side the leaf leans to, so it droops: about -17.5 for turn -58 and
  // length 172.
  const bend = Math.sin((turn * Math.PI) / 180) * 0.12 * length;
  const side = (sign: 1 | -1) =>
    `M0 14C${sign * width * 0.7} 4 ${sign * width * 1.15} ${-length * 0.45} ${bend} ${-length}Q${bend * 0.2} ${-length * 0.5} 0 14Z`;
  // The half that faces up gets the light: the left one when the leaf leans right.
  const [left, right] = turn > 0 ? [lit, shade] : [shade, lit];
  return at(
    { turn },
    `<path d="${side(-1)}" fill="${fade(edge, left)}"/>`,
    `<path d="${side(1)}" fill="${fade(edge, right)}"/>`,
  );
}

export function agave(): string {
  return [
    ...BEHIND.map((one) => leaf(one, '#3C8C94', '#22667A', '#BFCFD6')),
    ...BEFORE.map((one) => leaf(one, '#62B3AC', '#2F8290', '#FFE3DC')),
  ].join('');
}
