/*
 * Layers a wheel from back to front: blurred shadow, wooden rim, dark face, then a shade above and
 * a gleam below.
 */
import { SHADOW } from './colours';
import { fade, glow, soft } from './draw';

/** The wheel's disc without letters, 504 wide, its middle at 0, 0. */
export function wheel(): string {
  // The darker rim is as large as the lighter one but 7 lower, so it shows beneath as thickness.
  return [
    `<circle cy="12" r="247" fill="${SHADOW}" opacity=".42" filter="${soft(8)}"/>`,
    '<circle cy="6" r="252" fill="#8A4F26"/>',
    `<circle cy="-1" r="252" fill="${fade('#F3C283', '#C98449', '#9A5A2B')}"/>`,
    `<circle cy="-1" r="243.5" fill="${fade('#9A5A2B', '#F0BD7C')}"/>`,
    `<circle cy="-1" r="241.5" fill="${glow('#13698A', '#0B4661@.5', '#08364B@.8', '#072E41')}"/>`,
    '<path d="M-223 -92A241 241 0 0 1 223 -92A247 233 0 0 0 -223 -92Z" fill="#052430" opacity=".5"/>',
    '<path d="M-168 172A241 241 0 0 0 168 172A300 300 0 0 1 -168 172Z" fill="#5CD6DE" opacity=".16"/>',
  ].join('');
}
