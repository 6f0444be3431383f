import { addEntry } from '../../core/addEntry';
import { registerPlacement, TRIGGERS } from '../../core/placements';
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

registerPlacement('dailyCupReward', {
  type: TRIGGERS.FREE_FOCUS,
  throttled: true,
  filter: () => vandrel.dailyCup?.getReward(),
  action: () =>
    vandrel.focusManager.display({
      focus: 'dailyCupReward',
      action: (next) => vandrel.dailyCup!.receiveReward(next),
    }),
});
