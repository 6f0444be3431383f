import { CANDY, IVORY, LAGOON } from '../../../kit/colours';
import { at, fade, glow, picture, plate } from '../../../kit/draw';

const { face, lip } = CANDY.gold;
const arrow = (fill: string, edge: string) =>
  `<path d="M-48 -12H6V-34L50 0L6 34V12H-48Z" fill="${fill}" stroke="${edge}" stroke-width="10" stroke-linejoin="round"/>`;

/** Holds a stage's picture and its line together, and hides the map behind them. */
const card = [
  plate(0, 6, 460, 636, 54, `fill="${IVORY.lip}"`),
  plate(0, -6, 460, 636, 54, `fill="${fade(...IVORY.face)}"`),
  plate(0, -6, 436, 612, 42, `fill="${fade('#12708A', LAGOON[1], LAGOON[0])}"`),
  `<circle cy="-90" r="216" fill="${glow('#5FD3E0/.55', '#5FD3E0/0')}"/>`,
];

export default {
  stage_card_png: picture(464, 652, card.join('')),
  // Points to the right. It is turned, so its edge is the same all round.
  arrow_png: picture(130, 100, at({ scale: 1.08 }, arrow(lip, lip)) + arrow(fade(...face), fade(...face))),
};
