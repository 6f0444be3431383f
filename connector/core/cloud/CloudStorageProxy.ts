import type { StorageBackend } from '../storage/StorageBackend';

/** What the stores see of the cloud's arbiter: a storage, and nothing of its `initialize` or its state. */
export class CloudStorageProxy implements StorageBackend {
  constructor(private readonly arbiter: StorageBackend) {}

  getItem(key: string): string | null | undefined {
    return this.arbiter.getItem(key);
  }

  setItem(key: string, text: string): void {
    this.arbiter.setItem(key, text);
  }

  removeItem(key: string): void {
    this.arbiter.removeItem(key);
  }

  getData(prefix = ''): Record<string, string> {
    return this.arbiter.getData(prefix);
  }

  clearData(prefix = ''): void {
    this.arbiter.clearData(prefix);
  }
}
