/*
 * Draws the crown in layers from back to front: velvet, a darker copy of the body as its lower
 * edge, the body, a sheen, the band, and last the balls and gems. Body, edge and sheen share one
 * outline, so they keep fitting when it changes.
 */
import { CANDY } from './colours';
import { at, fade, plate, sweep } from './draw';

/**
 * The three points lie at x -52, 0 and 52, and the balls are set on them by hand. The outer balls,
 * with radius 9, reach 61 to each side, which makes the width of 122.
 */
const OUTLINE = 'M-42 28L-52 -20L-22 0L0 -34L22 0L52 -20L42 28Z';

/** The subscriber's crown, 122 wide. */
export function royalCrown(): string {
  const { gold, purple, red, blue } = CANDY;
  // The stroke has the same paint as the filling: it rounds the corners and adds 5 all round.
  const body = (paint: string) =>
    `<path d="${OUTLINE}" fill="${paint}" stroke="${paint}" stroke-width="10" stroke-linejoin="round"/>`;
  const ball = (x: number, y: number, radius: number) =>
    [
      `<circle cx="${x}" cy="${y + 1.5}" r="${radius}" fill="${gold.lip}"/>`,
      `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fade('#FFF3AE', gold.face[1])}"/>`,
      `<circle cx="${x - radius * 0.3}" cy="${y - radius * 0.35}" r="${radius * 0.28}" fill="#FFFFFF" opacity=".9"/>`,
    ].join('');
  // Measures 18 by 20 before scaling. At 0.56 a gem is about 11 high, or 12.6 with its stroke, and
  // so fits the band of 14.
  const gem = (x: number, y: number, size: number, { face, lip }: typeof purple) =>
    at(
      { x, y, scale: size },
      `<path d="M0 -10L9 0L0 10L-9 0Z" fill="${fade(...face)}" stroke="${lip}" stroke-width="2.5" stroke-linejoin="round"/>`,
      '<path d="M-4.5 -0.5L0 -5.5" stroke="#FFFFFF" stroke-width="2" stroke-linecap="round" opacity=".85"/>',
    );
  return [
    // The velvet cap between the points.
    `<path d="M-42 20C-52 -8 -34 -26 -18 -19C-10 -30 10 -30 18 -19C34 -26 52 -8 42 20Z" fill="${fade('#E3B4FA', purple.face[1])}" stroke="${purple.lip}" stroke-width="3"/>`,
    at({ y: 5 }, body(gold.lip)),
    body(fade('#FFE680', gold.face[1])),
    // Rounded: the light falls on its middle.
    `<path d="${OUTLINE}" fill="${sweep('#B8620A/.45', '#B8620A/0@.26', '#FFFFFF/.5@.44', '#FFFFFF/0@.6', '#B8620A/.45')}"/>`,
    plate(0, 25, 90, 15, 7, `fill="${gold.lip}"`),
    plate(0, 23.5, 90, 14, 7, `fill="${fade('#FFF3AE', '#F6A21B')}"`),
    ball(-52, -22, 9),
    ball(0, -37, 10),
    ball(52, -22, 9),
    gem(0, 5, 1.05, purple),
    gem(-26, 23.5, 0.56, red),
    gem(0, 23.5, 0.56, blue),
    gem(26, 23.5, 0.56, red),
  ].join('');
}
