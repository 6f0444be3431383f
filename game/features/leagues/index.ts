import { addEntry } from '../../core/addEntry';
import { InitByFeature } from '../../core/startHooks';
import { registerToolbarItem } from '../../hud/toolbar';
import { vandrel } from '../../vandrel';
import { Leagues } from './Leagues';
import { LeaguesToolbarItem } from './LeaguesToolbarItem';

export { LeaguesUpgradeWindow } from './LeaguesUpgradeWindow';
export { LeaguesWindow } from './LeaguesWindow';
export { Leagues, LeaguesToolbarItem };

addEntry(InitByFeature, 'leagues', () => {
  vandrel.leagues = new Leagues();
});

registerToolbarItem('LeaguesToolbarItem', () => vandrel.leagues && new LeaguesToolbarItem());
