import type { SyncTable } from '../player/sync/SyncAdapters';
import { vandrel } from '../vandrel';

export interface ChestOptions {
  /** The key under which it is stored. */
  storage: string;
  /** Without one the chest stays on the device. */
  serverTaskName?: SyncTable;
  isNewUser?: boolean;
  /** The subclass calls `start` when its own fields stand: their initialisers would undo what was loaded. */
  startsLater?: boolean;
}

/** A chest that is locked or not, and remembers it. */
export class Chest {
  locked = false;
  storage: string;
  serverTaskName?: SyncTable;
  /** Hears of `unlock` and `open`. */
  changeLockedListener: () => void = () => {};

  constructor({ storage, serverTaskName, isNewUser, startsLater }: ChestOptions) {
    this.storage = storage;
    this.serverTaskName = serverTaskName;
    if (!startsLater) this.start(isNewUser);
  }

  protected start(isNewUser?: boolean): void {
    if (isNewUser) this.startNew();
    else this.load();
  }

  load(): void {
    const stored = vandrel.dataLoader.load(this.storage);
    if (stored === undefined) this.startNew();
    else this.fromJSON(stored);
  }

  save(sync?: boolean): void {
    vandrel.dataLoader.save(this.storage, this.toJSON());
    if (this.serverTaskName && sync !== false) connector.synchronizer.addSendTask(this.serverTaskName);
  }

  fromJSON(value: unknown): void {
    this.locked = value as boolean;
  }

  toJSON(): unknown {
    return this.locked;
  }

  initializeForNewUser(): void {
    this.locked = false;
  }

  /** Whoever unlocks or opens it also saves it. */
  unlock(): void {
    this.locked = false;
    this.changeLockedListener();
  }

  open(): void {
    this.locked = true;
    this.changeLockedListener();
  }

  private startNew(): void {
    this.initializeForNewUser();
    this.save();
  }
}
