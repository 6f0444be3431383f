import type { Snapshot } from '#connector';
import { type Fields, isRecord } from '../../core/records';
import { shape, type ValueOf } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';
import { BOUGHT_TABLES, leaveBought } from './boughtGoods';
import { corruptedSave } from './corruptedSave';
import { isRefuted } from './deletionPlan';
import { FOUND, joinCopies } from './joinCopies';
import { applyTables, readDoubts, readTables } from './localCopy';
import { listBlankTables } from './SyncAdapters';
import { SyncUtils } from './SyncUtils';

/** The oldest make room. Each is a whole save. */
const MOST_COPIES = 5;
/** A request that is on its way ends within this time, or it is lost. */
const REQUEST_MS = 12_000;
const RETRY_MS = 60_000;

const COPY = shape.record({
  id: shape.text(''),
  /** Under which the server may still take it, or tell that the account was deleted. */
  session: shape.text(),
  /** Another phone has gone on, and the server no longer asks who is ahead. */
  isRefused: shape.flag(),
  // The doubts about it.
  isBorrowed: shape.flag(false),
  found: shape.optional(FOUND),
  tables: shape.where(isRecord, {}),
});
const COPIES = shape.list(COPY);
type Copy = ValueOf<typeof COPY>;

/**
 * A phone that goes from one account to another. The progress on it is only borrowed until the server has told what the
 * new account has; and what the former one has not sent stays here, until the server has taken it or the account is back.
 */
export const leftAccounts = {
  /** The progress on this phone was another account's when the player signed in. */
  isProgressBorrowed: (): boolean => Boolean(readDoubts().isBorrowed),

  /** Stores nothing yet: whatever else changes with the account belongs into the same flush. */
  leave(id?: string): void {
    const tables = readTables();
    if (id) keepUnsent(id, { ...tables, users: { ...(tables.users as object), id } });
    applyTables(leaveBought(tables), BOUGHT_TABLES);
    vandrel.noAds?.reset();
    corruptedSave.forget();
    connector.synchronizer.corrupted = undefined;
    vandrel.dataLoader.save(TYPES.BORROWED_PROGRESS, 1);
  },

  /** The account's own copy: the server's, joined with what it has left on this phone. */
  complete(remote?: Snapshot): Snapshot | undefined {
    const kept = findCopy(connector.platform.getUserID());
    if (!kept) return remote;
    if (!remote) return kept.tables;
    // That of a deleted account.
    if (!isRecord(remote.users)) return isRefuted(remote, kept.tables) ? kept.tables : remote;
    const isSound = !kept.isBorrowed && !kept.found;
    if (isSound && SyncUtils.progressComparator(kept.tables.users as Fields, remote) >= 0)
      return joinCopies(kept.tables, remote);
    return joinCopies({ ...listBlankTables(), ...remote }, kept.tables, kept);
  },

  findSession: (id?: string): string | undefined => findCopy(id)?.session,

  /** The account is back, and has everything. */
  forget(id?: string): void {
    if (findCopy(id)) store(readCopies().filter((copy) => copy.id !== id));
  },

  follow(): void {
    vandrel.timeouts.setInterval(() => leftAccounts.send(), RETRY_MS);
    leftAccounts.send();
  },

  /** Before the synchronizer forgets what it is sending: that would arrive later, and overwrite this. */
  sendAfterOthers(): void {
    if (connector.synchronizer.transport.sending)
      vandrel.timeouts.setTimeout(() => leftAccounts.send(), REQUEST_MS);
    else leftAccounts.send();
  },

  send(): void {
    const user = connector.platform.getUserID();
    for (const copy of readCopies()) {
      const { id, session, isRefused, tables } = copy;
      // Whoever is back gets it with the server's answer.
      if (!session || isRefused || id === user) continue;
      connector.synchronizer.sendFor(id, session, tables, (result) => {
        if (result === connector.CODE_SUCCEED) replaceCopy(copy);
        else if (result === 'sessionExpired') replaceCopy(copy, { ...copy, isRefused: true });
      });
    }
  },
};

/** Unless it has changed since: then it is still to be sent. */
function replaceCopy(copy: Copy, next?: Copy): void {
  const text = JSON.stringify(copy);
  store(readCopies().flatMap((other) => (JSON.stringify(other) === text ? (next ?? []) : other)));
}

function keepUnsent(id: string, tables: Snapshot): void {
  const { synchronizer } = connector;
  const doubts = readDoubts();
  const kept = findCopy(id);
  let copy: Copy;
  if (doubts.isBorrowed) {
    // The account's own progress has not come yet. Only what was bought meanwhile is its own.
    if (!vandrel.paymentsHistory.isPayer()) return;
    copy = kept
      ? { ...kept, tables: joinCopies(kept.tables, tables, doubts) }
      : { id, ...doubts, isBorrowed: true, tables };
  } else if (doubts.found) {
    // Never to be sent: the server's copy is the better one, but for what was won on this one.
    copy = { id, ...doubts, isBorrowed: false, tables };
  } else if (!synchronizer.hasSentAll()) {
    copy = { id, session: synchronizer.findSession(), isBorrowed: false, tables };
  } else return;
  store([...readCopies().filter((other) => other.id !== id), copy].slice(-MOST_COPIES));
}

const readCopies = (): Copy[] => vandrel.dataLoader.read(TYPES.LEFT_ACCOUNTS, COPIES);
const findCopy = (id?: string): Copy | undefined => readCopies().find((copy) => copy.id === id);

function store(copies: Copy[]): void {
  if (copies.length) vandrel.dataLoader.save(TYPES.LEFT_ACCOUNTS, copies);
  else vandrel.dataLoader.remove(TYPES.LEFT_ACCOUNTS);
}
