/*
 * Draws the happy hero, 364 by 502 units reduced to 290 by 400.
 */
import { picture } from '../../../kit/draw';
import { hero } from '../../../kit/hero';

export default { hero_png: picture(290, 400, hero('happy'), { x: -182, y: -496, width: 364, height: 502 }) };
