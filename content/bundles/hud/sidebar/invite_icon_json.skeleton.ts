/*
 * Builds a sidebar icon from invite_png with the shared sideIcon.
 */
import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('invite_png');
