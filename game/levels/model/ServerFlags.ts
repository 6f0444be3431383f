import { shape } from '../../core/shapes';
import { TYPES } from '../../player/store/storageKeys';
import { registerSyncTable, storeTable } from '../../player/sync/SyncAdapters';
import { readServerCopy } from '../../player/sync/serverCopy';
import { vandrel } from '../../vandrel';

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    serverflags: number[];
  }
}

const FLAGS = shape.list(shape.count());

/** Marks that the server may set on a player, or the game for the server to see. */
export class ServerFlags {
  static readonly PAGE_LIKED = 2;
  static readonly EXPEDITION_COMPENSATION = 5;

  flags: number[];

  constructor() {
    this.flags = vandrel.dataLoader.read(TYPES.SERVER_FLAGS, FLAGS);
  }

  hasFlag(flag: number): boolean {
    return this.flags.includes(flag);
  }

  setFlag(flag: number): void {
    if (this.hasFlag(flag)) return;
    this.flags.push(flag);
    this.save();
  }

  clearFlag(flag: number): void {
    this.flags = this.flags.filter((other) => other !== flag);
    this.save();
  }

  reset(): void {
    this.flags = [];
    this.save();
  }

  getInfo(): number[] {
    return this.flags;
  }

  updateInfo(flags: unknown = [], isFromServer?: boolean): void {
    this.flags = readServerCopy(FLAGS, flags, this.flags);
    this.save(isFromServer);
  }

  save(isFromServer?: boolean): void {
    storeTable('serverflags', TYPES.SERVER_FLAGS, this.flags, isFromServer);
  }
}

registerSyncTable('serverflags', {
  blank: [],
  getInfo: () => vandrel.serverFlags.getInfo(),
  updateInfo: (record) => vandrel.serverFlags.updateInfo(record, true),
});
