import { connector } from '../connector';
import { CODE_SUCCEED } from '../constants';
import { once } from '../utils/callbacks';
import { isRecord } from '../utils/values';
import type { StorageBackend } from './StorageBackend';

const FIRST_RETRY_MS = 500;
const LAST_RETRY_MS = 8000;
/** After this an answer counts as lost, though it is still welcome. */
const ANSWER_LATEST_MS = 5000;

/** The store that the host app holds, mirrored in memory: reads never wait for the host. */
export class WebViewLocalStorage implements StorageBackend {
  data: Record<string, string> = {};
  private isReady = false;

  /**
   * Goes on only with what the host really holds. A failed answer taken for an empty store would look like a new
   * player, whose first save then overwrites the real one. Success without a record is a new player.
   */
  initialize(done: () => void, retryMs = FIRST_RETRY_MS): void {
    const askAgain = once(() => {
      if (!this.isReady) this.initialize(done, Math.min(retryMs * 2, LAST_RETRY_MS));
    });
    const lost = setTimeout(askAgain, ANSWER_LATEST_MS);
    connector.platform.callNative('LocalStoragePlugin.initialize', (code: unknown, answer: unknown) => {
      clearTimeout(lost);
      if (this.isReady) return;
      const data = Number(code) === CODE_SUCCEED && isRecord(answer) ? (answer.data ?? {}) : undefined;
      if (!isRecord(data)) {
        console.warn(`[connector] the host's store could not be read (code ${code}), asking again`);
        setTimeout(askAgain, retryMs);
        return;
      }
      this.data = data as Record<string, string>;
      this.isReady = true;
      done();
    });
  }

  getItem(key: string): string | undefined {
    return this.data[key];
  }

  setItem(key: string, value: string): void {
    this.data[key] = value;
    this.tellHost('setItem', { key, value });
  }

  removeItem(key: string): void {
    delete this.data[key];
    this.tellHost('removeItem', { key });
  }

  getData(prefix: string): Record<string, string> {
    return Object.fromEntries(Object.entries(this.data).filter(([key]) => key.startsWith(prefix)));
  }

  /** The host can only empty its whole store, the game's keys included. */
  clearData(_prefix: string): void {
    this.data = {};
    this.tellHost('clear');
  }

  private tellHost(method: string, options?: Record<string, string>): void {
    // Before the store was read nobody knows what a write would destroy.
    if (this.isReady) connector.platform.callNative(`LocalStoragePlugin.${method}`, options);
  }
}
