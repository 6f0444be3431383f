/*
 * Builds the bundle's effect map, with `lock_open` for unlocking a tab.
 */
import { effectMap } from '../../../sounds/effectMap';

export default effectMap('weekly_goals', { 'weekly_goals.tab.unlock': 'lock_open' });
