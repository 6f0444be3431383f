import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(380, 320, 'chest_png');
