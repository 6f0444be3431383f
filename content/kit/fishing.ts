/*
 * Draws a float and a fishing rod as SVG text and sets both into a small scene. Each is drawn
 * around its own origin, and `rodOverLagoon` uses `at` to shrink, turn and move them into place.
 */
import { CANDY, IVORY } from './colours';
import { at, fade, plate } from './draw';

/** The tackle of the treasure search. */

/** The float, 56 wide and 104 high; it swims at y = 14. */
export function float(): string {
  // The stick is painted before the ball, which hides where it enters: its upper part ends at y =
  // -12, the ball begins at -16.
  return [
    plate(0, -32, 9, 40, 4, `fill="${CANDY.wood.lip}"`),
    `<circle cy="-45" r="7.5" fill="${fade(...CANDY.gold.face)}"/>`,
    plate(0, 42, 8, 20, 4, `fill="${CANDY.wood.lip}"`),
    `<circle cy="14" r="28" fill="${IVORY.lip}"/>`,
    `<circle cy="11" r="27" fill="${fade(...IVORY.face)}"/>`,
    `<path d="M-28 12A28 30 0 0 1 28 12Q0 24 -28 12Z" fill="${CANDY.red.lip}"/>`,
    `<path d="M-28 9A28 29 0 0 1 28 9Q0 20 -28 9Z" fill="${fade(...CANDY.red.face)}"/>`,
    '<path d="M-18 -2Q-14 -11 -6 -13" stroke="#FFFFFF" stroke-width="5" stroke-linecap="round" fill="none" opacity=".75"/>',
  ].join('');
}

/** Upright, with its butt at 0, 0. */
export const ROD_TIP = { x: -34, y: -204 };

export function rod(): string {
  // Stroked twice along one curve, 11 wide and then 6.5, which leaves a dark rim. The curve ends
  // in `ROD_TIP`, but the rings have fixed places and turns, so they must be moved by hand if the
  // tip changes.
  const pole = (paint: string, width: number) =>
    `<path d="M0 -50Q2 -150 ${ROD_TIP.x} ${ROD_TIP.y}" stroke="${paint}" stroke-width="${width}" stroke-linecap="round" fill="none"/>`;
  const ring = (x: number, y: number, turn: number) =>
    at({ x, y, turn }, plate(0, 0, 15, 7, 3, `fill="${CANDY.red.face[1]}"`));
  return [
    pole('#8A5228', 11),
    pole('#F3C877', 6.5),
    ring(-2, -100, -5),
    ring(-9, -145, -14),
    ring(-23, -184, -26),
    plate(0, -32, 21, 64, 10, `fill="${CANDY.wood.lip}"`),
    plate(-1, -34, 16, 58, 8, `fill="${fade(...CANDY.wood.face)}"`),
    `<circle cx="-19" cy="-52" r="19" fill="${CANDY.blue.lip}"/>`,
    `<circle cx="-19" cy="-54" r="16.5" fill="${fade(...CANDY.blue.face)}"/>`,
    '<path d="M-19 -54L-30 -42" stroke="#FFFFFF" stroke-width="5" stroke-linecap="round"/>',
    `<circle cx="-31" cy="-41" r="6" fill="${fade(...CANDY.gold.face)}"/>`,
  ].join('');
}

/** Rod and float over the lagoon, 100 wide. */
export function rodOverLagoon(): string {
  // The line starts at -19, -44 because the rod's tip lands there: scaled, turned by -23 and
  // moved, `ROD_TIP` comes to about -18, -44. Change the rod's place and the line must follow.
  return [
    '<ellipse cy="27" rx="48" ry="20" fill="#1C8FA6"/>',
    `<ellipse cy="25" rx="47" ry="18" fill="${fade('#7FE3DA', '#2FBFC9')}"/>`,
    '<ellipse cx="-19" cy="26" rx="22" ry="8" fill="none" stroke="#FFFFFF" stroke-width="3" opacity=".8"/>',
    '<path d="M-19 -44V-6" stroke="#0F5468" stroke-width="2"/>',
    at({ x: 38, y: 34, scale: [0.62, 0.46], turn: -23 }, rod()),
    at({ x: -19, y: 10, scale: 0.5 }, float()),
  ].join('');
}
