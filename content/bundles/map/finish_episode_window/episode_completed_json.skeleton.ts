import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(300, 300, 'episode_prize_png');
