/*
 * Builds a sidebar icon from cup_png with the shared sideIcon.
 */
import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('cup_png');
