/*
 * Builds a sidebar icon from pack_png with the shared sideIcon.
 */
import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('pack_png');
