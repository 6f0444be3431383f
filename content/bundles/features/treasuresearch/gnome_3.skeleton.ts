/*
 * Exports a fish of two columns and two rows, 360 by 360.
 */
import { fish } from './skeletons';

export default fish('fish_3', 2, 2);
