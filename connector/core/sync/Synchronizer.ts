import { ConnectorEventEmitter } from '../ConnectorEventEmitter';
import { connector } from '../connector';
import { CODE_FAILED, CODE_SUCCEED } from '../constants';
import type { StreamEvents } from '../plugins/events';
import { SimpleDataLoader } from '../storage/SimpleDataLoader';
import { attempt, throwAsync } from '../utils/throwAsync';
import { isAddressPart, recordOf } from '../utils/values';
import { type CheckReply, getStatus, type SendCallback, type SyncTransport } from './SyncTransport';
import { SyncTransportClient } from './SyncTransportClient';
import { SyncTransportRest } from './SyncTransportRest';
import type {
  ConflictData,
  PullOptions,
  Snapshot,
  SyncAdapter,
  SyncAdapters,
  SyncOptions,
} from './syncTypes';

export const SYNC_STATUS = {
  INIT: 'init',
  IDLE: 'idle',
  CONFLICT: 'conflict',
  PULL: 'pull',
  PUSH: 'push',
  DISABLE: 'disable',
  WAIT: 'wait',
  NEED_LOGIN: 'needLogin',
  ERROR: 'error',
} as const;

export type SyncStatus = (typeof SYNC_STATUS)[keyof typeof SYNC_STATUS];

const { INIT, IDLE, CONFLICT, PULL, PUSH, DISABLE, NEED_LOGIN, ERROR } = SYNC_STATUS;

/** No session yet. */
const NO_SESSION = 'a';
const CHECK_INTERVAL = 60 * 1000;

export interface SynchronizerEvents extends Pick<StreamEvents, 'stream:error'> {
  changeStatus: [status: SyncStatus];
  'send:success': [];
  'send:error': [];
  'checkSession:error': [];
  'checkSession:conflict': [];
}

/**
 * Keeps the player's progress on the sync server in step with this device.
 *
 * The stored session is a promise: "what this device holds is what the server holds, but for the stored tasks". So it
 * changes last, after everything that makes it true has been written; an app killed in between only checks again.
 */
export class Synchronizer<Table extends string = string> extends ConnectorEventEmitter<SynchronizerEvents> {
  status: SyncStatus = INIT;
  session = NO_SESSION;
  adapters: SyncAdapters = {};
  transport!: SyncTransport;
  options?: SyncOptions;
  progressComparator?: SyncOptions['progressComparator'];
  started = false;
  /** The header that the last session check was judged by, as text. */
  private checkedHeader = '';
  /** The last session check claimed no progress: whatever the server holds has come, and is compared here. */
  private hasAskedForCopy = false;
  /** What the last session check found. The game deletes it once the conflict is settled. */
  conflictData?: ConflictData;

  // The game keeps these here, where all of its parts find them. Nothing in the connector reads them.
  corrupted?: boolean;
  needLoginRunned?: boolean;
  serverBetterOnFirstSync?: boolean;

  initialize(): void {
    this.session = this.load();
    const Transport = this.detectTransport();
    if (!(this.transport instanceof Transport)) {
      this.transport?.reset();
      this.transport = new Transport(this);
    }
    this.transport.initialize();
  }

  connect(): void {
    this.transport.connect();
  }

  start(options: SyncOptions): void {
    if (!this.transport.isConnected()) {
      this.transport.whenConnected(() => this.start(options));
      return;
    }
    if (this.started) return;
    this.options = options;
    this.progressComparator = options.progressComparator;
    for (const [name, table] of Object.entries(options.adapters)) this.addAdapter(name, table);
    const { timeouts, social } = connector;
    timeouts.setInterval(() => this.send(), this.transport.config.sendInterval);
    timeouts.setInterval(() => this.checkSession(), CHECK_INTERVAL);
    this.started = true;
    this.checkSession();
    social.on('login', () => this.checkSession());
  }

  addAdapter(name: string, table: SyncAdapter): void {
    this.adapters[name] = table;
  }

  addSendTask(...names: Table[]): void {
    this.transport.addSendTask(...names);
  }

  send(): void {
    if (this.status !== IDLE) return;
    this.transport.send((result) => {
      if (result === CODE_SUCCEED) {
        this.trigger('send:success');
      } else if (result === CODE_FAILED) {
        this.trigger('send:error');
      } else if (result === 'sessionExpired') {
        this.reset();
        this.checkSession();
      }
    });
  }

  /** Under which the server takes what this device sends; undefined before it has agreed. */
  findSession(): string | undefined {
    return this.session === NO_SESSION ? undefined : this.session;
  }

  /** The server has all that this device holds. */
  hasSentAll(): boolean {
    return this.session !== NO_SESSION && this.transport.hasSentAll();
  }

  /** For a player who has left this device: under the session that was theirs, which another device may have ended. */
  sendFor(user: string, session: string, snapshot: Snapshot, callback: SendCallback): void {
    if (this.transport instanceof SyncTransportRest)
      this.transport.sendFor(user, session, snapshot, callback);
    else callback(undefined);
  }

  /** Sends every table, as soon as sending is possible. */
  syncOut(): void {
    this.transport.setSyncOut();
    this.send();
  }

  checkSession(): void {
    if (!this.started || !this.options || (this.status !== INIT && this.status !== ERROR)) return;
    const header = this.options.getHeader();
    const checkedHeader = JSON.stringify(header);
    // The server sends only a copy that is ahead. Without a session nobody knows what would be lost with another one.
    const hasAskedForCopy = this.session === NO_SESSION;
    const claim = hasAskedForCopy ? { ...header, ...this.options.noProgress } : header;
    this.transport.checkSession(claim, (result, reply) => {
      // The answer to come judges the header of the check that runs.
      if (result === 'alreadyRunning') return;
      this.checkedHeader = checkedHeader;
      this.hasAskedForCopy = hasAskedForCopy;
      if (result === CODE_SUCCEED) {
        this.onSessionChecked(reply ?? {});
      } else {
        this.setStatus(getStatus(result) === 403 ? NEED_LOGIN : ERROR);
        this.trigger('checkSession:error');
      }
    });
  }

  resolveConflict(_localSnapshot: Snapshot, remoteSnapshot?: Snapshot): void {
    this.setStatus(remoteSnapshot && !this.hasOvertaken(remoteSnapshot) ? PULL : PUSH);
  }

  /** Replaces the progress of this device by the server's copy: all of it or, when a table refuses, nothing. */
  pull(session: string, snapshot: Snapshot, { blank = {}, mustSend }: PullOptions = {}): void {
    console.log('apply snapshot', Object.keys(snapshot).join(', '));
    this.setStatus(PULL);
    this.transport.reset();
    // A copy, since the tables may give their own records.
    const before: Snapshot = JSON.parse(JSON.stringify(this.getLocalSnapshot()));
    try {
      this.updateTables(snapshot, (call) => call(), blank);
    } catch (error) {
      throwAsync(error, error);
      this.updateTables(before, attempt);
      this.transport.setSyncOut();
      this.setStatus(ERROR);
      return;
    }
    this.session = session;
    // As in `push`: the session comes last.
    if (this.flush() && (!mustSend || this.transport.setSyncOut())) this.save();
    this.setStatus(IDLE);
  }

  /** Keeps the progress of this device and sends all of it. */
  push(session: string): void {
    // In this order: a stored session without its full push would claim that the server has what it never got.
    const isRemembered = this.transport.setSyncOut();
    this.session = session;
    if (isRemembered) this.save();
    this.setStatus(IDLE);
    this.send();
  }

  reset(): void {
    this.setStatus(INIT);
    this.session = NO_SESSION;
    this.save();
    this.transport.reset();
  }

  /** For the rest of the run. */
  disable(): void {
    if (this.status === DISABLE) return;
    this.reset();
    this.setStatus(DISABLE);
  }

  /** The data of all tables, or of the named ones. A table that gives nothing, or fails, is left out. */
  getLocalSnapshot(names: Iterable<string> = Object.keys(this.adapters)): Snapshot {
    const snapshot: Snapshot = {};
    for (const name of names) {
      attempt(() => {
        const data = this.adapters[name]?.getInfo?.();
        if (data !== undefined) snapshot[name] = data;
      });
    }
    return snapshot;
  }

  setStatus(status: SyncStatus): void {
    if (this.status === status || this.status === DISABLE) return;
    this.status = status;
    this.trigger('changeStatus', status);
  }

  load(): string {
    const { dataLoader } = connector;
    const stored = dataLoader.read(
      SimpleDataLoader.TYPES.SYNC_SESSION,
      recordOf<{ session?: string }>({ session: isAddressPart }),
    );
    // Earlier releases stored the plain text.
    const oldKey = `${SimpleDataLoader.GetOldLocalStoragePrefix()}_session`;
    const session = stored?.session ?? dataLoader.getLocalStorage().getItem(oldKey);
    return isAddressPart(session) && session ? session : NO_SESSION;
  }

  save(): void {
    connector.dataLoader.save(SimpleDataLoader.TYPES.SYNC_SESSION, { session: this.session });
  }

  /** Whether the game's records of this run are on the device. */
  flush(): boolean {
    try {
      return this.options?.flush?.() ?? true;
    } catch (error) {
      throwAsync(error, error);
      return false;
    }
  }

  detectTransport(): typeof SyncTransportRest | typeof SyncTransportClient {
    return SyncTransportClient.isAppropriate() ? SyncTransportClient : SyncTransportRest;
  }

  usesRestTransport(): boolean {
    return this.transport instanceof SyncTransportRest;
  }

  /** The player went on while the server was deciding, and its copy is no longer the better one. */
  private hasOvertaken(remote: Snapshot): boolean {
    const header = this.options?.getHeader();
    if (!header || (!this.hasAskedForCopy && JSON.stringify(header) === this.checkedHeader)) return false;
    return (this.progressComparator?.(header, remote) ?? -1) >= 0;
  }

  private onSessionChecked({ session, snapshot }: CheckReply): void {
    if (!session) {
      this.setStatus(IDLE);
      return;
    }
    if (!snapshot && !this.hasAskedForCopy) {
      // This device is ahead of a copy that it has not seen, and that may hold what only the other one has.
      this.reset();
      this.checkSession();
      return;
    }
    this.conflictData = {
      newSession: session,
      localSnapshot: this.getLocalSnapshot(),
      remoteSnapshot: this.options?.completeCopy ? this.options.completeCopy(snapshot) : snapshot,
    };
    this.setStatus(CONFLICT);
    this.trigger('checkSession:conflict');
  }

  private updateTables(snapshot: Snapshot, run: (call: () => void) => void, blank: Snapshot = {}): void {
    const tables = Object.entries(this.adapters).sort(([, a], [, b]) => (a.order ?? 0) - (b.order ?? 0));
    for (const [, table] of tables) run(() => table.beforeUpdate?.(snapshot));
    for (const [name, table] of tables) {
      for (const copy of [blank, snapshot]) {
        if (name in copy) run(() => table.updateInfo?.(copy[name] as never));
      }
    }
    for (const [, table] of tables) run(() => table.afterUpdate?.());
  }
}
