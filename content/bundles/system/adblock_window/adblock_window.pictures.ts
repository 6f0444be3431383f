/*
 * Draws a slightly tilted no-ads sign on a sky-blue disc with a brown rim.
 */
import { at, fade, picture } from '../../../kit/draw';
import { ICONS } from '../../../kit/icons';

const disc = `<circle r="118" fill="#D29C58"/><circle r="113" fill="${fade('#8FD8F2', '#E2F9EF')}"/>`;

export default { adblock_icon_png: picture(240, 240, disc + at({ scale: 1.6, turn: -6 }, ICONS.noAds)) };
