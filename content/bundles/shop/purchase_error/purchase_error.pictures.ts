/*
 * Draws the icons for purchases that fail or hang: a subject on its shadow, with a coloured badge
 * at the lower right that tells what is the matter. Subjects are strings drawn around the origin,
 * and icon adds shadow and badge to them. The bag serves three of the cases, told apart by sign
 * and colour.
 */
import { CANDY, type CandyName, IVORY, SHADOW } from '../../../kit/colours';
import { at, fade, picture, plate, soft } from '../../../kit/draw';
import { ICONS } from '../../../kit/icons';
import { SIGNS } from '../../../kit/signs';

const line = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

/** A round face over its lip. */
function disc(radius: number, { face, lip }: { face: readonly [string, string]; lip: string }): string {
  // The lip is the same circle moved down by a tenth of the radius and painted first, so just a
  // crescent of it shows: 7.4 for a radius of 74.
  return `<circle cy="${radius * 0.1}" r="${radius}" fill="${lip}"/><circle r="${radius}" fill="${fade(...face)}"/>`;
}

/** One thing, on its shadow, and a small sign for what is the matter with it. */
function icon(subject: string, colour: CandyName, sign: string): string {
  const shadow = `<ellipse cy="76" rx="66" ry="9" fill="${SHADOW}" opacity=".25" filter="${soft(4)}"/>`;
  // Spans -36.5 to 39.5, while the disc with its lip spans -32 to 35.2. Lowering it by 1.5 keeps
  // the border nearly even, 4.5 above and 4.3 below.
  const rim = `<circle cy="1.5" r="38" fill="${IVORY.face[0]}"/>`;
  const badge = at({ x: 64, y: 46 }, rim, disc(32, CANDY[colour]), at({ scale: 0.8 }, sign));
  return picture(220, 190, shadow + subject + badge);
}

const EXCLAMATION = `${line('M0 -19V4', '#FFFFFF', 10)}<circle cy="20" r="6" fill="#FFFFFF"/>`;
const DOTS = [-18, 0, 18].map((x) => `<circle cx="${x}" r="6.5" fill="#FFFFFF"/>`).join('');

const BAG = 'M-50 -30H50L62 58H-62Z';
/**
 * The stroke has the colour of the fill, so it rounds the corners and adds 10 on each side: the
 * bag's base grows from 124 to 144.
 */
const shape = (path: string, paint: string) =>
  `<path d="${path}" fill="${paint}" stroke="${paint}" stroke-width="20" stroke-linejoin="round"/>`;

/**
 * The dark handle is painted first, so that the bag hides its ends. The light one comes last and
 * ends exactly in the two holes, at x -30 and 26.
 */
const bag = [
  line('M-16 -36C-16 -84 40 -84 40 -36', CANDY.wood.lip, 6),
  at({ y: 8 }, shape(BAG, CANDY.lagoon.lip)),
  shape(BAG, CANDY.lagoon.face[0]),
  at({ y: 22, scale: 0.56 }, ICONS.coin),
  ...[-30, 26].map((x) => `<circle cx="${x}" cy="-22" r="7" fill="${CANDY.lagoon.lip}"/>`),
  line('M-30 -22C-34 -88 30 -88 26 -22', CANDY.wood.face[1], 6),
].join('');

const envelope = [
  plate(0, 10, 164, 116, 18, `fill="${CANDY.blue.lip}"`),
  plate(0, 3, 164, 114, 18, `fill="${fade(...CANDY.blue.face)}"`),
  line('M-66 44L-24 4M66 44L24 4', '#FFFFFF', 4),
  line('M-66 -38L0 18L66 -38', '#FFFFFF', 8),
].join('');

const signal = at(
  { y: -8 },
  disc(74, CANDY.blue),
  line('M-46 -14Q0 -56 46 -14M-27 8Q0 -17 27 8', '#FFFFFF', 13),
  '<circle cy="32" r="11" fill="#FFFFFF"/>',
);

const clock = at(
  { y: -8 },
  disc(74, CANDY.wood),
  `<circle r="58" fill="${fade(...IVORY.face)}"/>`,
  line('M0 -48V-43M48 0H43M0 48V43M-48 0H-43', IVORY.lip, 6),
  line('M0 -32V0L-21 14', '#562F21', 9),
);

const wallet = [
  at({ x: -20, y: -44, scale: 0.6 }, ICONS.coin),
  plate(0, 22, 156, 104, 24, `fill="${CANDY.wood.lip}"`),
  plate(0, 16, 156, 100, 24, `fill="${fade(...CANDY.wood.face)}"`),
  plate(
    0,
    16,
    134,
    78,
    15,
    'fill="none" stroke="#FDEBC4" stroke-width="4" stroke-linecap="round" stroke-dasharray="8 9" opacity=".7"',
  ),
].join('');

/**
 * A dash and its gap make 84.8, a quarter of the circumference 2π · 54 ≈ 339.3, so four bands fit
 * without a seam. The offset of 17, half a dash, centres a band on the starting point.
 */
const lifeRing = at(
  { y: -6 },
  `<circle cy="7" r="54" fill="none" stroke="${CANDY.red.lip}" stroke-width="40"/>`,
  `<circle r="54" fill="none" stroke="${fade(...CANDY.red.face)}" stroke-width="40"/>`,
  `<circle r="54" fill="none" stroke="${IVORY.face[0]}" stroke-width="40" stroke-dasharray="34 50.8" stroke-dashoffset="17"/>`,
);

export default {
  not_connected: icon(signal, 'red', SIGNS.cross),
  not_found: icon(bag, 'blue', SIGNS.question),
  in_progress: icon(bag, 'blue', DOTS),
  email: icon(envelope, 'red', EXCLAMATION),
  no_funds: icon(wallet, 'red', EXCLAMATION),
  failed: icon(bag, 'red', SIGNS.cross),
  timeout: icon(clock, 'red', EXCLAMATION),
  support: icon(lifeRing, 'blue', SIGNS.question),
};
