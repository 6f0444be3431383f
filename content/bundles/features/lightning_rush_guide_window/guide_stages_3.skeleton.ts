/*
 * Animates the picture stage_3; the last argument, stage3, has no underscore.
 */
import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(400, 340, 'stage_3', undefined, 'stage3');
