/*
 * Builds the prize skeleton around `stage_2`, the picture of three stars.
 */
import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(300, 260, 'stage_2', undefined, 'stage2');
