/*
 * Builds the prize skeleton around `stage_1`, a picture drawn in rules.pictures.ts.
 */
import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(300, 260, 'stage_1', undefined, 'stage1');
