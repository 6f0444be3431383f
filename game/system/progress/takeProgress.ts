import type { Snapshot } from '#connector';
import { TYPES } from '../../player/store/storageKeys';
import { BOUGHT_TABLES, keepBought } from '../../player/sync/boughtGoods';
import { corruptedSave } from '../../player/sync/corruptedSave';
import { leftAccounts } from '../../player/sync/leftAccounts';
import { applyTables, readTables } from '../../player/sync/localCopy';
import { listBlankTables } from '../../player/sync/SyncAdapters';
import { vandrel } from '../../vandrel';

/** The server's copy as the player would get it now. */
export function improveCopy(copy: Snapshot): Snapshot {
  if (connector.synchronizer.corrupted) return corruptedSave.addWinnings(copy);
  return keepBought(copy, readTables());
}

export function takeCopy(session: string, copy: Snapshot): void {
  const improved = improveCopy(copy);
  // Another account's copy has been completed already.
  replaceProgress(session, improved, improved !== copy || leftAccounts.isProgressBorrowed());
}

/** Forgets in the same write what the old progress was: after a kill in between, its goods would be added again. */
export function replaceProgress(session: string, copy: Snapshot, mustSend?: boolean): void {
  const { synchronizer, SYNC_STATUS } = connector;
  const { dataLoader } = vandrel;
  const keys = [TYPES.CORRUPTED, TYPES.BORROWED_PROGRESS, TYPES.LEFT_ACCOUNTS];
  const before = keys.map((key) => [key, dataLoader.load(key)] as const);
  const blank = leftAccounts.isProgressBorrowed() ? listBlankTables() : undefined;
  corruptedSave.forget();
  leftAccounts.settle();
  synchronizer.pull(session, copy, { blank, mustSend });
  if (synchronizer.status === SYNC_STATUS.IDLE) return;
  for (const [key, value] of before) if (value !== undefined) dataLoader.save(key, value);
}

/** This device is ahead. What only the other copy had bought is the player's all the same. */
export function keepProgress(session: string, other?: Snapshot): void {
  const { synchronizer } = connector;
  const own = readTables();
  const improved = other ? keepBought(own, other) : own;
  if (improved !== own) applyTables(improved, BOUGHT_TABLES);
  leftAccounts.settle();
  // Before the session: it would claim that nothing is left to add.
  synchronizer.flush();
  synchronizer.push(session);
}
