import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(420, 340, 'crate_png');
