import type { Shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { registerSyncTable } from '../sync/SyncAdapters';
import { readServerValues } from '../sync/serverCopy';
import { TYPES } from './storageKeys';

declare module '../sync/SyncAdapters' {
  interface SyncTables {
    syncedStorage: Record<string, unknown>;
  }
}

const TABLE = 'syncedStorage';

/** A few named values that travel to the sync server together, for whoever needs no table of its own. */
export class SyncedStorage {
  /** Full keys of the values that exist. */
  readonly keysCache: Set<string>;

  constructor() {
    this.keysCache = new Set(vandrel.dataLoader.listExistingKeys(this.storeKey('')));
  }

  storeKey(name: string): string {
    return `${TYPES.SYSTORE}_${name}`;
  }

  load<T = unknown>(name: string): T | undefined {
    return vandrel.dataLoader.load<T>(this.storeKey(name));
  }

  read<T>(name: string, form: Shape<T>): T {
    return vandrel.dataLoader.read(this.storeKey(name), form);
  }

  save(name: string, value: unknown): void {
    this.store(name, value);
    this.addUpdateTask();
  }

  remove(name: string): void {
    const key = this.storeKey(name);
    this.keysCache.delete(key);
    vandrel.dataLoader.remove(key);
    this.addUpdateTask();
  }

  reset(): void {
    this.clear();
    this.addUpdateTask();
  }

  getInfo(): Record<string, unknown> {
    const prefix = this.storeKey('');
    const names = [...this.keysCache].map((key) => key.slice(prefix.length));
    return Object.fromEntries(names.map((name) => [name, this.load(name)]));
  }

  /** The server's copy replaces everything; nothing has to be sent back. */
  updateInfo(record: unknown): void {
    const values = readServerValues(record, this.getInfo());
    this.clear();
    for (const [name, value] of Object.entries(values)) this.store(name, value);
  }

  addUpdateTask(): void {
    connector.synchronizer.addSendTask(TABLE);
  }

  private store(name: string, value: unknown): void {
    const key = this.storeKey(name);
    this.keysCache.add(key);
    vandrel.dataLoader.save(key, value);
  }

  private clear(): void {
    for (const key of this.keysCache) vandrel.dataLoader.remove(key);
    this.keysCache.clear();
  }
}

registerSyncTable(TABLE, {
  blank: {},
  getInfo: () => vandrel.syncedStorage.getInfo(),
  updateInfo: (record) => vandrel.syncedStorage.updateInfo(record),
});
