/*
 * Builds the same chest for the vertical layout, with 0.7.
 */
import { bonusChest } from '../../../kit/bonusChest';

export default bonusChest(0.7);
