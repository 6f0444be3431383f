/*
 * Makes a side icon's skeleton from the piggy bank's picture.
 */
import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('piggybank_png');
