/*
 * Builds a sidebar icon from pack1_png with the shared sideIcon.
 */
import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('pack1_png');
