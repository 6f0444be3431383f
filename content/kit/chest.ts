/*
 * Draws a chest as SVG text, either shut in one drawing or open in two, lid and box. The shapes of
 * a drawing are joined in painting order, so later ones cover earlier ones. Without a `Candy` the
 * wood colours written here apply; with one, its lip and face take their place, while the gold and
 * the lock stay as they are.
 */
import type { Candy } from './colours';
import { at, fade, glow } from './draw';

/** The chest of bonus levels and big prizes, 102 wide: of bare wood, or painted. */

const GOLD = () => fade('#FFE99A', '#F3A321');
/**
 * Gives a list and not joined text: `chest` spreads it among its shapes, `openBox` hands it to
 * `at` to set it 7 lower.
 */
const LOCK = () => [
  `<rect x="-13" y="-16" width="26" height="28" rx="8" fill="${GOLD()}" stroke="#A8620F" stroke-width="2.5"/>`,
  '<path d="M0 -7a4.5 4.5 0 0 1 2.5 8l1.5 5h-8l1.5 -5a4.5 4.5 0 0 1 2.5 -8Z" fill="#7A4323"/>',
];

/**
 * Both plates start at y = -8, but the face is 44 high and the lip 50, so 6 units of lip show
 * below as the edge.
 */
function box(paint?: Candy): string {
  return [
    `<rect x="-46" y="-8" width="92" height="50" rx="10" fill="${paint?.lip ?? '#5B2F18'}"/>`,
    `<rect x="-46" y="-8" width="92" height="44" rx="9" fill="${fade(...(paint?.face ?? ['#D98A4B', '#9A5427']))}"/>`,
  ].join('');
}

export function chest(paint?: Candy): string {
  return [
    box(paint),
    `<path d="M-50 -4V-14C-50 -36 -38 -44 -24 -44H24C38 -44 50 -36 50 -14V-4Z" fill="${paint?.lip ?? '#6E3B1D'}"/>`,
    `<path d="M-50 -8V-16C-50 -37 -38 -45 -24 -45H24C38 -45 50 -37 50 -16V-8Z" fill="${fade(...(paint?.face ?? ['#E79B58', '#B96A33']))}"/>`,
    `<path d="M-33 -43.5H-21V36H-33ZM21 -43.5H33V36H21Z" fill="${GOLD()}"/>`,
    `<rect x="-51" y="-11" width="102" height="9" rx="4" fill="${GOLD()}"/>`,
    ...LOCK(),
    '<path d="M-42 -24C-41 -34 -36 -38 -28 -39" stroke="#FFFFFF" stroke-width="4" stroke-linecap="round" fill="none" opacity=".7"/>',
  ].join('');
}

/** Open, full of gold. The lid and the box are apart, so that the lid can swing. */
export function openLid(paint?: Candy): string {
  // The glow reaches down to y = 28, so a box painted after the lid covers its lower part.
  return [
    `<path d="M-50 -12L-44 -52C-42 -62 -34 -66 -24 -66H24C34 -66 42 -62 44 -52L50 -12Z" fill="${paint?.lip ?? '#6E3B1D'}"/>`,
    `<path d="M-45 -14L-40 -48C-38 -56 -32 -60 -24 -60H24C32 -60 38 -56 40 -48L45 -14Z" fill="${paint ? fade(paint.lip, paint.face[1]) : fade('#8A4A24', '#C07A42')}"/>`,
    '<path d="M-33 -60H-21L-22 -14H-36ZM33 -60H21L22 -14H36Z" fill="#D98A12"/>',
    `<ellipse cy="-14" rx="74" ry="42" fill="${glow('#FFF6C4', '#FFE680/.6@.5', '#FFE680/0')}"/>`,
    '<rect x="-46" y="-16" width="92" height="16" rx="7" fill="#55301C"/>',
  ].join('');
}

/**
 * The coins come first, since the rim from y = -12 to -3 has to hide their flat lower edge at -8.
 */
export function openBox(paint?: Candy): string {
  return [
    '<path d="M-40 -8C-38 -22 -24 -24 -18 -14C-12 -26 6 -26 12 -16C20 -24 36 -20 40 -8Z" fill="#FFC93A"/>',
    '<path d="M-34 -10a9 9 0 0 1 14 -4M-8 -12a10 10 0 0 1 16 -4M18 -10a9 9 0 0 1 14 -3" stroke="#FFF3AE" stroke-width="4" stroke-linecap="round" fill="none"/>',
    box(paint),
    `<path d="M-33 -8H-21V36H-33ZM21 -8H33V36H21Z" fill="${GOLD()}"/>`,
    `<rect x="-51" y="-12" width="102" height="9" rx="4" fill="${GOLD()}"/>`,
    at({ y: 7 }, ...LOCK()),
  ].join('');
}
