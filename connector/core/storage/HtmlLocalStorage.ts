import { connector } from '../connector';
import { SOURCES } from '../constants';
import type { StorageBackend } from './StorageBackend';

const PROBE_KEY = 'storage';

/** The web view's own local storage. */
export class HtmlLocalStorage implements StorageBackend {
  supported: boolean;
  private readonly storage: Storage;

  constructor() {
    const storage = openPageStorage();
    this.supported = storage !== undefined;
    this.storage = storage ?? createStub();
  }

  getItem(key: string): string | null {
    const text = this.storage.getItem(key);
    // This portal gives the empty text for a key that was never written.
    return text === '' && connector.info?.source === SOURCES.WECHAT ? null : text;
  }

  setItem(key: string, text: string): void {
    this.storage.setItem(key, text);
  }

  removeItem(key: string): void {
    this.storage.removeItem(key);
  }

  getData(prefix: string): Record<string, string> {
    const data: Record<string, string> = {};
    try {
      for (const key of this.listKeys(prefix)) data[key] = this.getItem(key) ?? '';
    } catch {
      console.log('DataLoader.getData cant read all data');
    }
    return data;
  }

  clearData(prefix: string): void {
    try {
      for (const key of this.listKeys(prefix)) {
        console.log('[connector] clearing local storage key', key);
        this.removeItem(key);
      }
    } catch (error) {
      console.log('[connector] error clearing local storage', error);
    }
  }

  /** A finished list, since removing keys moves the others under a running index. */
  private listKeys(prefix: string): string[] {
    const keys: string[] = [];
    for (let index = 0; index < this.storage.length; index++) {
      const key = this.storage.key(index);
      if (key?.startsWith(prefix)) keys.push(key);
    }
    return keys;
  }
}

/** Merely naming the storage raises in a page that may not store, and a full one refuses the probe. */
function openPageStorage(): Storage | undefined {
  try {
    const storage = globalThis.localStorage;
    storage.setItem(PROBE_KEY, '');
    storage.removeItem(PROBE_KEY);
    return storage;
  } catch {
    return undefined;
  }
}

function createStub(): Storage {
  function warn(): null {
    console.warn("Warning: localStorage isn't enabled. Please confirm browser cookie or privacy option");
    return null;
  }
  return { length: 0, key: warn, getItem: warn, setItem: warn, removeItem: warn, clear: warn };
}
