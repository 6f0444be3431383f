/*
 * Exports one icon, a bolt star at 0.6 of its size on a 60 by 60 picture.
 */
import { at, picture } from '../../../kit/draw';
import { boltStar } from '../../../kit/storm';

export default { lighting_rush_tablerow_icon: picture(60, 60, at({ scale: 0.6 }, boltStar())) };
