import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrelEvents } from '../../core/vandrelEvents';
import { Placements } from '../../missions/placements/Placements';
import type { OldUserInfo } from '../../social/platform/PlatformLogic';
import { vandrel } from '../../vandrel';
import { importProgress } from './importProgress';

/** On some portals the player once had another id. Its progress is offered when it is the better one. */
export const OldUserPlacements = {
  load(): void {
    const { platformLogic, userIdsHistory, metrics, placements } = vandrel;
    platformLogic.loadOldUserId!((id, info) => {
      const isOther = id && id !== connector.platform.getUserID();
      const result = id ? (isOther ? 'other' : 'self') + compare(info) : 'empty';
      metrics.logEvent(vandrelEvents.DEBUG.OLD_USER_LOAD + result);
      if (!isOther) return;
      platformLogic.oldUserId = id;
      platformLogic.oldUserSource = info.source;
      userIdsHistory.add(id);
      placements.run(Placements.SYSTEM_FAULT);
    });
  },

  canSync(): boolean {
    const { CONFLICT, PULL, PUSH, WAIT } = connector.SYNC_STATUS;
    const busy: string[] = [CONFLICT, PULL, PUSH, WAIT];
    return !busy.includes(connector.synchronizer.status);
  },

  sync(): void {
    const { platformLogic } = vandrel;
    importProgress(platformLogic.oldUserId!, {
      onlyBetter: true,
      fromSource: platformLogic.oldUserSource,
      callback(result) {
        if (result !== 'load_failed') platformLogic.oldUserId = platformLogic.oldUserSource = undefined;
      },
    });
  },
};

function compare({ episode, level }: OldUserInfo): string {
  if (episode === undefined || level === undefined) return '';
  const own = vandrel.user.currentPhysicalLevel;
  const lead = episode - own.episode || level - own.level;
  return lead ? (lead > 0 ? '-better' : '-worse') : '-equals';
}

registerPlacement('loadOldUserId', {
  type: TRIGGERS.ONSHOW_OR_STARTUP,
  interval: '1 hour',
  filter: () => vandrel.platformLogic.loadOldUserId && !vandrel.platformLogic.oldUserId,
  action: () => OldUserPlacements.load(),
});

registerPlacement('syncOldUserId', {
  type: TRIGGERS.FREE_FOCUS | TRIGGERS.SYSTEM_FAULT,
  priority: 10000,
  interval: '1 minute',
  filter: () => vandrel.platformLogic.oldUserId && OldUserPlacements.canSync(),
  action: () => OldUserPlacements.sync(),
});
