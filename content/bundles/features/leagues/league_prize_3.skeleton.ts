import { prizeSkeleton } from '../../../kit/prize';

export default prizeSkeleton(400, 300, 'league_badge_3', 'open');
