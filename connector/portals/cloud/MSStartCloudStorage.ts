/*
 * Keeps a copy of the portal's cloud save in memory and sends changes back in batches. connect()
 * goes through three steps, platform, sign-in and load, and reports success only after the copy is
 * filled. Reads are answered from the copy alone; writes and removals change it at once and note
 * the difference in the batch. A delayed flush sends that batch, one save at a time, and puts it
 * back when the save fails.
 */
import { ConnectorActionPlayer, type Step } from '../../core/ConnectorActionPlayer';
import type { CloudPlugin } from '../../core/cloud/CloudStorage';
import { connector } from '../../core/connector';
import { CODE_FAILED, CODE_SUCCEED } from '../../core/constants';
import { ERRORS } from '../../core/errors';
import { accumulate, waitNoMore } from '../../core/utils/callbacks';
import { parseInterval } from '../../core/utils/values';
import { EVENTS } from '../../metrics/events';
import { kits } from '../kits';

const { CLOUD_STORAGE } = EVENTS;
const PLATFORM_LATEST_MS = 10000;
const FLUSH_DELAY_MS = 1000;
const STATISTICS_INTERVAL_MS = 60000;
/**
 * Upper bounds in kilobytes for the size event: 150 counts as 200, and 1001 passes all of them and
 * counts as 10000.
 */
const SIZE_CLASSES = [100, 200, 500, 1000];
const LARGEST_SIZE_CLASS = 10000;

/** The cloud save of that portal: read once, then written in batches. */
export class MSStartCloudStorage implements CloudPlugin {
  static readonly FLUSH_AFTER_ERROR_TIME = '30 seconds';

  data: Record<string, string> = {};
  /** What waits to be saved; null for a removed key. */
  batch?: Record<string, string | null>;
  flushing = false;
  /**
   * So far in the past that the first save is never held back by the rest after an error.
   */
  flushErrorTime = Number.NEGATIVE_INFINITY;
  saveCount = 0;
  saveSuccessCount = 0;
  connected = false;
  readonly flush = accumulate(FLUSH_DELAY_MS, () => void this._flush());
  readonly sendStatistics = accumulate(STATISTICS_INTERVAL_MS, () => this._sendStatistics());

  connect(callback: (result: number | string) => void): void {
    const player = new ConnectorActionPlayer([
      waitForPlatform,
      (next, fail) => void isSignedIn().then((isIn) => (isIn ? next() : fail(ERRORS.NOT_SIGNED_IN))),
      (next, fail) =>
        void this.load().then(next, (error) => {
          // Only a failed load comes here, not an error thrown by the step that follows it.
          console.log('error retrieving cloud data', error);
          fail(ERRORS.STORAGE.LOAD.UNKNOWN);
        }),
    ]);
    // A step may fail without a reason, as the platform step does; the caller then gets the
    // general failure code.
    player.onFailure((reason) => callback((reason as string | undefined) ?? CODE_FAILED));
    player.play(() => {
      this.connected = true;
      callback(CODE_SUCCEED);
    });
  }

  private async load(): Promise<void> {
    const { metrics, config } = connector;
    metrics.logEvent(CLOUD_STORAGE.LOAD);
    const started = Date.now();
    const stored = (await kits.$msstart.cloudSave.getDataAsync({ gameId: config.projectId })) || {};
    // A removed key may come back as the null that removed it.
    const kept = Object.entries(stored).filter(([, text]) => text !== null);
    this.data = Object.fromEntries(kept) as Record<string, string>;
    // Measured on the JSON text with its removed keys, rounded up: 1025 characters make 2.
    const kilobytes = Math.ceil(JSON.stringify(stored).length / 1024);
    console.log(`cloud data ${kilobytes}kb loaded ${Date.now() - started}ms `);
    metrics.logEvent(CLOUD_STORAGE.LOAD_SUCCESS);
    const sizeClass = SIZE_CLASSES.find((size) => kilobytes <= size) ?? LARGEST_SIZE_CLASS;
    metrics.logEvent(CLOUD_STORAGE.DATA_SIZE_BUCKET + sizeClass);
  }

  getItem(key: string): string | undefined {
    return this.data[key];
  }

  getData(prefix: string): Record<string, string> {
    return Object.fromEntries(Object.entries(this.data).filter(([key]) => key.startsWith(prefix)));
  }

  setItem(key: string, text: string): void {
    // Such values can arrive despite the declared type. They are dropped and the old text stays; a
    // null let through would look like a removal in the batch.
    if (text === undefined || text === null || Number.isNaN(text)) {
      console.warn(`cloud incorrect value ${typeof text}`, text);
      return;
    }
    if (this.data[key] === text) return;
    this.data[key] = text;
    this.addToBatch(key, text);
  }

  removeItem(key: string): void {
    // A key that the copy lacks needs no removal in the cloud, so no null is sent for it.
    if (!(key in this.data)) return;
    delete this.data[key];
    this.addToBatch(key, null);
  }

  clearData(prefix: string): void {
    for (const key of Object.keys(this.getData(prefix))) this.removeItem(key);
  }

  /**
   * The last change of a key wins: set and then removed before the flush, it goes out only as
   * null.
   */
  private addToBatch(key: string, text: string | null): void {
    this.batch ??= {};
    this.batch[key] = text;
    this.flush();
  }

  async _flush(): Promise<void> {
    const data = this.batch;
    const restMs = parseInterval(MSStartCloudStorage.FLUSH_AFTER_ERROR_TIME);
    // Returning here leaves the batch in place. After a running save, the flush at the end of this
    // method picks it up; during the rest after an error, it waits for a flush that a later change
    // asks for.
    if (this.flushing || !data || Date.now() - this.flushErrorTime < restMs) return;
    // Taken away before the wait, so that changes made during the save collect in a new batch.
    this.batch = undefined;
    this.flushing = true;
    this.saveCount++;
    this.sendStatistics();
    try {
      await kits.$msstart.cloudSave.saveDataAsync({ gameId: connector.config.projectId, data });
      this.saveSuccessCount++;
    } catch (error) {
      console.log('cloud save error', error);
      if (connector.config.debugMode) console.log('cloud', data);
      this.flushErrorTime = Date.now();
      // Newer changes win over the failed ones: a failed q of '1' and a later '2' go out as '2',
      // while keys that only the failed batch had are kept.
      this.batch = Object.assign({}, data, this.batch);
    }
    this.flushing = false;
    this.flush();
  }

  _sendStatistics(): void {
    const { metrics } = connector;
    if (this.saveCount) metrics.logEvent(CLOUD_STORAGE.SAVE, { value: this.saveCount });
    if (this.saveSuccessCount) metrics.logEvent(CLOUD_STORAGE.SAVE_SUCCESS, { value: this.saveSuccessCount });
    // A save that is still running now has its start in this report and its success in the next.
    this.saveCount = this.saveSuccessCount = 0;
  }
}

/**
 * Goes on at once when connected. Otherwise the first change of status decides, and the listener
 * is set before connect() so that a change during that call is not missed.
 */
const waitForPlatform: Step = (next, fail) => {
  const { platform } = connector;
  if (platform.isConnected()) return next();
  platform.once(
    'changeStatus',
    waitNoMore(PLATFORM_LATEST_MS, () => (platform.isConnected() ? next() : fail())),
  );
  platform.connect();
};

/**
 * An error counts as not signed in. It must not escape, since connect() has no handler for a
 * rejection of this promise.
 */
async function isSignedIn(): Promise<boolean> {
  try {
    const user = await kits.$msstart.getSignedInUserAsync();
    const isAvailable = Boolean(user?.publisherPlayerId || user?.playerId);
    console.log(`cloud storage available - ${isAvailable}`);
    return isAvailable;
  } catch (error) {
    console.log('cloud storage error', error);
    return false;
  }
}
