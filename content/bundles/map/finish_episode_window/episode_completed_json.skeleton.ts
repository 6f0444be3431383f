import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(440, 330, 'episode_prize_png');
