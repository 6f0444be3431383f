import { GameDataSaver } from '../../levels/game/GameDataSaver';
import { sendLetsPlayPush } from '../../player/stats/reminders';
import { registerSyncTable } from '../../player/sync/SyncAdapters';
import { vandrel } from '../../vandrel';

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    applyLoadedProgress: never;
  }
}

/** No record of its own: it lets go of what belonged to the replaced progress, and starts on the new one. */
registerSyncTable('applyLoadedProgress', {
  beforeUpdate: () => vandrel.meta.stopLocation(),
  afterUpdate() {
    const { meta, abExperiments, rewardedPromoTracker, eventBus } = vandrel;
    meta.switchLocation(meta.getMainLocationId());
    GameDataSaver.Reset();
    connector.notifications.cancelAll();
    // Past the user's throttle, which would leave no reminder when a resume has just planned them.
    sendLetsPlayPush();
    abExperiments.updateGroups();
    rewardedPromoTracker?.load();
    eventBus.trigger('progressReplaced');
  },
});
