/*
 * Draws a wrapped gift as SVG text: the body, the lid with its bow, and what shows inside. All
 * three share one origin near the seam, so they fit together without being moved. The lid overlaps
 * the body and has to be painted after it, as `giftBox` does before it scales the pair to the
 * height asked for.
 */
import { LEAF } from './coin';
import { CANDY, type Candy } from './colours';
import { at, fade, plate, round, sweep } from './draw';

export interface Wrapping {
  paper: Candy;
  ribbon: Candy;
}

/** That of small prizes, with the leaf of the coins. The daily gift is woven. */
const GOLD: Wrapping = { paper: { face: ['#FFDB5E', '#F6A31E'], lip: '#AD5A0C' }, ribbon: CANDY.red };

/** Pressed into the gold paper. */
const leaf = (side: number) =>
  at(
    { x: 47 * side, y: 52, turn: 16 * side, scale: 0.86 },
    `<path d="${LEAF}" fill="#C97A10" opacity=".5" transform="translate(0 -2.5)"/>`,
    `<path d="${LEAF}" fill="${fade('#F6B032', '#FFD460')}"/>`,
    '<path d="M0 33V-20M0 14L-9 5M0 14L9 5M0 3L-10 -7M0 3L10 -7" stroke="#E8951C" stroke-width="3.4" stroke-linecap="round" fill="none"/>',
  );

/**
 * The lip shows 3 units on either side of the face. The light stripe lies left of the middle, at x
 * = -9.5 for a ribbon 42 wide.
 */
const band = ({ face, lip }: Candy, y: number, width: number, height: number) =>
  [
    plate(0, y, width, height, 0, `fill="${lip}"`),
    plate(0, y, width - 6, height, 0, `fill="${fade(...face)}"`),
    plate(-width / 4 + 1, y, 4, height, 0, 'fill="#FFFFFF" opacity=".35"'),
  ].join('');

/** Square above, where the lid lies. */
const wall = (inset: number, bottom: number, paint: string) => {
  // The corner shrinks along with the side, so that an inner wall keeps an even rim: an inset of
  // 2.5 gives x = 72.5 and a radius of 13.5. The inset must stay below 16.
  const [x, radius] = [75 - inset, 16 - inset];
  return `<path d="M${-x} 2H${x}V${bottom - radius}Q${x} ${bottom} ${x - radius} ${bottom}H${radius - x}Q${-x} ${bottom} ${-x} ${bottom - radius}Z" fill="${paint}"/>`;
};

/** 150 x 92 below the lid. */
export function giftBody({ paper, ribbon } = GOLD, isSmall = false): string {
  const { face, lip } = paper;
  // Leaves appear only if the paper is the very object in `GOLD`; a copy with equal colours gets
  // none. The dark sides are painted over the leaves, and the lid's shadow comes after the ribbon
  // so that it falls on that too.
  return [
    wall(0, 94, lip),
    wall(2.5, 87, fade(...face)),
    ...(paper === GOLD.paper && !isSmall ? [leaf(-1), leaf(1)] : []),
    wall(2.5, 87, sweep(`${lip}/.4`, `${lip}/0@.13`, `${lip}/0@.87`, `${lip}/.4`)),
    band(ribbon, 44.5, 42, 85),
    plate(0, 18, 145, 28, 0, `fill="${fade('#5A2A08/.55', '#5A2A08/0')}"`),
    plate(0, 3.5, 145, 3, 0, 'fill="#FFFFFF" opacity=".6"'),
  ].join('');
}

/** Hangs over the lid. */
const end = ({ face, lip }: Candy, side: number) =>
  at(
    { scale: [side, 1] },
    `<path d="M4 -6C26 -4 48 8 62 34L49 31L42 42C34 24 20 12 4 10Z" fill="${fade(face[1], lip)}" stroke="${lip}" stroke-width="3.5" stroke-linejoin="round"/>`,
  );

/**
 * Drawn for the right side; a `side` of -1 mirrors it. The hollow is filled with the lip and then
 * darkened once more, to set it apart from the outline.
 */
const loop = ({ face, lip }: Candy, side: number) =>
  at(
    { scale: [side, 1] },
    `<path d="M2 2C10 -44 60 -62 75 -36C87 -12 40 12 2 2Z" fill="${fade(...face)}" stroke="${lip}" stroke-width="3.5" stroke-linejoin="round"/>`,
    `<path d="M18 -7C28 -28 54 -40 60 -27C64 -14 40 -4 18 -7Z" fill="${lip}"/>`,
    '<path d="M18 -7C28 -28 54 -40 60 -27C64 -14 40 -4 18 -7Z" fill="#3C2D19" opacity=".18"/>',
    '<path d="M26 -36C40 -50 59 -51 67 -39" fill="none" stroke="#FFFFFF" stroke-width="5" stroke-linecap="round" opacity=".6"/>',
  );

/** 176 x 108, with its bow. */
export function giftLid({ paper, ribbon } = GOLD, isSmall = false): string {
  const { face, lip } = ribbon;
  // In the bow the ends come first, then the loops, and the knot last, where it covers the point
  // at which they all meet.
  return [
    plate(0, -11, 176, 48, 13, `fill="${paper.lip}"`),
    plate(0, -14.5, 171, 41, 11, `fill="${fade(...paper.face)}"`),
    plate(0, -14.5, 171, 41, 11, `fill="${fade('#FFFFFF/.32', '#FFFFFF/.05')}"`),
    '<path d="M-74 -30H74" stroke="#FFFFFF" stroke-width="4" stroke-linecap="round" opacity=".75"/>',
    band(ribbon, -14.5, 48, 41),
    at(
      { y: -38 },
      ...(isSmall ? [] : [end(ribbon, 1), end(ribbon, -1)]),
      loop(ribbon, 1),
      loop(ribbon, -1),
      plate(0, -2, 33, 29, 12, `fill="${fade(...face)}" stroke="${lip}" stroke-width="3.5"`),
      '<path d="M-7 -10H5" stroke="#FFFFFF" stroke-width="4" stroke-linecap="round" opacity=".6"/>',
    ),
  ].join('');
}

/** What the lid hides: the far wall, and the paper that the prize lay in. */
export function giftInside(): string {
  const sheet = (path: string, ...paint: [string, string]) =>
    `<path d="${path}" fill="${fade(...paint)}" stroke="#D9A868" stroke-width="2.5" stroke-linejoin="round"/>`;
  // The sheets go from back to front, the lighter one last. Both end at y = 14, below the body's
  // upper edge at 2, so a body painted afterwards hides their straight lower edge.
  return [
    plate(0, -4, 144, 28, 7, `fill="${GOLD.paper.lip}"`),
    plate(0, -2, 134, 26, 4, `fill="${fade('#8A4A12', '#5C2A08')}"`),
    sheet(
      'M-62 14C-60 2 -58 -8 -50 -20C-44 -14 -38 -8 -32 -4C-26 -14 -18 -24 -8 -30C-2 -20 4 -12 10 -6C18 -16 26 -22 36 -26C40 -18 44 -12 48 -6C52 -10 56 -14 60 -16C62 -4 62 4 62 14Z',
      '#FCEBC8',
      '#EFCF9A',
    ),
    sheet(
      'M-64 14C-62 4 -62 0 -58 -8C-50 -4 -44 0 -38 4C-32 -6 -26 -12 -18 -16C-12 -8 -6 -2 0 4C8 -6 14 -12 24 -14C28 -8 32 -2 36 4C44 -2 52 -6 58 -6C62 0 63 6 64 14Z',
      '#FFFDF4',
      '#FBE3B4',
    ),
  ].join('');
}

/** Smaller ones show neither leaves nor ribbon ends, which would be specks there. */
const DETAILED = 70;

/** So high with its bow, and a tenth less wide; its middle at 0, 0. */
export function giftBox(height: number, wrapping = GOLD): string {
  const isSmall = height < DETAILED;
  // The scale keeps two decimals, so sizes move in steps of about 1.9: a height of 95 gives 0.5,
  // and 70 gives 0.37, the smallest with leaves and ribbon ends.
  return at({ scale: round(height / 190) }, giftBody(wrapping, isSmall), giftLid(wrapping, isSmall));
}
