/*
 * Draws a ruby and a coin, an arrow and a heap of coins in one wide picture, and the ruby and the
 * arrow once more as small icons, with a plate for text besides.
 */
import { coin, heap } from '../../../kit/coin';
import { CANDY } from '../../../kit/colours';
import { at, fade, glow, picture, plate } from '../../../kit/draw';

const { red, green } = CANDY;

/**
 * The facets are see-through shapes over one filled outline, so the outline comes first and their
 * corners have to follow it. With its stroke it reaches 49.5 across; scaled by 0.55 that is about
 * 27, just within half of the 56 wide icon.
 */
const ruby = [
  `<path d="M-26 -34H26L46 -8L0 42L-46 -8Z" fill="${fade(...red.face)}" stroke="${red.lip}" stroke-width="7" stroke-linejoin="round"/>`,
  '<path d="M-24 -31H24L17 -8H-17Z" fill="#FFFFFF" opacity=".45"/>',
  '<path d="M-17 -8H17L0 36Z" fill="#FFFFFF" opacity=".2"/>',
  `<path d="M17 -8H42L0 38Z" fill="${red.lip}" opacity=".35"/>`,
].join('');

const arrow = `<path d="M-28 -8H4V-20L30 0L4 20V8H-28Z" fill="${fade(...green.face)}" stroke="${green.lip}" stroke-width="4" stroke-linejoin="round"/>`;

/**
 * In the wide picture the glow is painted first, to lie behind the heap.
 */
export default {
  ruby: picture(56, 56, at({ scale: 0.55 }, ruby)),
  arrow: picture(70, 50, arrow),
  text_bg: picture(96, 96, plate(0, 0, 92, 92, 26, 'fill="#FFFFFF" stroke="#E6C48E" stroke-width="4"')),
  picture: picture(
    620,
    240,
    [
      `<ellipse cx="170" rx="140" ry="120" fill="${glow('#FFE680', '#FFE680/0')}"/>`,
      at({ x: -150, y: 28, scale: 1.1 }, coin()),
      at({ x: -220, y: -14, scale: 1.35, turn: -12 }, ruby),
      at({ x: -14, scale: 1.7 }, arrow),
      at({ x: 180, y: 10, scale: 0.65 }, heap(4)),
    ].join(''),
  ),
};
