/*
 * Builds the drawings of a sticker book as strings of SVG. Small helpers return bare shapes around
 * 0, 0, and larger things place them with `at` and join them, so a later piece covers an earlier
 * one. `cardFrame` underlies both `card` and `cardBack`, `joker` stacks its own plates at the same
 * size, and `fan` shrinks finished cards into a hand. Bare shapes become pictures through `icon`
 * or `picture`, and `albumParts` gathers such pictures under the names its windows look up.
 * Nothing is kept between calls.
 */
import { barFill, barHollow } from './bars';
import { CANDY, LAGOON, SHADOW } from './colours';
import { at, fade, picture, plate, soft } from './draw';
import { drawSticker } from './stickerCollections';
import { tickBadge } from './tickBadge';

/** The things of the stickers book, each with its middle at 0, 0. */

export const CARD = { width: 188, height: 228 };

/**
 * Ten points, tip and notch in turn. `joker` thickens it with a round-joined stroke, which also
 * softens the tips.
 */
const STAR = 'M0 -42L12 -15L41 -13L19 6L26 35L0 19L-26 35L-19 6L-41 -13L-12 -15Z';
/**
 * The blade is mirrored about x 0 and ends at y 30. The middle vein runs on to 36, which leaves a
 * short stalk below it.
 */
const LEAF = 'M0 30C-3 20 -15 14 -15 -4C-15 -18 -6 -27 0 -33C6 -27 15 -18 15 -4C15 14 3 20 0 30Z';
const VEINS = 'M0 36V-20M0 14L-8 6M0 14L8 6M0 2L-9 -7M0 2L9 -7';

/**
 * `as const` keeps `face` a pair, so it can be spread into `fade`, and the keys double as the
 * kinds that `cardFrame` and `card` accept.
 */
const FRAMES = {
  pearl: { face: ['#FFFFFF', '#D5EAF2'], lip: '#9FBFCF' },
  gold: { face: ['#FFEE9A', '#F8B733'], lip: '#C9780E' },
} as const;

export const leaf = (blade: string, veins: string) =>
  `<path d="${LEAF}" fill="${blade}"/><path d="${VEINS}" fill="none" stroke="${veins}" stroke-width="3" stroke-linecap="round"/>`;

/**
 * Slightly smaller than the plate it belongs to and 5 lower. For 182 x 214 it ends at y 111, which
 * leaves 3 for the blur inside the 228 of `CARD`.
 */
const shadow = (width: number, height: number, radius: number) =>
  plate(0, 5, width - 4, height - 2, radius, `fill="${SHADOW}" opacity=".3" filter="${soft(2)}"`);

/** Without its picture, which stands 28 above the middle. */
export function cardFrame(kind: keyof typeof FRAMES): string {
  // Lip and face both begin at y -112, but the lip ends at 108 and the face at 100, so 8 of the
  // lip show below as the card's thickness. Changing one height or offset alone breaks that shared
  // upper edge.
  const { face, lip } = FRAMES[kind];
  return [
    shadow(182, 214, 26),
    plate(0, -2, 182, 220, 26, `fill="${lip}"`),
    plate(0, -6, 182, 212, 26, `fill="${fade(...face)}"`),
    plate(0, -6, 177, 207, 24, `fill="none" stroke="${fade('#FFFFFF', '#FFFFFF/.1')}" stroke-width="3"`),
  ].join('');
}

/** Where a card is missing. */
export const hollow = () =>
  [
    plate(0, 0, 182, 218, 26, 'fill="#FFF6E0"'),
    plate(0, -2, 182, 218, 26, `fill="${fade('#D9BE8C', '#E6CFA3@.1', '#ECD9B2')}"`),
    plate(
      0,
      -2,
      162,
      198,
      18,
      'fill="none" stroke="#FFF6E0" stroke-width="4" stroke-dasharray="13 11" stroke-linecap="round"',
    ),
    at({ y: -2, scale: 1.7 }, leaf('#D2B47F', '#ECD9B2')),
  ].join('');

/** A sticker as the game shows it, but for its name. */
export const card = (collection: number, place: number, kind: keyof typeof FRAMES = 'pearl') =>
  cardFrame(kind) +
  at({ y: -28 }, drawSticker(collection, place)) +
  plate(0, 72, 96, 13, 7, `fill="${FRAMES[kind].lip}"`);

/** As large as a card. */
export const joker = () =>
  [
    shadow(182, 214, 26),
    plate(0, -2, 182, 220, 26, 'fill="#C9B3DB"'),
    plate(0, -6, 182, 212, 26, 'fill="#FFFFFF"'),
    plate(0, -6, 158, 188, 17, `fill="${fade(...CANDY.purple.face)}"`),
    '<path d="M-66 -52V-74Q-66 -87 -53 -87H-26" fill="none" stroke="#FFFFFF" stroke-width="7" stroke-linecap="round" opacity=".6"/>',
    at(
      { y: 4, scale: 1.4 },
      `<path d="${STAR}" fill="#5E2388" stroke="#5E2388" stroke-width="10" stroke-linejoin="round"/>`,
    ),
    at(
      { y: -3, scale: 1.4 },
      `<path d="${STAR}" fill="#FFD24A" stroke="#FFD24A" stroke-width="10" stroke-linejoin="round"/><path d="${STAR}" fill="${fade('#FFF3AE', '#FFC93A')}"/>`,
    ),
  ].join('');

/** The back of a card. */
export const cardBack = () =>
  cardFrame('pearl') +
  plate(0, -6, 156, 186, 17, `fill="${fade(...CANDY.blue.face)}"`) +
  at({ y: -8, scale: 2, turn: 24 }, leaf('#FFFFFF', '#3B9FE2'));

/** Cards in a fan, the last on top; 100 high. */
export function fan(cards: readonly string[], spread = 20): string {
  // Counts places from the middle of the hand. Three cards stand at -1, 0 and 1, so with a spread
  // of 20 the outer ones go 20 aside, 2 down and turn by 14. Two cards stand at -0.5 and 0.5, and
  // an empty list gives an empty string.
  const middle = (cards.length - 1) / 2;
  const place = (side: number) => ({ x: side * spread, y: side * side * 2, turn: side * 14, scale: 0.4 });
  return cards.map((one, index) => at(place(index - middle), one)).join('');
}

/**
 * The dashes of one thick horizontal line look like upright ribs, 4 wide and 20 high, one every
 * 14.
 */
const crimp = (y: number, colour: string) =>
  plate(0, y, 220, 34, 10, `fill="${colour}"`) +
  `<path d="M-98 ${y}H100" stroke="#FFFFFF" stroke-width="20" stroke-dasharray="4 10" opacity=".35"/>`;

/** The strip that is torn off a pack. */
export const packTop = (colour: keyof typeof CANDY = 'blue') => crimp(0, CANDY[colour].face[0]);

/** 220 x 300 together with its top, which stands 134 above the middle. */
export function packBody(colour: keyof typeof CANDY = 'blue'): string {
  // The foil ends at -120 and 124, and the crimped strips hide both ends: the lower one covers 115
  // to 149, the top, once placed at -134, covers -151 to -117. Together that makes the 300.
  const { face, lip } = CANDY[colour];
  return [
    `<path d="M-106 -120H106Q98 0 106 124H-106Q-98 0 -106 -120Z" fill="${fade(...face)}" stroke="${lip}" stroke-width="3" stroke-linejoin="round"/>`,
    '<path d="M-103 70Q-50 44 0 70T103 66L105 122H-105Z" fill="#FFFFFF" opacity=".22"/>',
    crimp(132, lip),
    `<circle cy="1" r="68" fill="${lip}" opacity=".6"/><circle cy="-5" r="68" fill="${fade('#FFFDF4', '#FDEBC4')}"/>`,
    at({ y: -6, scale: 1.65, turn: 30 }, leaf(fade('#8BDD7A', '#1B9F5C'), '#1B7F5C')),
    '<path d="M-86 -98Q-82 -60 -83 -36" fill="none" stroke="#FFFFFF" stroke-width="9" stroke-linecap="round" opacity=".55"/>',
  ].join('');
}

/**
 * The top comes second so that it lies over the foil's edge. Without a colour, the defaults of
 * both functions apply, so these two must stay alike.
 */
export const pack = (colour?: keyof typeof CANDY) => packBody(colour) + at({ y: -134 }, packTop(colour));

/** 100 high. */
export const album = () =>
  [
    plate(1, 4, 80, 92, 11, `fill="${CANDY.blue.lip}"`),
    plate(4, 38, 70, 14, 5, 'fill="#FFFDF4"'),
    plate(1, -6, 80, 82, 11, `fill="${fade(...CANDY.blue.face)}"`),
    `<path d="M-25 -46V35" stroke="${CANDY.blue.lip}" stroke-width="3" opacity=".5"/>`,
    `<circle cx="8" cy="-6" r="25" fill="${fade('#FFFDF4', '#FDEBC4')}"/>`,
    at({ x: 8, y: -7, scale: 0.6, turn: 30 }, leaf(fade('#8BDD7A', '#1B9F5C'), '#1B7F5C')),
  ].join('');

/** Shapes that are drawn 100 high, as a picture of that size. */
export const icon = (size: number, shapes: string) => picture(size, size, at({ scale: size / 112 }, shapes));

/**
 * 0.42 brings the joker's 228 down to about 96, near the 100 that `icon` expects. The corners
 * raised by the turn fit into the spare room, since `icon` divides by 112.
 */
export const jokerIcon = (size: number) => icon(size, at({ scale: 0.42, turn: 10 }, joker()));

/** What the book's window and a collection's window both show. */
export const albumParts = (fill: 'green' | 'purple') => ({
  double_joker_png: icon(84, fan([joker(), joker()], 16)),
  number_bg_png: picture(64, 56, plate(0, 0, 64, 56, 28, `fill="${fade(...LAGOON)}"`)),
  joker_bg_png: picture(52, 52, `<circle r="26" fill="${fade(...LAGOON)}"/>`),
  checkmarks_png: tickBadge(56),
  progress_bar_png: barFill(fill, 52),
  progress_bar_bg_png: barHollow(52),
});

/** Sunk into the window's paper; stretched in its middle. */
export const albumPage = () =>
  picture(96, 96, plate(0, 0, 96, 96, 34, 'fill="#D9B277"') + plate(0, 2, 96, 92, 33, 'fill="#F7E3BC"'));
