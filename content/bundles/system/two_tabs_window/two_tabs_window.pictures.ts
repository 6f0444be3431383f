/*
 * Draws two overlapping browser pages on a round sky, with a red cross badge at the lower left.
 * page() builds both from one drawing and takes only a colour and a cell, so a change to it alters
 * both pages alike.
 */
import { CANDY, type CandyName, SHADOW } from '../../../kit/colours';
import { at, fade, picture, soft } from '../../../kit/draw';
import { hollow, tile } from '../../../kit/letters';
import { SIGNS } from '../../../kit/signs';

const sky = `<circle r="128" fill="#D29C58"/><circle r="123" fill="${fade('#8FD8F2', '#E2F9EF')}"/>`;

/** A browser's page with its tab on top, and a row of the crossword in it. */
function page(colour: CandyName, cell: string): string {
  const { face, lip } = CANDY[colour];
  // At 54 apart the three cells stay within the dark field, which runs from x -90 to 90.
  const row = [-54, 0, 54].map((x) => at({ x, y: 14, scale: 0.54 }, cell));
  // Painted from back to front. The page covers the lower part of the tab, and the strip from y
  // -72 to -62 then hides the page's edge, at -68 to -64, so that tab and page look like one
  // piece.
  return [
    `<rect x="-102" y="-58" width="204" height="146" rx="22" fill="${SHADOW}" opacity=".3" filter="${soft(5)}"/>`,
    `<rect x="-86" y="-92" width="84" height="50" rx="16" fill="${lip}"/>`,
    `<rect x="-82" y="-88" width="76" height="50" rx="12" fill="${face[0]}"/>`,
    `<rect x="-104" y="-68" width="208" height="146" rx="22" fill="${lip}"/>`,
    `<rect x="-100" y="-64" width="200" height="134" rx="18" fill="${fade(...face)}"/>`,
    `<rect x="-82" y="-72" width="76" height="10" fill="${face[0]}"/>`,
    '<path d="M-66 -74H-24" stroke="#FFFFFF" stroke-width="7" stroke-linecap="round"/>',
    '<rect x="-88" y="-52" width="176" height="16" rx="8" fill="#FFFFFF" opacity=".7"/>',
    '<rect x="-90" y="-27" width="180" height="86" rx="12" fill="#0F5468"/>',
    ...row,
  ].join('');
}

/**
 * A list, since at() is given its shapes as separate arguments. The blurred shadow comes first and
 * the cross last.
 */
const badge = [
  `<circle cy="8" r="42" fill="${SHADOW}" opacity=".32" filter="${soft(4)}"/>`,
  '<circle r="44" fill="#FFFDF4"/>',
  `<circle r="40" fill="${CANDY.red.lip}"/>`,
  `<circle r="37" fill="${fade(...CANDY.red.face)}"/>`,
  SIGNS.cross,
];

/**
 * The sand page is painted before the blue one, which therefore overlaps it; the badge goes over
 * both.
 */
export default {
  illustration: picture(
    440,
    280,
    sky +
      at({ x: -78, y: -22, turn: -9 }, page('sand', hollow())) +
      at({ x: 76, y: 30, turn: 6 }, page('blue', tile())) +
      at({ x: -128, y: 66 }, ...badge),
  ),
};
