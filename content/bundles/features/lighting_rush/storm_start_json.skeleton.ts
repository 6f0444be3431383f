/*
 * Builds the start window's storm at the size its prefab reserves.
 */
import { stormSkeleton } from '../../../kit/storm';
import { SKIES } from './measures';

export default stormSkeleton(SKIES.start, 'sky_start_png', [
  [-185, 15, 1],
  [180, 25, 0.85],
  [-112, -72, 0.55],
  [128, -66, 0.6],
]);
