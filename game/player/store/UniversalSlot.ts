import type { Shape } from '../../core/shapes';
import { isEmpty } from '../../core/texts';
import { vandrel } from '../../vandrel';
import { slotTable } from '../sync/SyncAdapters';
import type { StoreOptions } from './DataLoader';
import { TYPES } from './storageKeys';

declare module '../sync/SyncAdapters' {
  interface SyncTables {
    locations: Record<string, unknown>;
  }
}

/** Names that begin like this stay on the device. */
const LOCAL = 'local_';
const TABLE = 'locations';

/** Where a location keeps its values. */
export interface Slot {
  load<T = unknown>(name: string, options?: StoreOptions): T | undefined;
  read<T>(name: string, form: Shape<T>): T;
  /** Silent: the change came from the server and need not be sent. */
  save(name: string, value: unknown, silent?: boolean, options?: StoreOptions): void;
  remove(name: string, silent?: boolean): void;
  reset(): void;
}

/** Keeps a location's values on the device, and sends them as one sync table. */
export class UniversalSlot implements Slot {
  /** Full keys of the values that exist. */
  readonly keysCache: Set<string>;

  constructor(readonly slotId: string) {
    this.keysCache = new Set(vandrel.dataLoader.listExistingKeys(this.storeKey('')));
  }

  storeKey(name: string): string {
    return `${TYPES.LOCATION}${this.slotId}_${name}`;
  }

  isLocalKey(name: string): boolean {
    return name.startsWith(LOCAL);
  }

  load<T = unknown>(name: string, options?: StoreOptions): T | undefined {
    return vandrel.dataLoader.load<T>(this.storeKey(name), options);
  }

  read<T>(name: string, form: Shape<T>): T {
    return vandrel.dataLoader.read(this.storeKey(name), form);
  }

  save(name: string, value: unknown, silent?: boolean, options?: StoreOptions): void {
    const key = this.storeKey(name);
    if (isEmpty(value)) {
      vandrel.dataLoader.remove(key);
      this.keysCache.delete(key);
    } else {
      vandrel.dataLoader.save(key, value, options);
      this.keysCache.add(key);
    }
    vandrel.backwardCompatibility.save(key, silent);
    if (!silent && !this.isLocalKey(name)) this.addUpdateTask();
  }

  remove(name: string, silent?: boolean): void {
    this.save(name, undefined, silent);
  }

  reset(): void {
    for (const key of this.keysCache) {
      vandrel.dataLoader.remove(key);
      vandrel.backwardCompatibility.save(key);
    }
    this.keysCache.clear();
    this.addUpdateTask();
  }

  addUpdateTask(): void {
    connector.synchronizer.addSendTask(slotTable(TABLE, this.slotId));
  }

  getLocationInfo(): Record<string, unknown> {
    const prefix = this.storeKey('');
    const names = [...this.keysCache].map((key) => key.slice(prefix.length));
    const values = names.filter((name) => !this.isLocalKey(name)).map((name) => [name, this.load(name)]);
    return Object.fromEntries(values.filter(([, value]) => !isEmpty(value)));
  }

  /** The server's copy replaces everything; nothing has to be sent back. */
  updateLocationInfo(values: Record<string, unknown>): void {
    for (const key of this.keysCache) vandrel.dataLoader.remove(key);
    this.keysCache.clear();
    for (const [name, value] of Object.entries(values)) {
      const key = this.storeKey(name);
      vandrel.dataLoader.save(key, value);
      this.keysCache.add(key);
    }
  }
}
