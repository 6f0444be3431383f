/*
 * Exports a fish one column wide and two rows high, 180 by 360.
 */
import { fish } from './skeletons';

export default fish('fish_2', 1, 2);
