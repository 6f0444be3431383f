/*
 * Draws three guide stages on equal canvases: a fan of two cards, a joker above a bar, and a joker
 * in front of a hollow card.
 */
import { LAGOON } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { card, fan, hollow, joker } from '../../../kit/stickers';

/**
 * The inner plate is 18 smaller both ways and its radius 9 smaller, which leaves an even rim of 9.
 */
const bar =
  plate(0, 0, 340, 60, 30, `fill="${fade(...LAGOON)}" stroke="#FFFFFF" stroke-width="4"`) +
  plate(0, 0, 322, 42, 21, `fill="${fade('#DDB0F5', '#9138BC')}"`);

export default {
  first_stage_png: picture(380, 460, at({ scale: 2.8 }, fan([card(0, 3), card(0, 3)], 40))),
  second_stage_png: picture(380, 460, at({ y: -50, scale: 1.2, turn: 6 }, joker()) + at({ y: 150 }, bar)),
  third_stage_png: picture(
    380,
    460,
    at({ x: 50, y: -60, scale: 1.25 }, hollow()) + at({ x: -60, y: 70, turn: -12 }, joker()),
  ),
};
