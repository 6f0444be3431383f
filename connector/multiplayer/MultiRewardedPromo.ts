import type { RestFailure } from '../core/ConnectorRestClient';
import { isRecord } from '../core/utils/values';
import { path, request } from './server';

const SEND_DELAY_MS = 500;

type Changes = Record<string, unknown>;

/** Tasks in this game for which another game of the maker pays a reward. */
export class MultiRewardedPromo {
  /** What is not sent yet, by promotion id. */
  pending = new Map<string, Changes>();
  sendTimeout?: ReturnType<typeof setTimeout>;

  loadData(id: string, callback?: (error: RestFailure | undefined, answer?: unknown) => void): void {
    request('POST', path`/promotasks/get/${id}`, {}, (answer) => callback?.(undefined, answer), callback);
  }

  /** Changes that follow each other closely travel in one request. */
  updateData(id: string, changes: Changes): void {
    this.pending.set(id, merge(this.pending.get(id) ?? {}, changes));
    this.sendTimeout ??= setTimeout(() => this.flush(), SEND_DELAY_MS);
  }

  flush(): void {
    clearTimeout(this.sendTimeout);
    this.sendTimeout = undefined;
    const { pending } = this;
    this.pending = new Map();
    for (const [id, changes] of pending) request('POST', path`/promotasks/update/${id}`, changes);
  }
}

/** Records merge key by key; lists and all else are replaced. Neither argument changes. */
function merge(older: Changes, newer: Changes): Changes {
  const merged = { ...older };
  for (const [key, value] of Object.entries(newer)) {
    const before = merged[key];
    merged[key] = isRecord(before) && isRecord(value) ? merge(before, value) : value;
  }
  return merged;
}
