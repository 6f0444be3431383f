import type { Snapshot } from '#connector';
import { isRecord } from '../../core/records';
import { readAs, shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { Placements } from '../../missions/placements/Placements';
import { RestClient } from '../../network/RestClient';
import { vandrel } from '../../vandrel';

export interface ImportOptions {
  /**
   * Gets `CODE_SUCCEED`, `CODE_FAILED` for a copy that is not to be had, `CODE_CANCELLED` when nothing came of it this
   * time, or "load_failed" when the server gave nothing.
   */
  callback?(result: number | 'load_failed'): void;
  /** Support's permission for this import. Ids are no secret: the server decides by this who may have a copy. */
  grant?: string;
  /** Only a copy that is further in the levels. */
  onlyBetter?: boolean;
  /** Only a copy that was last played on this platform. */
  fromSource?: string;
}

/** Waits for the conflict window. */
export interface PendingImport {
  newSession: string;
  remoteSnapshot: Snapshot;
  callback(isTaken: boolean): void;
}

/** Short, or the next save begins before the end of the last one is seen. */
const RETRY_MS = 50;

const USER = shape.record({ episode: shape.count(0), level: shape.count(0), source: shape.text() });

/** Fetches the progress of another user id, and makes it this player's own when they have seen the two side by side. */
export function importProgress(otherId: string, options: ImportOptions = {}): void {
  const { synchronizer, platform, info, SYNC_STATUS, CODE_SUCCEED, CODE_FAILED, CODE_CANCELLED } = connector;
  const { callback, grant } = options;
  const isDisabled = () => synchronizer.status === SYNC_STATUS.DISABLE;
  if (isDisabled()) {
    callback?.(CODE_FAILED);
    return;
  }
  const user = platform.getUserID();
  // Whenever the server gets it, a check opens a session of its own, which would end that of the copy. A save may lead to
  // a check, and must not arrive after a newer one.
  if (synchronizer.transport.checking || synchronizer.transport.sending) {
    vandrel.timeouts.setTimeout(() => {
      if (platform.getUserID() === user) importProgress(otherId, options);
      else callback?.(CODE_CANCELLED);
    }, RETRY_MS);
    return;
  }
  report('start');
  synchronizer.setStatus(SYNC_STATUS.WAIT);
  const end = (result: number | 'load_failed') => {
    // Unless an earlier import still waits for its window, or somebody else has signed in.
    if (synchronizer.status === SYNC_STATUS.WAIT && !vandrel.wantsImportProgress) {
      synchronizer.setStatus(SYNC_STATUS.INIT);
      synchronizer.checkSession();
    }
    callback?.(result);
  };
  const onFailure = () => {
    report('load_failed');
    end('load_failed');
  };
  const onClosed = (isTaken: boolean) => {
    if (isTaken) {
      report('sync_out');
      synchronizer.syncOut();
    }
    callback?.(isTaken ? CODE_SUCCEED : CODE_CANCELLED);
  };
  const onAnswer = (answer: unknown) => {
    // It was given to somebody who has left, and would replace what the present player has.
    if (platform.getUserID() !== user) {
      end(CODE_CANCELLED);
      return;
    }
    // It comes from some box on the way, and is no word about the copy.
    if (!isRecord(answer)) return onFailure();
    const { session, key, snapshot, sync } = answer;
    const copy = snapshot ?? sync;
    const refusal = findRefusal(copy, options);
    if (refusal) report(refusal);
    if (refusal || isDisabled()) end(CODE_FAILED);
    // The new session is the server's word that the copy may be taken.
    else if (!(session || key)) onFailure();
    else {
      // Else a deletion that is planned for the other account would come along.
      const { userdelete, ...remoteSnapshot } = copy as Snapshot;
      offer({ newSession: String(session || key), remoteSnapshot, callback: onClosed });
    }
  };
  const path = `/getprogress/${[user ?? '', otherId].map(encodeURIComponent).join('/')}`;
  const body = {
    version: vandrel.config.version,
    accessToken: platform.getAccessToken(),
    source: info.source,
    grant,
  };
  RestClient.post(path, body, onAnswer, onFailure);
}

function findRefusal(copy: unknown, { onlyBetter, fromSource }: ImportOptions): string | undefined {
  if (!isRecord(copy) || !isRecord(copy.users)) return 'empty_users';
  const { episode, level, source } = readAs(USER, copy.users);
  const own = vandrel.user.currentPhysicalLevel;
  if (onlyBetter && (episode - own.episode || level - own.level) <= 0) return 'client_better';
  return fromSource && fromSource !== source ? 'wrong_source' : undefined;
}

function offer(pending: PendingImport): void {
  const replaced = vandrel.wantsImportProgress;
  report('wants_import');
  vandrel.wantsImportProgress = pending;
  replaced?.callback(false);
  vandrel.placements.run(Placements.SYSTEM_FAULT);
}

function report(step: string): void {
  vandrel.metrics.logEvent(vandrelEvents.DEBUG.IMPORT_PROGRESS + step);
}
