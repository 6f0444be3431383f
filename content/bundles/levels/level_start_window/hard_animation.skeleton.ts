import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(430, 400, 'hard_sign_png');
