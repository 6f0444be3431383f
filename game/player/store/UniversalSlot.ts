import type { Fields } from '../../core/records';
import { readAs, type Shape } from '../../core/shapes';
import { isEmpty } from '../../core/texts';
import { vandrel } from '../../vandrel';
import { SyncAdapters, type SyncTable, type SyncTables, slotTable } from '../sync/SyncAdapters';
import { readServerValues } from '../sync/serverCopy';
import type { StoreOptions } from './DataLoader';
import { slotKey } from './slots';

declare module '../sync/SyncAdapters' {
  interface SyncTables {
    locations: Fields;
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

/** Serves one name in the place of the device's store. */
export interface KeyHandler {
  load?(): unknown;
  save?(value: unknown, silent?: boolean): void;
  reset?(): void;
}

interface SlotTable<Info> {
  getInfo(slot: UniversalSlot): Info | undefined;
  updateInfo(slot: UniversalSlot, record: unknown): void;
  blank: Info;
}

/** Keeps a location's values on the device, and sends them as one sync table. */
export class UniversalSlot implements Slot {
  static readonly HANDLER_FACTORIES: Record<string, (slot: UniversalSlot) => KeyHandler> = {};
  /** Names that travel in a table of their own. */
  static readonly keysToTable: Record<string, SyncTable> = {};

  /** Full keys of the values that exist. */
  readonly keysCache: Set<string>;
  readonly handlers: Record<string, KeyHandler> = {};

  constructor(
    readonly slotId: string,
    /** By name: what its key begins with, for a value that was stored before there were slots. */
    readonly keyOverrides: Record<string, string> = {},
    readonly localKeyPrefix?: string,
  ) {
    this.keysCache = new Set(vandrel.dataLoader.listExistingKeys(this.storeKey('')));
    for (const [name, create] of Object.entries(UniversalSlot.HANDLER_FACTORIES))
      this.handlers[name] = create(this);
    for (const name of Object.keys(keyOverrides)) this.keysCache.add(this.storeKey(name));
  }

  /** Slots take their copy before the other tables, which read them. */
  static registerTable<Name extends SyncTable>(name: Name, table: SlotTable<SyncTables[Name]>): void {
    const getSlot = (slotId: string) => vandrel.dataSlots.getSlot(slotId) as UniversalSlot;
    UniversalSlot.keysToTable[name] = name;
    SyncAdapters.registerBySlots(name, {
      order: -1,
      blank: table.blank,
      getInfo: (slotId) => table.getInfo(getSlot(slotId)),
      updateInfo: (slotId, record) => table.updateInfo(getSlot(slotId), record),
    });
  }

  storeKey(name: string): string {
    const { slotId, keyOverrides, localKeyPrefix } = this;
    if (keyOverrides[name]) return keyOverrides[name] + slotId;
    if (localKeyPrefix && this.isLocalKey(name)) return `${localKeyPrefix}_${name}${slotId}`;
    return slotKey(slotId, name);
  }

  isLocalKey(name: string): boolean {
    return name.startsWith(LOCAL);
  }

  syncKey(name: string): SyncTable {
    return UniversalSlot.keysToTable[name] ?? TABLE;
  }

  load<T = unknown>(name: string, options?: StoreOptions): T | undefined {
    const handler = this.handlers[name];
    return handler?.load ? (handler.load() as T) : vandrel.dataLoader.load<T>(this.storeKey(name), options);
  }

  read<T>(name: string, form: Shape<T>): T {
    if (this.handlers[name]?.load) return readAs(form, this.load(name));
    return vandrel.dataLoader.read(this.storeKey(name), form);
  }

  save(name: string, value: unknown, silent?: boolean, options?: StoreOptions): void {
    const handler = this.handlers[name];
    if (handler?.save) handler.save(value, silent);
    else this.saveToStorage(name, value, silent, options);
  }

  saveToStorage(name: string, value: unknown, silent?: boolean, options?: StoreOptions): void {
    const key = this.storeKey(name);
    if (isEmpty(value)) {
      vandrel.dataLoader.remove(key);
      this.keysCache.delete(key);
    } else {
      vandrel.dataLoader.save(key, value, options);
      this.keysCache.add(key);
    }
    vandrel.backwardCompatibility.save(key, silent);
    if (!silent && !this.isLocalKey(name)) this.addUpdateTask(name);
  }

  remove(name: string, silent?: boolean, options?: StoreOptions): void {
    this.save(name, undefined, silent, options);
  }

  reset(): void {
    const keys = [...this.keysCache];
    this.clear();
    // Only now, for a mirror reads the slot's other values too.
    for (const key of keys) vandrel.backwardCompatibility.save(key);
    this.resetStorage();
    for (const handler of Object.values(this.handlers)) handler.reset?.();
    this.addUpdateTask('all');
  }

  /** For a slot that keeps something elsewhere. */
  resetStorage(): void {}

  /** For the table in which the name travels; "all" means every table of the slot. */
  addUpdateTask(name: string): void {
    const names = name === 'all' ? Object.keys(UniversalSlot.keysToTable) : [name];
    for (const each of names) connector.synchronizer.addSendTask(slotTable(this.syncKey(each), this.slotId));
  }

  getLocationInfo(): Fields {
    const prefix = this.storeKey('');
    const values = [...this.keysCache]
      .filter((key) => key.startsWith(prefix))
      .map((key) => [key.slice(prefix.length), vandrel.dataLoader.load(key)] as const);
    const isSent = (name: string) => !this.isLocalKey(name) && this.syncKey(name) === TABLE;
    return Object.fromEntries(values.filter(([name, value]) => isSent(name) && !isEmpty(value)));
  }

  /** The server's copy replaces everything; nothing has to be sent back. */
  updateLocationInfo(record: unknown): void {
    const values = readServerValues(record, this.getLocationInfo());
    this.clear();
    for (const [name, value] of Object.entries(values)) {
      const key = this.storeKey(name);
      vandrel.dataLoader.save(key, value);
      this.keysCache.add(key);
    }
  }

  private clear(): void {
    for (const key of this.keysCache) vandrel.dataLoader.remove(key);
    this.keysCache.clear();
  }
}

UniversalSlot.registerTable(TABLE, {
  blank: {},
  getInfo: (slot) => slot.getLocationInfo(),
  updateInfo: (slot, record) => slot.updateLocationInfo(record),
});
