/*
 * Draws the butterfly whole as an icon and in parts for rigging, both at 70.
 */
import { BUTTERFLY, butterflyParts } from '../../../kit/butterfly';
import { at, picture } from '../../../kit/draw';

export default { kingscup_icon: picture(70, 70, at({ scale: 0.7 }, BUTTERFLY)), ...butterflyParts(70) };
