/*
 * Puts the butterfly drawing on a 100 by 100 mission icon.
 */
import { BUTTERFLY } from '../../../kit/butterfly';
import { picture } from '../../../kit/draw';

export default { mission_kingscup_png: picture(100, 100, BUTTERFLY) };
