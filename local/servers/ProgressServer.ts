import { randomUUID } from 'node:crypto';
import type { Store } from '../Store';

export type Tables = Record<string, unknown>;

/** What the server keeps of one player. */
export interface Progress {
  /** Only the device that holds this session may write. */
  session: string;
  tables: Tables;
}

export interface SessionReply {
  /** Absent when the device is in step. */
  session?: string;
  /** The copy that the device must take; absent when the device's own progress is to be kept. */
  snapshot?: Tables;
}

const SESSION_EXPIRED = { error: 99 };
const POSITION = ['episode', 'level', 'progress', 'progressCompare'];

/** Keeps the copy that is further ahead. A new session shuts out every other device until it has asked again. */
export class ProgressServer {
  constructor(
    private readonly store: Store<Progress>,
    private readonly now: () => number,
  ) {}

  /** An account whose planned deletion is due is gone from that moment on. */
  find(user: string): Progress | undefined {
    const known = this.store.get(user);
    const planned = (known?.tables.userdelete as { planned?: unknown } | null | undefined)?.planned;
    if (typeof planned !== 'number' || !planned || planned > this.now()) return known;
    this.store.delete(user);
    return undefined;
  }

  checkSession(user: string, session: string, header: Tables): SessionReply {
    const known = this.find(user);
    const tables = known?.tables ?? {};
    const isServerAhead = compareProgress(header, tables.users) < 0;
    if (known && known.session === session && !isServerAhead) return {};
    const reply: SessionReply = { session: this.openSession(user, tables) };
    if (isServerAhead) reply.snapshot = tables;
    return reply;
  }

  save(user: string, session: string, payload: Tables): object {
    const known = this.find(user);
    if (known?.session !== session) return SESSION_EXPIRED;
    const { syncout, header, ...tables } = payload;
    // A full push too leaves the tables alone that the device does not know: an older app has fewer.
    this.store.set(user, { session, tables: { ...known.tables, ...tables } });
    return {};
  }

  /** Another player's copy, with a session under which `user` may make it the own one. */
  importProgress(user: string, other: string): SessionReply {
    const snapshot = this.find(other)?.tables;
    if (!snapshot) return {};
    return { session: this.openSession(user, this.find(user)?.tables ?? {}), snapshot };
  }

  private openSession(user: string, tables: Tables): string {
    const session = randomUUID();
    this.store.set(user, { session, tables });
    return session;
  }
}

function compareProgress(header: Tables, users: unknown): number {
  const remote = (users ?? {}) as Tables;
  for (const name of POSITION) {
    const difference = (Number(header[name]) || 0) - (Number(remote[name]) || 0);
    if (difference) return difference;
  }
  return 0;
}
