/*
 * Draws the parts of the flying kite: the sail in two states, its tail and the loads it can carry.
 * The keys matter, because flying_ad_json.skeleton.ts builds some of these names from the offer.
 */
import { CANDY } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { ICONS } from '../../../kit/icons';

const SAIL = 'M0 -68L66 -10L0 68L-66 -10Z';
const { face, lip } = CANDY.blue;

/**
 * `light` is the opacity of a white layer over the sail: 0 leaves it unseen and 0.25 brightens the
 * kite under the pointer. Both states have the same size, so swapping them does not shift the
 * kite.
 */
const kite = (light: number) =>
  picture(
    150,
    158,
    [
      at(
        { y: 4 },
        `<path d="${SAIL}" fill="${lip}" stroke="${lip}" stroke-width="12" stroke-linejoin="round"/>`,
      ),
      `<path d="${SAIL}" fill="${fade(...face)}" stroke="#FFFFFF" stroke-width="7" stroke-linejoin="round"/>`,
      '<path d="M0 -64L62 -10H0ZM0 64L-62 -10H0Z" fill="#FFFFFF" opacity=".25"/>',
      `<path d="${SAIL}" fill="#FFFFFF" opacity="${light}"/>`,
    ].join(''),
  );

const bow = (x: number, y: number, colour: string) =>
  at(
    { x, y, turn: 20 },
    `<path d="M-7 -9L7 9H-7L7 -9Z" fill="${colour}" stroke="${colour}" stroke-width="4" stroke-linejoin="round"/>`,
  );
/**
 * The string comes first and the bows are painted over it.
 */
const tail = [
  '<path d="M44 0C30 20 10 14 -4 4S-30 -8 -44 4" fill="none" stroke="#FFFFFF" stroke-width="4" stroke-linecap="round"/>',
  bow(16, 11, '#EC4B4B'),
  bow(-12, 0, '#FFC93A'),
  bow(-38, 0, '#EC4B4B'),
].join('');

const card = (turn: number, x: number) =>
  at({ turn, x }, plate(0, 0, 60, 84, 10, 'fill="#FFFDF4" stroke="#D29C58" stroke-width="4"'));
/**
 * The view is 120 units wide whatever the size, so 78 draws an icon at 0.65 of its units and 58 at
 * about 0.48.
 */
const load = (shapes: string, size = 78) =>
  picture(size, size, shapes, { x: -60, y: -60, width: 120, height: 120 });

export default {
  flying_kite_png: kite(0),
  flying_kite_hover_png: kite(0.25),
  flying_tail_png: picture(100, 50, tail),
  flying_hint_png: load(ICONS.bulb),
  flying_cards_png: load(card(-14, -12) + card(12, 12)),
  flying_replaceall_png: load(ICONS.shuffle),
  flying_video_png: load(ICONS.video, 58),
};
