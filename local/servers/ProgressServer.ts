import { randomUUID } from 'node:crypto';
import type { Store } from '../Store';

export type Tables = Record<string, unknown>;

/** What the server keeps of one player. */
export interface Progress {
  /** Only the device that holds this session may write. */
  session: string;
  tables: Tables;
  /** The session under which the tables were written last. */
  writer?: string;
  /** After the deletion of the account: the tables that tell a device so, and what all later sessions begin with. */
  erased?: { notice: Tables; mark: string };
}

export interface SessionReply {
  /** Absent when the device is in step. */
  session?: string;
  /** The copy that the device must take; absent when the device's own progress is to be kept. */
  snapshot?: Tables;
}

const SESSION_EXPIRED = { error: 99 };
const NO_SESSION = 'a';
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
    if (!known || typeof planned !== 'number' || !planned || planned > this.now()) return known;
    const { dataversion, userdelete } = known.tables;
    const erased = { notice: { dataversion, userdelete }, mark: `${planned}-` };
    const empty = { session: erased.mark, tables: {}, erased };
    this.store.set(user, empty);
    return empty;
  }

  checkSession(user: string, session: string, header: Tables): SessionReply {
    const known = this.find(user);
    if (isOfErasedAccount(known, session)) return { session, snapshot: known!.erased!.notice };
    const tables = known?.tables ?? {};
    const lead = compareProgress(header, tables.users);
    if (known?.session === session && lead >= 0) return {};
    // Boosters and cookies are no progress: of two copies that are equally far, the one written later holds.
    const isOutdated = session !== NO_SESSION && known?.writer !== undefined && known.writer !== session;
    const reply: SessionReply = { session: this.openSession(user) };
    if (lead < 0 || (lead === 0 && isOutdated)) reply.snapshot = tables;
    return reply;
  }

  save(user: string, session: string, payload: Tables): object {
    const known = this.find(user);
    // Told that its session has expired, the device would forget it and come back with the account as a new one.
    if (isOfErasedAccount(known, session)) return {};
    if (known?.session !== session) return SESSION_EXPIRED;
    const { syncout, header, ...tables } = payload;
    // A full push too leaves the tables alone that the device does not know: an older app has fewer.
    this.store.set(user, { ...known, writer: session, tables: { ...known.tables, ...tables } });
    return {};
  }

  /** Another player's copy, with a session under which `user` may make it the own one. */
  importProgress(user: string, other: string): SessionReply {
    const snapshot = this.find(other)?.tables;
    if (!snapshot) return {};
    return { session: this.openSession(user), snapshot };
  }

  /** Shuts out the device that has played so far. */
  openSession(user: string, changes: Tables = {}): string {
    const known = this.find(user);
    const session = (known?.erased?.mark ?? '') + randomUUID();
    this.store.set(user, { ...known, session, tables: { ...known?.tables, ...changes } });
    return session;
  }
}

/** A device that has slept through the deletion still holds the account. */
function isOfErasedAccount(known: Progress | undefined, session: string): boolean {
  return known?.erased !== undefined && session !== NO_SESSION && !session.startsWith(known.erased.mark);
}

function compareProgress(header: Tables, users: unknown): number {
  const remote = (users ?? {}) as Tables;
  for (const name of POSITION) {
    const difference = (Number(header[name]) || 0) - (Number(remote[name]) || 0);
    if (difference) return difference;
  }
  return 0;
}
