/*
 * Builds the bonus chest skeleton for the horizontal layout, with 1.
 */
import { bonusChest } from '../../../kit/bonusChest';

export default bonusChest(1);
