/*
 * Builds a sidebar icon from chain_png with the shared sideIcon.
 */
import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('chain_png');
