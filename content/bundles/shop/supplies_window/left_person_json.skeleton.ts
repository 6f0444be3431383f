/*
 * Gives the person on the left the shared hero skeleton.
 */
import { heroSkeleton } from '../../../kit/heroSkeleton';

export default heroSkeleton();
