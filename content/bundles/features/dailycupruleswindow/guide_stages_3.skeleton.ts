/*
 * Builds the prize skeleton around `stage_3`, the picture of the cup.
 */
import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(300, 260, 'stage_3', undefined, 'stage3');
