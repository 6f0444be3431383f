/*
 * Builds a sidebar icon from pig_png with the shared sideIcon.
 */
import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('pig_png');
