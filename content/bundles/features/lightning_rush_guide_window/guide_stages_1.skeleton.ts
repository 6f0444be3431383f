/*
 * Animates the picture stage_1; the last argument, stage1, has no underscore.
 */
import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(400, 340, 'stage_1', undefined, 'stage1');
