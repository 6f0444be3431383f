import type { Connector } from '#connector';
import { throwAsync } from '../../core/errors';

export type DeviceStorage = ReturnType<Connector['dataLoader']['getLocalStorage']>;

/** The new text of each key; null removes it. */
export type Batch = Map<string, string | null>;

const INTERRUPTED = '{}';

/**
 * Writes records that belong together: all of them, or none.
 *
 * Before them, the checksum's record takes a copy of the whole batch, and after them the new checksum. A start that
 * finds a batch there finishes it. So an app killed between two writes neither keeps the half of a reward nor looks as
 * if somebody had tampered with its records.
 */
export class BatchWriter {
  constructor(
    private readonly storage: DeviceStorage,
    private readonly checksumKey: string,
  ) {}

  /** Raises what the storage raises when a record does not fit. */
  write(batch: Batch, checksum: number): void {
    this.announce(batch);
    this.storeAll(batch);
    this.storage.setItem(this.checksumKey, String(checksum));
  }

  /** Does what an interrupted write has left; false when there was none. */
  finish(): boolean {
    const text = this.storage.getItem(this.checksumKey);
    if (!text?.startsWith('{')) return false;
    this.storeAll(readBatch(text));
    return true;
  }

  clear(keys: string[], prefix: string): void {
    const batch: Batch = new Map(keys.map((key) => [key, null]));
    this.announce(batch);
    this.storeAll(batch);
    this.storage.clearData(prefix);
  }

  private announce(batch: Batch): void {
    try {
      this.storage.setItem(this.checksumKey, JSON.stringify(Object.fromEntries(batch)));
    } catch {
      // No room for a second copy. The records themselves may still fit.
      this.storage.setItem(this.checksumKey, INTERRUPTED);
    }
  }

  private storeAll(batch: Batch): void {
    try {
      this.storeEach(batch);
    } catch {
      // The copy takes room too, and makes way for the records.
      this.storage.setItem(this.checksumKey, INTERRUPTED);
      this.storeEach(batch);
    }
  }

  private storeEach(batch: Batch): void {
    for (const [key, text] of batch) {
      if (text === null) this.storage.removeItem(key);
      else this.storage.setItem(key, text);
    }
  }
}

/** A damaged batch is lost, but must not keep the store from starting. */
function readBatch(text: string): Batch {
  try {
    return new Map(Object.entries(JSON.parse(text)));
  } catch (error) {
    throwAsync(error, error);
    return new Map();
  }
}
