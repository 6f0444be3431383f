/*
 * Shows the hard level's prize through one animation, showUp.
 */
import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(530, 400, 'hard_prize_png', 'showUp');
