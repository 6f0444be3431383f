/*
 * Builds a sidebar icon from supplies_png with the shared sideIcon.
 */
import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('supplies_png');
