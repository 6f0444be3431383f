/*
 * Draws the login buttons' contents: a round badge with one or two figures in it, and the login's
 * name beside it.
 */
import { CANDY, type CandyName, SHADOW } from '../../../kit/colours';
import { at, fade, picture } from '../../../kit/draw';

/**
 * The shift keeps figures of any scale on one ground line: the body ends at 16, and at 0.72 that
 * is 11.52 + 4.48 = 16 again.
 */
const person = (x: number, scale: number, opacity = 1) =>
  at(
    { x, y: 16 - 16 * scale, scale, opacity },
    '<g fill="#FFFFFF"><circle cy="-9" r="9"/><path d="M-15 16C-15 -2 15 -2 15 16Z"/></g>',
  );

/** A login's name is the same in every language, so it may stand in the picture. */
function login(name: string, width: number, colour: CandyName, sign: string): string {
  const badge = `<circle r="28" fill="${fade(...CANDY[colour].face)}"/>${sign}`;
  // The text starts 74 from the left edge: at x -38 for a width of 224.
  const word = `<text x="${74 - width / 2}" y="15" font-family="M PLUS Rounded 1c" font-weight="800" font-size="42" fill="${SHADOW}">${name}</text>`;
  return picture(width, 60, at({ x: 30 - width / 2 }, badge) + word);
}

export default {
  google_sign_in: login('Google', 224, 'green', person(0, 1)),
  facebook_sign_in: login('Facebook', 276, 'blue', person(10, 0.72, 0.7) + person(-6, 0.9)),
};
