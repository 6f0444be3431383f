import type { Snapshot } from '#connector';
import { addInOrder } from '../../core/addInOrder';
import { vandrel } from '../../vandrel';
import { SLOTS } from '../store/slots';

/** All tables of the sync server. Among those of equal `order`, the earlier one here takes its copy first. */
const TABLE_ORDER = [
  'header',
  'dataversion',
  'users',
  'userdelete',
  'settings',
  'serverflags',
  'syncedStorage',
  'metha',
  'bonuses',
  'boosters',
  'missions',
  'offers',
  'subscription',
  'forces',
  'cookiejar',
  'competitionstatistics',
  'paymentshistory',
  'payments',
  'stickersbook',
  'applyLoadedProgress',
  'locations',
  'noAds',
  'weeklygoals',
] as const;

/**
 * The record of each table on the sync server, by the table's name. An owner adds its own in its own file:
 * `declare module '../player/sync/SyncAdapters' { interface SyncTables { boosters: BoosterAmounts } }`.
 */
// biome-ignore lint/suspicious/noEmptyInterface: the owners fill it
export interface SyncTables {}

/** A name that has no place in `TABLE_ORDER` is none. */
export type SyncTable = keyof SyncTables & (typeof TABLE_ORDER)[number];

interface TableHooks<Info> {
  /** Undefined leaves the table out of sends and snapshots. */
  getInfo?(): Info | undefined;
  /** Before any table takes its copy. */
  beforeUpdate?(snapshot: Snapshot): void;
  /** After all tables have taken theirs. */
  afterUpdate?(): void;
  /** Lower ones take their copy first; 0 when absent. */
  order?: number;
}

interface TableCopy<Info> {
  /** Takes the server's copy, which another version of the game may have written: nothing in it can be relied on. */
  updateInfo(record: unknown): void;
  /** The record of a player who has done nothing yet. It stands where another account's copy has none. */
  blank: Info;
}

/** Without `blank`, the next account on the phone would go on with the former one's record. */
export type TableAdapter<Info> = TableHooks<Info> &
  (TableCopy<Info> | { [Name in keyof TableCopy<Info>]?: never });

export interface SlotHandler<Info> {
  getInfo(slotId: string): Info | undefined;
  updateInfo(slotId: string, record: unknown): void;
  beforeUpdate?(slotId: string, snapshot: Snapshot): void;
  blank: Info;
  order?: number;
}

type Adapters = { [Name in SyncTable]?: TableAdapter<SyncTables[Name]> };

/** What the synchronizer is started with. It walks the members, so `registerBySlots` is not enumerable. */
export const SyncAdapters = Object.defineProperty({}, 'registerBySlots', {
  value: registerBySlots,
}) as Adapters & {
  registerBySlots: typeof registerBySlots;
};

/** Called while the owner's file loads; the adapter reads its services when it is called. */
export function registerSyncTable<Name extends SyncTable>(
  name: Name,
  adapter: TableAdapter<SyncTables[Name]>,
): void {
  addInOrder(SyncAdapters, TABLE_ORDER, name, adapter);
}

/** Stores a record and has its table sent, unless it is the server's own copy. */
export function storeTable(name: SyncTable, key: string, record: unknown, isFromServer = false): void {
  vandrel.dataLoader.save(key, record);
  if (!isFromServer) connector.synchronizer.addSendTask(name);
}

export const listTables = () => Object.entries(SyncAdapters as Omit<typeof SyncAdapters, 'registerBySlots'>);

/** What is left of a player's progress when another account plays on: nothing. */
export function listBlankTables(): Snapshot {
  const blanks = listTables().map(([name, { blank }]) => [name, blank]);
  return structuredClone(Object.fromEntries(blanks.filter(([, blank]) => blank !== undefined)));
}

/** One table for each location slot, named after both. */
function registerBySlots<Name extends SyncTable>(name: Name, handler: SlotHandler<SyncTables[Name]>): void {
  for (const slotId of SLOTS) {
    registerSyncTable(slotTable(name, slotId), {
      getInfo: () => handler.getInfo(slotId),
      updateInfo: (record) => handler.updateInfo(slotId, record),
      beforeUpdate: (snapshot) => handler.beforeUpdate?.(slotId, snapshot),
      blank: handler.blank,
      order: handler.order,
    });
  }
}

/** The main slot's id is empty, so its table has the bare name. */
export function slotTable<Name extends SyncTable>(name: Name, slotId: string): Name {
  return (name + slotId) as Name;
}
