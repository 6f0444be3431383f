import type { Snapshot } from '#connector';
import { isRecord } from '../../core/records';
import { readAs, shape, type ValueOf } from '../../core/shapes';
import { LEVELS_PER_EPISODE } from '../../core/texts';
import { vandrel } from '../../vandrel';
import type { LevelPosition } from '../account/User';
import { TYPES } from '../store/storageKeys';
import { forgetNotes, keepWinnings } from './boughtGoods';
import { readTables } from './localCopy';

/** The store writes the record, still empty, when it finds the save corrupted. */
const FOUND = shape.record({ gold: shape.amount(), level: shape.amount() });

/** What is damaged on the server reads as no number, and stays no number: the device keeps its own. */
const REMOTE_USER = shape.record({
  episode: shape.count(Number.NaN),
  level: shape.count(Number.NaN),
  progress: shape.count(0),
});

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
    forgetNotes();
  },

  /** The server's copy, with the levels and the coins that were won since. */
  addWinnings(remote: Snapshot): Snapshot {
    if (!isRecord(remote.users)) return remote;
    const { user, dataLoader } = vandrel;
    const { gold = user.gold, level = user.getVirtualLevel() } = dataLoader.read(TYPES.CORRUPTED, FOUND);
    const position = addLevels(readAs(REMOTE_USER, remote.users), user.getVirtualLevel() - level);
    return keepWinnings(remote, readTables(), { position, coins: Math.max(0, user.gold - gold) });
  },

  forget: (): void => vandrel.dataLoader.remove(TYPES.CORRUPTED),
};

/** No further than the player is here: on another phone the same levels may have been won. */
function addLevels(copy: ValueOf<typeof REMOTE_USER>, won: number): Partial<LevelPosition> {
  const { user } = vandrel;
  const number = LEVELS_PER_EPISODE * copy.episode + copy.level;
  const added = Math.min(won, user.getVirtualLevel() - (number + copy.progress + 1));
  if (!(added > 0)) return {};
  // Past the last episode, levels are counted apart.
  const left = Math.max(0, LEVELS_PER_EPISODE * user.getEpisodesAmount() - number);
  const next = number + Math.min(added, left);
  return {
    episode: Math.floor(next / LEVELS_PER_EPISODE),
    level: next % LEVELS_PER_EPISODE,
    progress: copy.progress + Math.max(0, added - left),
  };
}
