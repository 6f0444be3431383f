import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(340, 320, 'hard_sign_png');
