/*
 * Builds the upright storm, 330 by 580, over its own sky.
 */
import { stormSkeleton } from '../../../kit/storm';
import { SKIES } from './measures';

export default stormSkeleton(SKIES.tall, 'sky_tall_png', [
  [-92, 130, 0.8],
  [98, 150, 0.55],
  [-100, -150, 0.55],
  [85, -135, 0.9],
]);
