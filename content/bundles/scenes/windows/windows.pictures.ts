/*
 * Draws the pictures that windows are put together from: frames, title plates, panels, the
 * backdrop, lianas and notches. Each key of the export names one picture, and the shapes come
 * mostly from the shared kit, with a few drawn here around the middle of their picture.
 */
import { fade, glow, picture, plate } from '../../../kit/draw';
import { trouble } from '../../../kit/trouble';
import { LIANAS, notches, titlePlate, titleRibbon, windowFrame } from '../../../kit/windows';

/** Sunk a little into the paper of a window, to hold together what belongs together. */
function panel(face: string, edge: string, light: string): string {
  // Three plates lie on each other, back to front. The edge reaches from -41 to 39 and the face
  // from -38 to 39, so the edge shows 3 at the top, while the light one ends at 41.5 and shows 2.5
  // at the bottom.
  return picture(
    84,
    84,
    [
      plate(0, 1.5, 82, 80, 26, `fill="${light}"`),
      plate(0, -1, 82, 80, 26, `fill="${edge}"`),
      plate(0, 0.5, 78, 77, 24, `fill="${face}"`),
    ].join(''),
  );
}

/**
 * Left and right notches are the same drawing, and so are top and bottom.
 */
export default {
  window_bg_png: windowFrame(true),
  window_foreground_png: windowFrame(false),
  window_title_bg_png: titlePlate(),
  window_title_bg_secondary_png: titleRibbon(),
  window_backdrop_png: picture(
    128,
    128,
    `<circle r="63" fill="${glow('#083442/.95', '#083442/.92@.5', '#083442/.72@.66', '#083442/.25@.86', '#083442/0')}"/>`,
  ),
  windows_group_bg_png: panel('#F7E0B6', '#D9B277', '#FFFDF4'),
  windows_details_bg_png: panel(fade('#FFFFFF', '#FFF6E0'), '#E6C48E', '#FFFFFF'),
  restart_png: trouble(),
  editbox_bg_png: picture(
    84,
    84,
    plate(0, 0, 82, 82, 26, 'fill="#C98C4E"') + plate(0, 1, 76, 75, 23, 'fill="#FFFFFF"'),
  ),
  window_title_decor: LIANAS.title(),
  window_top_liana: LIANAS.top(),
  window_side_liana: LIANAS.side(),
  window_bottom_liana: LIANAS.bottom(),
  window_notch_left: notches(true),
  window_notch_right: notches(true),
  window_notch_top: notches(false),
  window_notch_bottom: notches(false),
};
