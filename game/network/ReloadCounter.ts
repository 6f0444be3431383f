import { hasPassed } from '../core/intervals';
import { PageSession } from './PageSession';

/** Within this time reloads of one kind are counted together. */
export const RELOAD_PERIOD_MS = 600000;

interface Reloads {
  count: number;
  since: number;
  logged?: boolean;
}

/** Counts what made the page reload, across these reloads, so that a page that keeps failing stops. */
export class ReloadCounter {
  constructor(private readonly key: string) {}

  count(): number {
    return this.read().count;
  }

  /** False when the storage does not keep the count. */
  increase(): boolean {
    const { count, since } = this.read();
    return PageSession.set(this.key, { count: count + 1, since, logged: false } satisfies Reloads);
  }

  /** The count that has not been reported yet, once. */
  takeUnlogged(): number | undefined {
    const stored = PageSession.get(this.key) as Partial<Reloads> | null | undefined;
    if (!stored?.count || stored.logged !== false) return undefined;
    PageSession.set(this.key, { ...stored, logged: true });
    return stored.count;
  }

  private read(): Reloads {
    const stored = PageSession.get(this.key) as Partial<Reloads> | null | undefined;
    const isFresh = stored?.count && !hasPassed(RELOAD_PERIOD_MS, stored.since ?? 0);
    return isFresh ? (stored as Reloads) : { count: 0, since: Date.now() };
  }
}
