/*
 * Draws an empty and a ticked box, and takes a smaller tick from the shared signs. Both boxes are
 * 64 by 68 with a 60 wide plate, so one fits exactly over the other.
 */
import { picture, plate } from '../../../kit/draw';
import { SIGNS } from '../../../kit/signs';

/**
 * The lowest plate is shifted down by 3 and shows as a darker edge.
 */
const box = [
  plate(0, 3, 60, 60, 17, 'fill="#C98C4E"'),
  plate(0, 0, 60, 60, 17, 'fill="#D29C58"'),
  plate(0, 0, 54, 54, 14, 'fill="#FFFDF4"'),
].join('');
/** Covers the whole box: a ticked one is green and not only marked. */
const ticked = [
  plate(0, 0, 60, 60, 17, 'fill="#1E7A33"'),
  plate(0, 0, 54, 54, 14, 'fill="#35A536"'),
  '<path d="M-15 0L-4 12L17 -12" fill="none" stroke="#FFFFFF" stroke-width="10" stroke-linecap="round" stroke-linejoin="round"/>',
].join('');

export default {
  checkbox_background_png: picture(64, 68, box),
  check_mark_png: picture(64, 68, ticked),
  settings_checkmark_png: picture(56, 44, SIGNS.tick),
};
