import { isLocalhost } from '../../core/page';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';
import { forgetNotes } from './boughtGoods';
import { FOUND, type Found } from './joinCopies';

/**
 * A save that does not fit its checksum. Until the server has been asked, which can take days without a connection,
 * nothing tells what is missing in it, but all that was won since it was found is known and must not be lost.
 */
export const corruptedSave = {
  /** The store writes the record, still empty, when it finds the save corrupted. Developers change theirs by hand. */
  isKnown(): boolean {
    const { dataLoader, config } = vandrel;
    if (!dataLoader.hasKey(TYPES.CORRUPTED)) return false;
    return isLocalhost() || config.debugMode ? dataLoader.hasKey(TYPES.TEST_CORRUPTED) : true;
  },

  find: (): Found | undefined =>
    corruptedSave.isKnown() ? vandrel.dataLoader.read(TYPES.CORRUPTED, FOUND) : undefined,

  /** What the player has at the first start on this save. */
  remember(): void {
    const { user, dataLoader } = vandrel;
    if (dataLoader.read(TYPES.CORRUPTED, FOUND).level !== undefined) return;
    dataLoader.save(TYPES.CORRUPTED, { gold: user.gold, level: user.getVirtualLevel() });
    forgetNotes();
  },

  forget: (): void => vandrel.dataLoader.remove(TYPES.CORRUPTED),
};
