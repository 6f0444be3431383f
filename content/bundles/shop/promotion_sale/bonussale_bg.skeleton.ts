/*
 * Builds the low stall's skeleton, which goes without a sign.
 */
import { LOW, stallSkeleton } from './stall';

export default stallSkeleton('stall_png', LOW);
