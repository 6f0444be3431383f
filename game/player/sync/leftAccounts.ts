import type { Snapshot } from '#connector';
import { type Fields, isRecord } from '../../core/records';
import { shape, type ValueOf } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';
import { BOUGHT_TABLES, keepBought, leaveBought } from './boughtGoods';
import { corruptedSave } from './corruptedSave';
import { applyTables, readTables } from './localCopy';
import { listBlankTables } from './SyncAdapters';
import { SyncUtils } from './SyncUtils';

/** The oldest make room. Each is a whole save. */
const MOST_COPIES = 5;
/** A request that is on its way ends within this time, or it is lost. */
const REQUEST_MS = 12_000;
const RETRY_MS = 60_000;

const COPY = shape.record({
  id: shape.text(''),
  /** Under which the server may still take it. */
  session: shape.text(),
  /** Another account's progress, with what this one has bought on it. */
  isBorrowed: shape.flag(false),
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
  isProgressBorrowed: (): boolean => vandrel.dataLoader.load(TYPES.BORROWED_PROGRESS) !== undefined,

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

  /** The server's copy of an account that has come to this phone, with every table, and with what was kept here. */
  complete(copy?: Snapshot): Snapshot | undefined {
    if (!leftAccounts.isProgressBorrowed()) return copy;
    const kept = findCopy(connector.platform.getUserID());
    if (!copy) return kept?.tables;
    // That of a deleted account.
    if (!isRecord(copy.users)) return copy;
    const whole = { ...listBlankTables(), ...copy };
    if (!kept) return whole;
    const { tables, isBorrowed } = kept;
    const isAhead = !isBorrowed && SyncUtils.progressComparator(tables.users as Fields, copy) >= 0;
    return isAhead ? keepBought(tables, whole) : keepBought(whole, tables);
  },

  /** The player's own progress is on the phone. */
  settle(): void {
    const { dataLoader } = vandrel;
    if (!leftAccounts.isProgressBorrowed()) return;
    const id = connector.platform.getUserID();
    dataLoader.remove(TYPES.BORROWED_PROGRESS);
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
      const { id, session, tables } = copy;
      // Whoever is back gets it with the server's answer.
      if (!session || id === user) continue;
      connector.synchronizer.sendFor(id, session, tables, (result) => {
        if (result === connector.CODE_SUCCEED) replaceCopy(copy);
        // Another phone has gone on, and the server no longer asks who is ahead.
        else if (result === 'sessionExpired') replaceCopy(copy, { ...copy, session: undefined });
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
  // The server's copy is the better one, and nobody knows what is wrong with this one.
  if (corruptedSave.isKnown()) return;
  const kept = findCopy(id);
  let copy: Copy | undefined;
  if (leftAccounts.isProgressBorrowed()) {
    // The account's own progress has not come yet. Only what was bought meanwhile is its own.
    if (!vandrel.paymentsHistory.isPayer()) return;
    copy = kept ? { ...kept, tables: keepBought(kept.tables, tables) } : { id, isBorrowed: true, tables };
  } else if (!synchronizer.hasSentAll()) {
    copy = { id, session: synchronizer.findSession(), isBorrowed: false, tables };
  }
  if (copy) store([...readCopies().filter((other) => other.id !== id), copy].slice(-MOST_COPIES));
}

const readCopies = (): Copy[] => vandrel.dataLoader.read(TYPES.LEFT_ACCOUNTS, COPIES);
const findCopy = (id?: string): Copy | undefined => readCopies().find((copy) => copy.id === id);

function store(copies: Copy[]): void {
  if (copies.length) vandrel.dataLoader.save(TYPES.LEFT_ACCOUNTS, copies);
  else vandrel.dataLoader.remove(TYPES.LEFT_ACCOUNTS);
}
