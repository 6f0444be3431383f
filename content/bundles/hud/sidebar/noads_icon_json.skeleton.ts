/*
 * Builds a sidebar icon from noads_png with the shared sideIcon.
 */
import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('noads_png');
