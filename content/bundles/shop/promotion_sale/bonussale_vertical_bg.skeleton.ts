import { stallSkeleton, UPRIGHT_EXTRA } from './stall';

export default stallSkeleton('stall_vertical_png', UPRIGHT_EXTRA);
