import type { Snapshot } from '../../core/sync/syncTypes';
import { hashCode, isRecord } from '../../core/utils/values';

export type Buckets = Record<string, Snapshot>;

/** Spreads the tables over a fixed number of records, so that a write sends only those that it touches. */
export class BucketsTransportData {
  /** As last loaded or written. */
  data: Record<string, unknown> = {};

  constructor(private readonly count = 32) {}

  /** The touched buckets, whole. An empty text takes its member out. */
  addData(members: Snapshot): Buckets {
    const touched: Buckets = {};
    for (const [name, value] of Object.entries(members)) {
      const key = this.getBucketKey(name);
      const known = this.data[key];
      const bucket = isRecord(known) ? { ...known } : {};
      if (value === '') delete bucket[name];
      else bucket[name] = value;
      touched[key] = this.data[key] = bucket;
    }
    return touched;
  }

  clearData(): Buckets {
    const emptied = Object.fromEntries(Object.keys(this.data).map((key) => [key, {}]));
    this.data = { ...emptied };
    return emptied;
  }

  setData(stored: Record<string, unknown>): void {
    this.data = stored;
  }

  /** The members of all these buckets as one record. */
  parseResponse(stored: Record<string, unknown>): Snapshot {
    const members: Snapshot = {};
    for (const [key, bucket] of Object.entries(stored)) {
      if (!isRecord(bucket)) continue;
      this.data[key] = bucket;
      Object.assign(members, bucket);
    }
    return members;
  }

  getSessionBucketKey(): string {
    return this.getBucketKey('session');
  }

  getAllBucketKeys(): string[] {
    return Array.from({ length: this.count }, (_, index) => toKey(index));
  }

  private getBucketKey(name: string): string {
    return toKey(((hashCode(name) % this.count) + this.count) % this.count);
  }
}

function toKey(index: number): string {
  return `syncbucket_${index}`;
}
