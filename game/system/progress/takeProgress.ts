import type { Snapshot } from '#connector';
import { TYPES } from '../../player/store/storageKeys';
import { BOUGHT_TABLES } from '../../player/sync/boughtGoods';
import { isRefuted } from '../../player/sync/deletionPlan';
import { joinCopies } from '../../player/sync/joinCopies';
import { leftAccounts } from '../../player/sync/leftAccounts';
import { applyTables, readDoubts, readTables } from '../../player/sync/localCopy';
import { listBlankTables } from '../../player/sync/SyncAdapters';
import { vandrel } from '../../vandrel';

/** The copy as the player would get it now: play goes on while the server or a window waits. */
export function joinWithOwn(copy: Snapshot): Snapshot {
  return joinCopies(copy, readTables(), readDoubts());
}

/** Which copy of a progress goes on. */
export type Verdict =
  /** This device's: it is ahead. */
  | 'own'
  /** The server's, for which the status is "pull" from now on. */
  | 'other'
  /** This device's under a new session: the server tells of a deletion that the player has taken back. */
  | 'renewed';

export function judgeConflict(): Verdict {
  const { synchronizer, SYNC_STATUS } = connector;
  const { localSnapshot, remoteSnapshot } = synchronizer.conflictData!;
  const other = leftAccounts.complete(remoteSnapshot);
  if (other && isRefuted(other, readTables())) return 'renewed';
  synchronizer.resolveConflict(localSnapshot, other);
  return synchronizer.status === SYNC_STATUS.PUSH ? 'own' : 'other';
}

/** Nobody sees that this device's progress is kept. Whether the other one needs a window is for the caller to say. */
export function settleConflict(): Verdict {
  const verdict = judgeConflict();
  if (verdict === 'own') keepOwn();
  else if (verdict === 'renewed') renewSession();
  return verdict;
}

function keepOwn(): void {
  const { synchronizer } = connector;
  const { newSession, remoteSnapshot } = synchronizer.conflictData!;
  synchronizer.conflictData = undefined;
  const own = readTables();
  const other = leftAccounts.complete(remoteSnapshot);
  // What only the other copy had bought is the player's all the same, and so is a decision that only it has heard of.
  const joined = other ? joinCopies(own, other) : own;
  if (joined !== own) applyTables(joined, [...BOUGHT_TABLES, 'userdelete']);
  endDoubts();
  synchronizer.push(newSession);
}

/** The server takes nothing under a session from before the deletion. */
function renewSession(): void {
  const { synchronizer } = connector;
  synchronizer.conflictData = undefined;
  synchronizer.reset();
  synchronizer.checkSession();
}

/** What `takeConflictCopy` would take. */
export const previewConflictCopy = (): Snapshot =>
  joinWithOwn(leftAccounts.complete(connector.synchronizer.conflictData!.remoteSnapshot)!);

/** Takes the other copy, unless a level has ended since and this device is ahead now. */
export function takeConflictCopy(): void {
  if (settleConflict() !== 'other') return;
  const { synchronizer } = connector;
  const { newSession, remoteSnapshot } = synchronizer.conflictData!;
  const copy = previewConflictCopy();
  synchronizer.conflictData = undefined;
  replaceProgress(newSession, copy, copy !== remoteSnapshot);
}

export function replaceProgress(session: string, copy: Snapshot, mustSend: boolean): void {
  const { synchronizer, SYNC_STATUS } = connector;
  const blank = readDoubts().isBorrowed ? listBlankTables() : undefined;
  // In the same write as the copy: after a kill in between, what was won here would be added again.
  const takeBack = endDoubts();
  synchronizer.pull(session, copy, { blank, mustSend });
  if (synchronizer.status !== SYNC_STATUS.IDLE) takeBack();
}

/** From now on the progress here is the account's own. Returns what takes that back. */
function endDoubts(): () => void {
  const { dataLoader } = vandrel;
  // Whatever is removed below must stand here, so that it can be given back.
  const keys = [TYPES.CORRUPTED, TYPES.BORROWED_PROGRESS, TYPES.LEFT_ACCOUNTS];
  const before = keys.map((key) => [key, dataLoader.load(key)] as const);
  dataLoader.remove(TYPES.CORRUPTED);
  dataLoader.remove(TYPES.BORROWED_PROGRESS);
  leftAccounts.forget(connector.platform.getUserID());
  return () => {
    for (const [key, value] of before) if (value !== undefined) dataLoader.save(key, value);
  };
}
