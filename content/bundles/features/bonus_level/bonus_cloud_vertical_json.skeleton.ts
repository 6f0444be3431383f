/*
 * Builds the cloud skeleton with a single cloud at the origin.
 */
import { bonusClouds } from '../../../kit/bonusChest';

export default bonusClouds([260, 110], [{ at: [0, 0], scale: 1 }]);
