/*
 * Builds the broad storm, 736 by 366, over its own sky.
 */
import { stormSkeleton } from '../../../kit/storm';
import { SKIES } from './measures';

export default stormSkeleton(SKIES.wide, 'sky_wide_png', [
  [-240, 10, 1.05],
  [235, 20, 0.95],
  [-135, -68, 0.6],
  [145, -62, 0.65],
]);
