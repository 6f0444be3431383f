/*
 * Draws the collection window's album parts, tooltip, stamp and soft highlight.
 */
import { IVORY, SHADOW } from '../../../kit/colours';
import { at, fade, picture, plate, soft } from '../../../kit/draw';
import { SIGNS } from '../../../kit/signs';
import { albumPage, albumParts } from '../../../kit/stickers';

/**
 * The group opened in the second string closes in the third, so these two must stay together. The
 * pointer starts at 45, above the plate's edge at 47, and so hides the outline where it joins the
 * bubble.
 */
const bubble = [
  plate(0, -4, 308, 112, 34, `fill="${SHADOW}" opacity=".35" filter="${soft(4)}"`),
  `<g stroke="${IVORY.lip}" stroke-width="3" stroke-linejoin="round">${plate(0, -10, 312, 114, 34, `fill="${fade(...IVORY.face)}"`)}`,
  `<path d="M-20 45L0 68L20 45" fill="${IVORY.face[1]}"/></g>`,
];

/**
 * Dashes of length 0 with round caps become dots 12 wide. The circumference of about 314.16
 * divided by 17.45 gives 18 of them, evenly spaced.
 */
const stamp = [
  '<circle r="50" fill="#1E7A33" stroke="#1E7A33" stroke-width="12" stroke-dasharray="0 17.45" stroke-linecap="round"/>',
  `<circle r="43" fill="${fade('#8BDD4E', '#35A536')}" stroke="#FFFDF4" stroke-width="4"/>`,
  at({ turn: -8, scale: 1.2 }, SIGNS.tick),
];

export default {
  ...albumParts('green'),
  foreground_png: albumPage(),
  tooltip_bg_png: picture(332, 144, bubble.join('')),
  stamp_png: picture(116, 116, stamp.join('')),
  highlight_png: picture(224, 262, plate(0, -1, 198, 236, 34, `fill="#B566E0" filter="${soft(4)}"`)),
};
