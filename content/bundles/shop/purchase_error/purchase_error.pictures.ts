import { CANDY, type CandyName, IVORY, SHADOW } from '../../../kit/colours';
import { at, fade, picture, plate, soft } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { ICONS } from '../../../kit/icons';
import { SIGNS } from '../../../kit/signs';

const line = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

/** A round face over its lip. */
function disc(radius: number, { face, lip }: { face: readonly [string, string]; lip: string }): string {
  return `<circle cy="${radius * 0.1}" r="${radius}" fill="${lip}"/><circle r="${radius}" fill="${fade(...face)}"/>`;
}

/** One thing, on its shadow, and a small sign for what is the matter with it. */
function icon(subject: string, colour: CandyName, sign: string): string {
  const shadow = `<ellipse cy="76" rx="66" ry="9" fill="${SHADOW}" opacity=".25" filter="${soft(4)}"/>`;
  const rim = `<circle cy="1.5" r="38" fill="${IVORY.face[0]}"/>`;
  const badge = at({ x: 64, y: 46 }, rim, disc(32, CANDY[colour]), at({ scale: 0.8 }, sign));
  return picture(220, 190, shadow + subject + badge);
}

const EXCLAMATION = `${line('M0 -19V4', '#FFFFFF', 10)}<circle cy="20" r="6" fill="#FFFFFF"/>`;
const DOTS = [-18, 0, 18].map((x) => `<circle cx="${x}" r="6.5" fill="#FFFFFF"/>`).join('');

const bag = [
  line('M-28 -34V-48A28 28 0 0 1 28 -48V-34', CANDY.wood.lip, 10),
  plate(0, 18, 128, 112, 22, `fill="${CANDY.lagoon.lip}"`),
  plate(0, 12, 128, 108, 22, `fill="${fade(...CANDY.lagoon.face)}"`),
  plate(0, -24, 110, 20, 10, `fill="${fade('#FFFFFF/.35', '#FFFFFF/.05')}"`),
  at({ x: -2, y: 16, scale: 0.62 }, ICONS.coin),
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
  email: icon(thing('envelope', 176), 'red', EXCLAMATION),
  no_funds: icon(wallet, 'red', EXCLAMATION),
  failed: icon(bag, 'red', SIGNS.cross),
  timeout: icon(clock, 'red', EXCLAMATION),
  support: icon(lifeRing, 'blue', SIGNS.question),
};
