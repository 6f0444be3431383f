import { stallSkeleton } from './stall';

export default stallSkeleton('stall_png', 0);
