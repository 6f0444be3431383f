/*
 * Builds the tall stall's skeleton, which carries the sign itself.
 */
import { stallSkeleton, TALL } from './stall';

export default stallSkeleton('stall_vertical_png', TALL);
