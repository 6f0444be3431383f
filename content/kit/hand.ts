/*
 * Returns two pointers as strings of SVG shapes, a hand and an arrow, each with the spot it points
 * at in the origin, so that a caller only has to move them there. Both paint one outline several
 * times, and later layers cover earlier ones.
 */
import { at, fade } from './draw';

const HAND =
  'M-13 10C-13 -4 13 -4 13 10V62C16 54 36 54 37 66C41 59 59 60 60 72C64 66 80 69 80 82V112C80 146 62 164 34 164H18C-4 164 -16 154 -28 136L-50 100C-58 86 -42 74 -31 84L-13 102Z';

/** The hand that shows what to do. The tip of its finger is at 0, 0. */
export function hand(): string {
  return [
    `<path d="${HAND}" fill="#3C2D19" opacity=".22" transform="translate(0 12)"/>`,
    `<path d="${HAND}" fill="#B8703C" stroke="#B8703C" stroke-width="10" stroke-linejoin="round" transform="translate(0 3)"/>`,
    `<path d="${HAND}" fill="${fade('#FFFFFF', '#FFE9C2')}"/>`,
    '<path d="M13 62V92M37 68V94M60 76V96" stroke="#D9A866" stroke-width="5" stroke-linecap="round"/>',
    '<path d="M-6 14C-5 6 3 5 6 9" stroke="#FFFFFF" stroke-width="4" stroke-linecap="round" fill="none"/>',
    '<rect x="-8" y="150" width="74" height="34" rx="13" fill="#6B2A96"/>',
    '<rect x="-8" y="148" width="74" height="28" rx="13" fill="#A65BD6"/>',
  ].join('');
}

/** A thick arrow that points down; the tip is at 0, 0. */
export function arrow(): string {
  // The outline stops at y -8 since half of its stroke of 12 reaches 6 further: the light edge
  // ends at -2, and the brown layer, 5 lower, at 3.
  const shape =
    'M0 -8L-44 -58Q-50 -68 -38 -68H-20V-118Q-20 -128 -10 -128H10Q20 -128 20 -118V-68H38Q50 -68 44 -58Z';
  const edge = 'stroke-width="12" stroke-linejoin="round"';
  return at(
    {},
    `<path d="${shape}" fill="#B8620A" stroke="#B8620A" ${edge} transform="translate(0 5)"/>`,
    `<path d="${shape}" fill="#FFFDF4" stroke="#FFFDF4" ${edge}/>`,
    `<path d="${shape}" fill="${fade('#FFE680', '#F6A21B')}"/>`,
  );
}
