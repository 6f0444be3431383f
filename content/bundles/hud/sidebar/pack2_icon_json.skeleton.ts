/*
 * Builds a sidebar icon from pack2_png with the shared sideIcon.
 */
import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('pack2_png');
