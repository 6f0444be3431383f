/*
 * Exports a fish two columns wide and three rows high, 360 by 540.
 */
import { fish } from './skeletons';

export default fish('fish_4', 2, 3);
