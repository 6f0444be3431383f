/*
 * Exports a fish of one cell, 180 by 180 units.
 */
import { fish } from './skeletons';

export default fish('fish_1', 1, 1);
