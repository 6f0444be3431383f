/*
 * Draws a server and a phone, each as an icon and both together in one scene with an arrow between
 * them, along with a badge and background plates. Icons and scene use the same two drawings, so a
 * change to either drawing shows in both places.
 */
import { LAGOON } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { phone, server } from '../../../kit/saves';
import { LIGHTS } from '../../../kit/scene';
import { stillStage } from '../../../kit/stage';
import { tickBadge } from '../../../kit/tickBadge';

/**
 * Drawn pointing down. The scene turns it by -90 degrees, so that it points right, from the server
 * at x -116 to the phone at x 122.
 */
const arrow =
  '<path d="M0 -26V20M-18 4L0 24L18 4" fill="none" stroke="#175A9E" stroke-width="13" stroke-linecap="round" stroke-linejoin="round"/>';

/**
 * A bordered plate is 4 smaller than its canvas, as half of its stroke falls outside the shape on
 * each side: in tile_bg 128 + 4 fills the 132.
 */
export default {
  server: picture(160, 104, at({ y: 6 }, server)),
  local: picture(160, 104, phone),
  corrupted_png: stillStage(
    { width: 548, height: 270, light: LIGHTS.morning, sun: 16, shore: -60, shadow: [-112, 200] },
    at({ x: -116, y: 8, scale: 1.3 }, server),
    at({ x: 122, y: 10, scale: 1.8 }, phone),
    at({ x: 20, y: 12, turn: -90, scale: 0.9 }, arrow),
  ),
  badge: tickBadge(84),
  tile_bg: picture(132, 132, plate(0, 0, 128, 128, 40, 'fill="#F6DDAE" stroke="#E6C48E" stroke-width="4"')),
  save_bg: picture(
    120,
    150,
    plate(0, 0, 116, 116, 30, `fill="${fade('#FFFFFF', '#FFF6E0')}" stroke="#E6C48E" stroke-width="4"`),
  ),
  // Its words stand left of and above its middle.
  level_bg: picture(370, 130, at({ x: -11, y: -8 }, plate(0, 0, 330, 92, 46, `fill="${fade(...LAGOON)}"`))),
};
