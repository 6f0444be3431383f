/*
 * Builds a sidebar icon from sale_png with the shared sideIcon.
 */
import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('sale_png');
