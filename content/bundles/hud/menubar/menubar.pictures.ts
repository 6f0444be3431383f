import { coin } from '../../../kit/coin';
import { at, fade, picture, plate } from '../../../kit/draw';
import { SIGNS } from '../../../kit/signs';
import { button } from '../../../kit/slab';

const counter = [
  plate(0, 1.5, 110, 59, 29, 'fill="#FFFFFF" opacity=".55"'),
  plate(0, -1, 110, 58, 29, `fill="${fade('#083442', '#0F5468')}"`),
].join('');
const plus = (pressed = false) =>
  button(60, 66, 'green', { pressed, radius: 19, sign: at({ scale: 0.72 }, SIGNS.plus) });

export default {
  gold_png: picture(94, 96, at({ scale: 0.94 }, coin())),
  menubar_bg_png: picture(112, 62, counter),
  plus_button_png: plus(),
  plus_button_on_png: plus(true),
};
