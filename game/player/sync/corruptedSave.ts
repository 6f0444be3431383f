import type { Snapshot } from '#connector';
import { isRecord } from '../../core/records';
import { shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';
import { SyncUtils } from './SyncUtils';

/** The store writes the record, still empty, when it finds the save corrupted. */
const FOUND = shape.record({ gold: shape.amount(), level: shape.amount() });

/**
 * A save that does not fit its checksum. Until the server has been asked, which can take days without a connection,
 * nothing tells what is missing in it, but all that was won since it was found is known and must not be lost.
 */
export const corruptedSave = {
  isKnown: (): boolean => vandrel.dataLoader.hasKey(TYPES.CORRUPTED),

  /** What the player has at the first start on this save. */
  remember(): void {
    const { user, dataLoader } = vandrel;
    if (dataLoader.read(TYPES.CORRUPTED, FOUND).level !== undefined) return;
    dataLoader.save(TYPES.CORRUPTED, { gold: user.gold, level: user.getVirtualLevel() });
  },

  /** The server's copy, with the levels and the coins that were won since. */
  addWinnings(remote: Snapshot): Snapshot {
    const { user, dataLoader } = vandrel;
    const { gold = user.gold, level = user.getVirtualLevel() } = dataLoader.read(TYPES.CORRUPTED, FOUND);
    const copy = isRecord(remote.users) ? remote.users : {};
    const isAhead =
      user.getVirtualLevel() > level && SyncUtils.progressComparator(SyncUtils.getHeader(), remote) > 0;
    const users = {
      ...copy,
      ...(isAhead ? user.currentPhysicalLevel : {}),
      gold: (Number(copy.gold) || 0) + Math.max(0, user.gold - gold),
    };
    return { ...remote, users };
  },

  forget: (): void => vandrel.dataLoader.remove(TYPES.CORRUPTED),
};
