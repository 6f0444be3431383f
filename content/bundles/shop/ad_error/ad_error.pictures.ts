/*
 * Draws the signs for adverts that went wrong, one under each key of the export. They share a
 * screen before a round sky and differ in the badge at the lower right, in its colour and its
 * sign. The signs are white strokes around the badge's own middle, so they can be drawn without
 * knowing where the badge will stand.
 */
import { CANDY, type CandyName, SHADOW } from '../../../kit/colours';
import { at, fade, picture, soft } from '../../../kit/draw';
import { ICONS } from '../../../kit/icons';
import { SIGNS } from '../../../kit/signs';

const line = (path: string, width = 8) =>
  `<path d="${path}" fill="none" stroke="#FFFFFF" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
const dot = (x: number, y: number) => `<circle cx="${x}" cy="${y}" r="6" fill="#FFFFFF"/>`;
const ring = (x: number, y: number, radius: number) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="none" stroke="#FFFFFF" stroke-width="7"/>`;

/**
 * The outer circle is 5 wider than the inner one and shows as a rim.
 */
const sky = `<circle r="113" fill="#D29C58"/><circle r="108" fill="${fade('#8FD8F2', '#E2F9EF')}"/>`;

/** The screen sign, with a badge that says what is the matter. */
function trouble(colour: CandyName, sign: string): string {
  const { face, lip } = CANDY[colour];
  // Back to front: a soft shadow 9 lower, a pale rim, the lip, the face, and the sign on top. With
  // radii of 53, 48 and 45 the rim is 5 wide and the lip 3.
  const badge = [
    `<circle cy="9" r="50" fill="${SHADOW}" opacity=".32" filter="${soft(4)}"/>`,
    '<circle r="53" fill="#FFFDF4"/>',
    `<circle r="48" fill="${lip}"/>`,
    `<circle r="45" fill="${fade(...face)}"/>`,
    sign,
  ];
  const screen = at({ y: -2, scale: 1.5, turn: -6 }, ICONS.video);
  return picture(320, 250, at({ y: -8 }, sky, screen) + at({ x: 84, y: 52 }, ...badge));
}

/**
 * A sign has to stay within the face's radius of 45: the clock's ring of 26 with a stroke of 7
 * reaches 29.5.
 */
export default {
  no_ads: trouble('blue', line('M-21 -4H-3L-21 18H-3', 7) + line('M6 -21H21L6 -4H21', 6)),
  failed: trouble('red', line('M0 -21V5', 11) + dot(0, 22)),
  timeout: trouble('blue', ring(0, 0, 26) + line('M0 -13V1L10 8', 7)),
  abandoned: trouble('blue', line('M-17 -24H17M-17 24H17M-13 -24V-15L13 15V24M13 -24V-15L-13 15V24', 7)),
  no_internet: trouble('red', line('M-27 -9Q0 -32 27 -9M-15 5Q0 -8 15 5') + dot(0, 19)),
  ad_block: trouble('red', line('M0 -25L21 -17V2Q21 18 0 27Q-21 18 -21 2V-17Z', 7) + line('M-8 0H8', 7)),
  throttled: trouble('blue', line('M-11 -17V17M11 -17V17', 12)),
  not_found: trouble('blue', ring(-5, -5, 17) + line('M9 9L22 22', 9)),
  expired: trouble('blue', SIGNS.turnBack),
  unknown: trouble('red', at({ y: -3 }, SIGNS.question)),
  closed: trouble('red', SIGNS.cross),
  closed_late: trouble('red', line('M-15 25V-23M-15 -21H21L11 -9L21 3H-15', 7)),
};
