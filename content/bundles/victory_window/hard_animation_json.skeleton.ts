/*
 * Leaves the whole skeleton to prizeSkeleton and hands it hard_prize_png.
 */
import { prizeSkeleton } from '../../kit/prize';

export default prizeSkeleton(470, 400, 'hard_prize_png', 'showUp');
