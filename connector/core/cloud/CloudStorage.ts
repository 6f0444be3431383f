import { ConnectorEventEmitter } from '../ConnectorEventEmitter';
import { connector } from '../connector';
import type { StorageBackend } from '../storage/StorageBackend';

export interface CloudStorageEvents {
  conflict: [];
  disable: [];
}

/** Which of two saves the player keeps. */
export type CloudChoice = 'equals' | 'local' | 'cloud';

/** Stands in for what will keep a portal's own copy of the save in step: the device's holds. */
export class CloudStorage {
  readonly bus = new ConnectorEventEmitter<CloudStorageEvents>();
  localStorage?: StorageBackend;

  initialize(callback: () => void): void {
    this.localStorage = connector.dataLoader.getLocalStorage();
    callback();
  }

  resolve(_choice: CloudChoice = 'equals'): void {}

  hasConflict(): boolean {
    return false;
  }

  isEnabled(): boolean {
    return true;
  }

  getLocalStorage(): StorageBackend | undefined {
    return this.localStorage;
  }

  getCloudStorage(): StorageBackend | undefined {
    return undefined;
  }
}
