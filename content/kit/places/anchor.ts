/*
 * Stacks SVG strings from back to front: a ground shadow, the leaning anchor cut off at the sand,
 * a mound over the cut, then the starfish. Exact overlap hides the joins, so the order of the
 * pieces matters.
 */
import { at, fade } from '../draw';

/** An anchor that leans in the sand with a starfish beside it. About 260 wide and 290 high, its foot at 0, 0. */

const IRON = ['#A9CBC8', '#5B858D', '#37596A'] as const;

/**
 * One arm is repeated every 72 degrees. The darker copy, 5 lower, shows as a thick edge, and the
 * circle fills the gap between the arms in the middle.
 */
const star = () => {
  const arm = '<path d="M-13 -8C-12 -30 -8 -44 0 -46C8 -44 12 -30 13 -8L0 6Z"/>';
  const arms = [0, 72, 144, 216, 288].map((turn) => at({ turn }, arm)).join('');
  return [
    `<g fill="#C9503F" transform="translate(0 5)">${arms}</g>`,
    `<g fill="#FF8A6B">${arms}<circle r="15"/></g>`,
    ...[0, 72, 144, 216, 288].map((turn) =>
      at({ turn }, '<circle cy="-14" r="3.6" fill="#FFD3B8"/><circle cy="-27" r="3" fill="#FFD3B8"/>'),
    ),
  ].join('');
};

/**
 * The clip sits outside the turned group, so the sand stays level while the iron leans by 24
 * degrees. That turn takes the right tip from y -16 to about 37, below the cut, and lifts the left
 * one to about -67.
 */
export function anchor(): string {
  return [
    '<ellipse cx="-4" cy="10" rx="150" ry="18" fill="#7F8F62" opacity=".4"/>',
    // The sand has covered one arm.
    '<clipPath id="sand-line"><path d="M-250 -300H250V-4Q100 2 0 6T-250 8Z"/></clipPath><g clip-path="url(#sand-line)">',
    at(
      { x: -10, y: 0, turn: 24 },
      `<path d="M-104 -62L-128 -16L-96 -28C-74 22 -40 44 0 44S74 22 96 -28L128 -16L104 -62L62 -38L76 -30C60 0 40 14 13 16V-176H-13V16C-40 14 -60 0 -76 -30L-62 -38Z" fill="${fade(...IRON)}"/>`,
      `<path d="M-5 -170V10" stroke="#D9EDE6" stroke-width="6" stroke-linecap="round" opacity=".7"/>`,
      `<circle cy="-206" r="24" fill="none" stroke="#5B858D" stroke-width="13"/>`,
      `<rect x="-84" y="-170" width="168" height="24" rx="12" fill="${fade('#D19B6B', '#8A5A42')}"/>`,
      '<path d="M-20 -214C-60 -230 -70 -180 -40 -150S20 -110 -14 -84S-40 -40 -4 -30" fill="none" stroke="#A88458" stroke-width="13" stroke-linecap="round"/>',
      '<path d="M-20 -216C-60 -232 -70 -182 -40 -152S20 -112 -14 -86S-40 -42 -4 -32" fill="none" stroke="#EBD3A2" stroke-width="7" stroke-linecap="round" stroke-dasharray="9 6"/>',
    ),
    '</g>',
    `<path d="M-34 14C-16 -8 14 -18 44 -16C84 -26 128 -12 146 14Q60 26 -34 14Z" fill="${fade('#F6F1CE', '#DCDBAA')}"/>`,
    at({ x: -96, y: 34, turn: 14, scale: [0.95, 0.75] }, star()),
  ].join('');
}
