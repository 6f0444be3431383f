/*
 * Builds the staged skeleton that shows the picture `league_badge_3`.
 */
import { badgeOnStage } from './badgeOnStage';

export default badgeOnStage(3);
