import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(420, 340, 'sea_chest_png');
