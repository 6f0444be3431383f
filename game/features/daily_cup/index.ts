import { addEntry } from '../../core/addEntry';
import { InitByFeature } from '../../core/startHooks';
import { registerSideBarIcon } from '../../hud/sidebar';
import { vandrel } from '../../vandrel';
import { Cup } from './Cup';
import { CupsConfig } from './CupsConfig';
import { DailyCupIcon } from './DailyCupIcon';
import './cupReward';

export { DailyCupLeadersWindow } from './DailyCupLeadersWindow';
export { DailyCupSceneComponent } from './DailyCupSceneComponent';
export { Cup, CupsConfig, DailyCupIcon };

addEntry(InitByFeature, 'daily_cup', () => {
  vandrel.dailyCup = new Cup(CupsConfig.TYPE_DAILY);
});

registerSideBarIcon('DailyCupIcon', () => new DailyCupIcon());
