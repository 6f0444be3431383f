/*
 * Builds a sidebar icon from fishing_png with the shared sideIcon.
 */
import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('fishing_png');
