/*
 * Draws the play button and three kinds of close button, each with a pressed twin of the same
 * size, so that swapping the two moves nothing.
 */
import { at } from '../../../kit/draw';
import { SIGNS } from '../../../kit/signs';
import { button } from '../../../kit/slab';

/**
 * The cross grows with the button: its scale is about 0.82 at size 64 and 1.38 at 108.
 */
const close = (size: number, radius: number, pressed = false) =>
  button(size, size + 6, 'red', { pressed, radius, sign: at({ scale: size / 78 }, SIGNS.cross) });

export default {
  play_button_png: button(110, 100, 'green', { radius: 30 }),
  play_button_on_png: button(110, 100, 'green', { pressed: true, radius: 30 }),
  window_close_png: close(108, 36),
  window_close_on_png: close(108, 36, true),
  window_close_round_png: close(104, 60),
  window_close_round_on_png: close(104, 60, true),
  close_small: close(64, 22),
  close_small_on: close(64, 22, true),
};
