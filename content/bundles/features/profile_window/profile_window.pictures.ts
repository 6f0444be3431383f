/*
 * Draws the small pieces of the profile window.
 */
import { CANDY } from '../../../kit/colours';
import { fade, picture, plate } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { tickBadge } from '../../../kit/tickBadge';

/**
 * In nickname_bg the white plate is painted first and lies 3 lower than the sand one of equal
 * size, so only a thin rim of it shows below.
 */
export default {
  generate_profile_icon: picture(52, 52, thing('die', 52)),
  avatar_mark: tickBadge(60),
  avatar_bg: picture(110, 110, plate(0, 0, 108, 108, 48, `fill="${fade(...CANDY.purple.face)}"`)),
  nickname_bg: picture(
    80,
    104,
    plate(0, 2, 78, 100, 30, 'fill="#FFFFFF" opacity=".8"') +
      plate(0, -1, 78, 100, 30, `fill="${fade('#E6C993', '#F5E0B4')}"`),
  ),
  scroll_border: picture(20, 5, plate(0, 0, 20, 5, 2.5, 'fill="#D9B67C"')),
};
