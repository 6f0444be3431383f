/*
 * Shows the bonus prize through one animation, showUp.
 */
import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(400, 340, 'bonus_prize_png', 'showUp');
