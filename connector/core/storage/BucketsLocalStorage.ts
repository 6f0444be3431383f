import { connector } from '../connector';
import { hashCode } from '../utils/values';
import { HtmlLocalStorage } from './HtmlLocalStorage';
import type { InnerStorage, StorageBackend } from './StorageBackend';

const DEFAULT_BUCKETS = 128;
const FLUSH_MS = 1000;
const FIRST_RETRY_MS = 1000;
const LAST_RETRY_MS = 60000;

type Entries = [key: string, value: string | null][];
type Bucket = Record<string, string>;

export interface BucketsOptions {
  storage?: InnerStorage;
  buckets?: number;
  prefix: string;
}

/**
 * Packs all keys into a fixed number of records, for places where every single write is slow or counted. New values
 * wait in one queue record, so that frequent writes touch one record and not many.
 */
export class BucketsLocalStorage implements StorageBackend {
  static readonly PROCESS_QUEUE_THRESHOLD = 100;
  static readonly PROCESS_QUEUE_TIMEOUT = 5 * 60 * 1000;

  readonly buckets: number;
  readonly prefix: string;
  data = new Map<string, Bucket>();
  dirty = new Set<string>();
  /** The latest values by key; null removes the key. */
  queue = new Map<string, string | null>();
  dirtyQueue = false;
  flushing = false;
  lastProcessQueueTime = 0;
  private readonly storage: InnerStorage;

  constructor({ storage = new HtmlLocalStorage(), buckets = DEFAULT_BUCKETS, prefix }: BucketsOptions) {
    this.storage = storage;
    this.buckets = buckets;
    this.prefix = prefix;
  }

  initialize(done: () => void): void {
    const start = async () => {
      await this.loadAll();
      this.moveMisplacedKeys();
      connector.timeouts.setInterval(() => void this._flush(), FLUSH_MS);
      done();
    };
    if (this.storage.initialize) this.storage.initialize(() => void start());
    else void start();
  }

  getItem(key: string): string | undefined {
    if (this.queue.has(key)) return this.queue.get(key) ?? undefined;
    return this.data.get(this.bucketOf(key))?.[key];
  }

  setItem(key: string, text: string): void {
    this.enqueue(key, text);
  }

  removeItem(key: string): void {
    this.enqueue(key, null);
  }

  getData(prefix: string): Record<string, string> {
    const data: Record<string, string> = {};
    for (const key of this.getAllKeys(prefix)) {
      const text = this.getItem(key);
      if (text !== undefined) data[key] = text;
    }
    return data;
  }

  getAllKeys(prefix = ''): string[] {
    const keys = new Set<string>();
    for (const bucket of this.data.values()) for (const key of Object.keys(bucket)) keys.add(key);
    for (const key of this.queue.keys()) keys.add(key);
    return [...keys].filter((key) => key.startsWith(prefix));
  }

  clearData(prefix: string): void {
    for (const key of this.getAllKeys(prefix)) this.removeItem(key);
  }

  /** Writes what changed. Values that arrive meanwhile wait for the next flush. */
  async _flush(): Promise<void> {
    if (this.flushing) return;
    this.flushing = true;
    if (this.isQueueDue()) {
      // The stored queue holds every value on its way between two buckets, so it is emptied only after they are written.
      await this.writeQueue();
      this.moveQueueToBuckets();
    }
    await this.writeBuckets();
    await this.writeQueue();
    this.flushing = false;
  }

  private enqueue(key: string, value: string | null): void {
    this.queue.set(key, value);
    this.dirtyQueue = true;
  }

  private get queueKey(): string {
    return `${this.prefix}_bucket_queue`;
  }

  private bucketKey(index: number): string {
    return `${this.prefix}_bucket_${index}`;
  }

  private bucketOf(key: string): string {
    const remainder = hashCode(key) % this.buckets;
    return this.bucketKey((remainder + this.buckets) % this.buckets);
  }

  /** Reads until everything was read: buckets that failed to load would look empty, and be written back empty. */
  private async loadAll(): Promise<void> {
    const start = Date.now();
    // An earlier release may have had more of them.
    const length = Math.max(this.buckets, DEFAULT_BUCKETS);
    const keys = Array.from({ length }, (_, index) => this.bucketKey(index));
    for (let waitMs = FIRST_RETRY_MS; ; waitMs = Math.min(waitMs * 2, LAST_RETRY_MS)) {
      try {
        const [queue, ...buckets] = await Promise.all([this.queueKey, ...keys].map((key) => this.read(key)));
        // What was saved while this was loading is newer.
        this.queue = new Map([...Object.entries(queue ?? {}), ...this.queue]);
        keys.forEach((key, index) => void this.data.set(key, buckets[index] as Bucket));
        console.log('[connector] local storage initialize', Date.now() - start);
        return;
      } catch (error) {
        console.log('[connector] local storage initialize error', error);
        await pause(waitMs);
      }
    }
  }

  private async read(key: string): Promise<Record<string, string | null>> {
    const text = this.storage.getItem ? this.storage.getItem(key) : await this.storage.getItemAsync?.(key);
    if (!text) return {};
    try {
      const record = JSON.parse(text);
      if (typeof record === 'object' && record !== null) return record;
    } catch {
      console.log('[connector] cant parse', key);
    }
    return {};
  }

  /** Lets the number of buckets change between releases. */
  private moveMisplacedKeys(): void {
    for (const [bucketKey, bucket] of this.data) {
      for (const [key, text] of Object.entries(bucket)) {
        if (this.bucketOf(key) === bucketKey) continue;
        delete bucket[key];
        this.dirty.add(bucketKey);
        // A queued value is newer than the one in the wrong bucket.
        if (!this.queue.has(key)) this.setItem(key, text);
      }
    }
  }

  private isQueueDue(): boolean {
    if (this.queue.size === 0) return false;
    if (this.queue.size >= BucketsLocalStorage.PROCESS_QUEUE_THRESHOLD) return true;
    return Date.now() - this.lastProcessQueueTime >= BucketsLocalStorage.PROCESS_QUEUE_TIMEOUT;
  }

  private moveQueueToBuckets(): void {
    for (const [key, value] of this.queue) {
      const bucketKey = this.bucketOf(key);
      const bucket = this.data.get(bucketKey) ?? {};
      this.data.set(bucketKey, bucket);
      if (value === null) delete bucket[key];
      else bucket[key] = value;
      this.dirty.add(bucketKey);
    }
    this.queue.clear();
    this.dirtyQueue = true;
    this.lastProcessQueueTime = Date.now();
  }

  private writeBuckets(): Promise<void> {
    const entries: Entries = [...this.dirty].map((key) => [key, JSON.stringify(this.data.get(key) ?? {})]);
    this.dirty.clear();
    return this.write(entries);
  }

  private async writeQueue(): Promise<void> {
    if (!this.dirtyQueue) return;
    this.dirtyQueue = false;
    await this.write([[this.queueKey, JSON.stringify(Object.fromEntries(this.queue))]]);
  }

  /** Tries again until one attempt wrote every entry. */
  private async write(entries: Entries): Promise<void> {
    for (let waitMs = FIRST_RETRY_MS; ; waitMs = Math.min(waitMs * 2, LAST_RETRY_MS)) {
      const results = await Promise.all(entries.map(([key, text]) => this.writeOne(key, text ?? '')));
      if (results.every(Boolean)) return;
      await pause(waitMs);
    }
  }

  private async writeOne(key: string, text: string): Promise<boolean> {
    try {
      if (this.storage.setItem) this.storage.setItem(key, text);
      else await this.storage.setItemAsync?.(key, text);
      return true;
    } catch (error) {
      console.log('[connector] local storage save error', error);
      return false;
    }
  }
}

function pause(ms: number): Promise<void> {
  return new Promise((resolve) => connector.timeouts.setTimeout(resolve, ms));
}
