import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(480, 400, 'chest_png');
