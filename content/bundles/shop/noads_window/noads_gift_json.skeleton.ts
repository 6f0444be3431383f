import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(400, 300, 'noads_gift_png');
