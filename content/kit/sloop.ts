/*
 * Builds a little boat as bare SVG shapes, for a caller to place, with one sail's colours chosen
 * by name.
 */
import { fade } from './draw';

const SAILS = { coral: ['#FF9A85', '#EC4B4B'], leaf: ['#A5E58C', '#37B36B'] } as const;

/** A small sailing boat, 60 high, its water line at 0, 0. */
export function sloop(foresail: keyof typeof SAILS): string {
  // The white water comes first, so that the hull, which dips 3 below the water line, covers its
  // upper edge.
  return [
    '<path d="M-26 2Q0 8 26 2" fill="none" stroke="#FFFFFF" stroke-width="3" stroke-linecap="round" opacity=".7"/>',
    `<path d="M2 -60Q24 -34 26 -14H2Z" fill="${fade('#FFFFFF', '#DCEAF4')}"/>`,
    `<path d="M-2 -52Q-6 -30 -20 -14H-2Z" fill="${fade(...SAILS[foresail])}"/>`,
    `<path d="M-28 -10H30Q26 3 16 3H-16Q-25 2 -28 -10Z" fill="${fade('#FFFDF4', '#C9DCE8')}"/>`,
  ].join('');
}
