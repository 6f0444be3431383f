/*
 * Draws the background of a friend's message and the icons for sending a life, a star or coins and
 * for accepting coins. The heart is drawn here, while star and coins come from the kit and are
 * scaled to their canvases.
 */
import { coin } from '../../../kit/coin';
import { IVORY } from '../../../kit/colours';
import { at, fade, picture } from '../../../kit/draw';
import { slab } from '../../../kit/slab';
import { goldStar } from '../../../kit/star';

const HEART = 'M0 42C-62 2 -50 -40 -24 -40C-12 -40 -3 -33 0 -24C3 -33 12 -40 24 -40C50 -40 62 2 0 42Z';
/**
 * The first path is the same heart 6 units lower, so it shows as a darker rim under the face.
 */
const heart = [
  `<path d="${HEART}" transform="translate(0 6)" fill="#B02F3C"/>`,
  `<path d="${HEART}" fill="${fade('#FF9A85', '#EC4B4B')}"/>`,
  '<path d="M-36 -12C-36 -24 -30 -30 -22 -30" fill="none" stroke="#FFFFFF" stroke-width="7" stroke-linecap="round" opacity=".7"/>',
].join('');

/**
 * Joined coins overlap in their order: the accept icon names its big coin last to keep it in
 * front.
 */
const coinAt = (x: number, y: number, scale: number) => at({ x, y, scale }, coin());

export default {
  // As high as the card that it is stretched to, so that its colour fades over the whole of it.
  friend_message_bg_png: picture(
    110,
    270,
    at({ y: -9 }, slab({ width: 100, height: 246, radius: 36, lip: 10 }, { ...IVORY, gloss: 0 })),
  ),
  send_life_icon: picture(72, 72, at({ y: 2, scale: 0.66 }, heart)),
  send_star_icon: picture(72, 72, at({ scale: 0.66 }, goldStar())),
  send_coins_icon: picture(72, 72, coinAt(0, 0, 0.7)),
  accept_stuck_coins_icon: picture(104, 72, coinAt(-25, 4, 0.52) + coinAt(25, 4, 0.52) + coinAt(0, 0, 0.7)),
};
