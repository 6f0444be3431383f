import { addEntry } from '../../core/addEntry';
import { InitByFeature } from '../../core/startHooks';
import { registerToolbarItem } from '../../hud/toolbar';
import { registerSyncTable } from '../../player/sync/SyncAdapters';
import { vandrel } from '../../vandrel';
import { MiniGame } from './MiniGame';
import { MiniGameToolbarItem } from './MiniGameToolbarItem';

export { DailyChest } from './DailyChest';
export { MiniGameWindow } from './MiniGameWindow';
export { MiniGame, MiniGameToolbarItem };

addEntry(InitByFeature, 'minigame', (isNewUser) => {
  vandrel.miniGame = new MiniGame({ isNewUser });
});

registerToolbarItem('MiniGameToolbarItem', () => vandrel.miniGame && new MiniGameToolbarItem());

registerSyncTable('bonuses', {
  blank: { event: 0 },
  getInfo: () => vandrel.miniGame?.getInfo(),
  updateInfo: (record) => vandrel.miniGame?.updateInfo(record),
});
