/*
 * Draws the parts of the menu bar: coin, counter, sticker, avatar frame, round background and plus
 * button. Purple from the shared palette colours both the sticker and the round background, and
 * ivory the avatar's frame, so a change of the palette reaches them together.
 */
import { coin } from '../../../kit/coin';
import { CANDY, IVORY } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { SIGNS } from '../../../kit/signs';
import { button, slab } from '../../../kit/slab';

const { purple } = CANDY;
/** With free room above and below it, where a finger still hits the counter. */
const counter = [
  plate(0, 1.5, 110, 59, 29, 'fill="#FFFFFF" opacity=".55"'),
  plate(0, -1, 110, 58, 29, `fill="${fade('#083442', '#0F5468')}"`),
].join('');
/**
 * Both states come from the same size, radius and sign, so that the button does not jump when one
 * picture replaces the other.
 */
const plus = (pressed = false) =>
  button(60, 66, 'green', { pressed, radius: 19, sign: at({ scale: 0.72 }, SIGNS.plus) });

export default {
  gold_png: picture(94, 96, at({ scale: 0.94 }, coin())),
  menubar_bg_png: picture(112, 84, counter),
  premium_sticker: picture(
    124,
    34,
    plate(0, 1, 122, 32, 16, `fill="${purple.lip}"`) +
      plate(0, -1, 122, 30, 15, `fill="${fade(...purple.face)}"`),
  ),
  // The player's picture lies on it, 72 wide.
  menubar_avatar_bg_png: picture(96, 104, slab({ width: 86, height: 86, radius: 25, lip: 5 }, IVORY)),
  menubar_avatar_foreground_png: picture(
    74,
    74,
    plate(0, 0, 71, 71, 18, `fill="none" stroke="${IVORY.lip}" stroke-width="3"`),
  ),
  menubar_round_bg_png: picture(
    48,
    48,
    `<circle r="23" fill="${IVORY.face[0]}"/><circle r="20" fill="${fade(...purple.face)}"/>`,
  ),
  plus_button_png: plus(),
  plus_button_on_png: plus(true),
};
