/*
 * Puts the bolt star drawing on a 100 by 100 icon.
 */
import { picture } from '../../../kit/draw';
import { boltStar } from '../../../kit/storm';

export default { lighting_rush_icon: picture(100, 100, boltStar()) };
