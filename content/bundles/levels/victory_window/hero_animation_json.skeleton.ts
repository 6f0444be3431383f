/*
 * Shows the cheering hero through one animation, showUp.
 */
import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(530, 400, 'hero_prize_png', 'showUp');
