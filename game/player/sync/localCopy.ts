import type { Snapshot } from '#connector';
import { attempt } from '../../core/callbacks';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';
import { corruptedSave } from './corruptedSave';
import type { Doubts } from './joinCopies';
import { listTables, SyncAdapters, type SyncTable } from './SyncAdapters';

/** Why the progress on this device is not simply the account's own. */
export function readDoubts(): Doubts {
  return { isBorrowed: vandrel.dataLoader.hasKey(TYPES.BORROWED_PROGRESS), found: corruptedSave.find() };
}

/** All tables of this device, also before the synchronizer has them. A copy: the owners go on with their records. */
export function readTables(): Snapshot {
  const tables: Snapshot = {};
  for (const [name, table] of listTables()) {
    attempt(() => {
      tables[name] = table.getInfo?.();
    });
  }
  return JSON.parse(JSON.stringify(tables));
}

/** In the middle of play: what shows amounts is told. */
export function applyTables(copy: Snapshot, names: readonly SyncTable[]): void {
  const { user, boosters } = vandrel;
  for (const name of names) if (name in copy) SyncAdapters[name]?.updateInfo?.(copy[name]);
  user.onChangeHard(user.gold);
  for (const booster of boosters.listAll()) booster.onChange();
}
