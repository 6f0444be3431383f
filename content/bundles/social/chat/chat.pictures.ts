/*
 * Draws the chat's pictures: backgrounds, text fields, speech bubbles, buttons and the marks of a
 * message's state. Small builders turn colours and a side or an edge into markup, and the exported
 * record gives each result its key. Paired pictures come from one builder, so they keep the same
 * size and shape.
 */
import { CANDY, IVORY } from '../../../kit/colours';
import { at, picture, plate } from '../../../kit/draw';
import { hero } from '../../../kit/hero';
import { filled, SIGNS } from '../../../kit/signs';
import { button } from '../../../kit/slab';
import { tickBadge } from '../../../kit/tickBadge';

const GREY = '#8A8A8A';
const PAPER_PLANE = filled('M-22 -19L25 0L-22 19L-16 4L4 0L-16 -4Z');

const stroke = (path: string, colour: string) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="3.5" stroke-linecap="round" stroke-linejoin="round"/>`;
/**
 * One canvas for the drawn marks, so that swapping one for another changes no size.
 */
const mark = (shapes: string) => picture(36, 26, shapes);

/** Its sharp corner points to the speaker's side. */
function bubble(face: string, lip: string, side: -1 | 1): string {
  // The small plate ends flush with the large one, at 32 + 20 = 52 across and 30 + 20 = 50 up. It
  // thus covers the upper corner on the given side and makes its radius 6 instead of 30.
  const body = (y: number, colour: string) =>
    plate(0, y, 104, 100, 30, `fill="${colour}"`) + plate(32 * side, y - 30, 40, 40, 6, `fill="${colour}"`);
  return picture(114, 114, body(3, lip) + body(-2, face));
}

/**
 * The plates are wider than the canvas, so their side edges are cut off. An edge of 24 puts the
 * strip at 20 to 28, of which the 4 units up to 24 stay visible at the bottom; -24 does the same
 * at the top.
 */
const panel = (edge: number) =>
  picture(
    48,
    48,
    plate(0, 0, 52, 52, 0, `fill="${IVORY.face[0]}"`) + plate(0, edge, 52, 8, 0, `fill="${IVORY.lip}"`),
  );

/**
 * Half of the stroke lies outside the plate: 90 + 3 = 93 still fits into 96.
 */
const field = (face: string, edge: string) =>
  picture(96, 96, plate(0, 0, 90, 90, 26, `fill="${face}" stroke="${edge}" stroke-width="3"`));

export default {
  chat_bg: picture(16, 16, plate(0, 0, 20, 20, 0, 'fill="#D9F1F2"')),
  panelup: panel(24),
  paneldown: panel(-24),
  textbox: field('#FFFFFF', IVORY.lip),
  gift_bg: field('#FFF4D9', '#F0D29A'),
  dialog_box_white: bubble('#FFFFFF', '#A9CFD4', -1),
  dialog_box_green: bubble('#DDF8C2', '#9CCB86', 1),
  dialogue_separator: picture(16, 4, plate(0, 0, 20, 8, 0, 'fill="#A9CFD4"')),
  helper_png: picture(100, 120, at({ y: 57, scale: 0.23 }, hero('talking'))),
  icon_back: button(96, 100, 'blue', { sign: SIGNS.back }),
  panel_on: button(112, 116, 'green', { sign: at({ x: 3 }, PAPER_PLANE) }),
  panel_off: button(112, 116, 'sand', { sign: at({ x: 3 }, PAPER_PLANE) }),
  accept_button: button(120, 60, 'gold'),
  accept_button_on: button(120, 60, 'gold', { pressed: true }),
  checkmark_tmp: mark(
    `<circle r="10" fill="none" stroke="${GREY}" stroke-width="3"/>${stroke('M0 -5V0L4 3', GREY)}`,
  ),
  checkmark_sent: mark(stroke('M-9 1L-3 7L10 -7', GREY)),
  checkmark_read: mark(stroke('M-15 1L-9 7L4 -7M0 5L2 7L15 -7', CANDY.blue.face[1])),
  checkmark_gift: tickBadge(56),
};
