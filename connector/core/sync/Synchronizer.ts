import { ConnectorEventEmitter } from '../ConnectorEventEmitter';
import { connector } from '../connector';
import { CODE_FAILED, CODE_SUCCEED } from '../constants';
import type { StreamEvents } from '../plugins/events';
import { SimpleDataLoader } from '../storage/SimpleDataLoader';
import { attempt, throwAsync } from '../utils/throwAsync';
import { isAddressPart, recordOf } from '../utils/values';
import {
  type CheckReply,
  getStatus,
  isRefusal,
  type SendCallback,
  type SyncTransport,
} from './SyncTransport';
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

/** In which the server is asked again. Whoever is to sign in may do so, or may have been refused by mistake. */
const UNSETTLED: SyncStatus[] = [INIT, ERROR, NEED_LOGIN];
/** No session yet. */
const NO_SESSION = 'a';
const CHECK_INTERVAL = 60 * 1000;
/** After so long in the background another device may have been played. */
const LONG_REST_MS = 60 * 1000;
/** A phone that was just taken up may need so long to find its network, and its player may go on with an old progress. */
const ARRIVAL_MS = 30 * 1000;
const ARRIVAL_RETRY_MS = 3000;

export interface SynchronizerEvents extends Pick<StreamEvents, 'stream:error'> {
  changeStatus: [status: SyncStatus];
  'send:success': [];
  'send:error': [];
  'checkSession:error': [];
  'checkSession:conflict': [];
}

/** Why the server is asked, which decides what its answer means. */
type Occasion =
  /** Nobody knows yet what would be lost with another copy. */
  | 'noSession'
  | 'start'
  /** The app was in the background. */
  | 'rest'
  /** It has refused the session, so that "in step" is no answer. */
  | 'refusal'
  /** It has said that this device's progress stays. What only the other copy had bought is still to come. */
  | 'verdict';

/** On these the device claims no progress, upon which the server sends whatever copy it has, not only a better one. */
const ASKING_FOR_COPY: Occasion[] = ['noSession', 'verdict'];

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
  /** Of the last session check, with the header that it was judged by, as text. */
  private asked: { occasion: Occasion; header: string } = { occasion: 'start', header: '' };
  /** With which the app was opened or went to the background, if the server had everything. */
  private sentHeader?: string;
  /** When the app was killed, the server had everything. */
  private wasInStep = false;
  /** When the app was opened or came back last, on the page's monotonic clock. */
  private arrivalTime = 0;
  /** When a refused session was renewed last, on the page's monotonic clock. */
  private renewalTime = Number.NEGATIVE_INFINITY;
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
    this.wasInStep = this.hasSentAll();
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
    if (this.wasInStep && !this.corrupted) this.sentHeader = this.describeProgress();
    this.arrivalTime = performance.now();
    this.checkSession();
    social.on('login', () => this.checkSession());
    this.watchRests();
  }

  addAdapter(name: string, table: SyncAdapter): void {
    this.adapters[name] = table;
  }

  addSendTask(...names: Table[]): void {
    this.transport.addSendTask(...names);
  }

  send(): void {
    if (this.status !== IDLE || this.options?.isBusy?.()) return;
    this.transport.send((result) => {
      if (result === CODE_SUCCEED) {
        this.trigger('send:success');
      } else if (result === CODE_FAILED) {
        this.trigger('send:error');
      } else if (result === 'sessionExpired') {
        this.renewSession();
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
    if (!this.started || !UNSETTLED.includes(this.status)) return;
    if (this.session === NO_SESSION) this.ask('noSession');
    // A phone that has just come back may not have found its network yet.
    else this.pushOrAsk(this.status !== INIT && this.asked.occasion === 'rest' ? 'rest' : 'start');
  }

  resolveConflict(_localSnapshot: Snapshot, remoteSnapshot?: Snapshot): void {
    this.setStatus(remoteSnapshot && !this.isAhead(remoteSnapshot) ? PULL : PUSH);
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
    // The session comes last. With it a full push goes out unasked, also after a kill, and must not find an older
    // progress; without that push it would claim that the server has what it never got.
    const isStored = this.flush();
    const isRemembered = this.transport.setSyncOut();
    this.session = session;
    if (isStored && isRemembered) this.save();
    this.setStatus(IDLE);
    this.send();
  }

  /** Another session is that of a player who has been here before. */
  reset(session = NO_SESSION): void {
    this.setStatus(INIT);
    // The server has this progress under the former player's id, if at all.
    this.wasInStep = false;
    this.sentHeader = undefined;
    this.session = session;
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

  /**
   * While the session holds, no other device has written, so a full push that waits is the player's last word. The server
   * must not judge it first: support may have brought a lesser progress back.
   */
  private pushOrAsk(occasion: 'start' | 'rest'): void {
    if (!this.transport.hasFullPush()) {
      this.ask(occasion);
      return;
    }
    // An earlier failure would hold it back, and until its answer nothing else is sent. Checks are rare enough.
    this.transport.sendErrorTime = Number.NEGATIVE_INFINITY;
    this.transport.send((result) => {
      if (result === CODE_SUCCEED) this.ask('start');
      else if (result === 'sessionExpired') this.ask('refusal');
      else if (result === CODE_FAILED) this.onCheckFailed();
    });
  }

  /** At once, but once a minute: a server that refuses each new session too would be asked without a pause. */
  private renewSession(): void {
    const now = performance.now();
    if (now - this.renewalTime < CHECK_INTERVAL) {
      this.transport.holdBack();
      this.trigger('send:error');
      return;
    }
    this.renewalTime = now;
    this.setStatus(INIT);
    this.ask('refusal');
  }

  /** As at a start: what was won on another device meanwhile must come before this one sends its old tables. */
  private watchRests(): void {
    const { platform } = connector;
    let restTime = Date.now();
    platform.on('pause', () => {
      restTime = Date.now();
      if (this.hasSentAll()) this.sentHeader = this.describeProgress();
    });
    platform.on('resume', () => {
      this.arrivalTime = performance.now();
      // The answer to a send that is on its way tells as much.
      if (this.status !== IDLE || this.transport.sending) return;
      // Either way: the clock may have been set back.
      if (Math.abs(Date.now() - restTime) < LONG_REST_MS) return;
      this.setStatus(INIT);
      this.pushOrAsk('rest');
    });
  }

  private ask(occasion: Occasion): void {
    const { options } = this;
    const header = this.describeProgress();
    const claim = { ...options!.getHeader(), ...(ASKING_FOR_COPY.includes(occasion) && options!.noProgress) };
    this.transport.checkSession(claim, (result, reply) => {
      // The answer to come judges the header of the check that runs.
      if (result === 'alreadyRunning') return;
      this.asked = { occasion, header };
      if (result === CODE_SUCCEED) this.onSessionChecked(reply ?? {});
      else this.onCheckFailed(getStatus(result));
    });
  }

  private onCheckFailed(httpStatus?: unknown): void {
    // Who has to sign in still has to.
    if (this.status !== NEED_LOGIN) this.setStatus(ERROR);
    this.trigger('checkSession:error');
    if (isRefusal(httpStatus)) connector.social.invalidateAccessToken(() => this.askForLogin());
    const hasArrived = performance.now() - this.arrivalTime > ARRIVAL_MS;
    if (httpStatus === 0 && !hasArrived)
      connector.timeouts.setTimeout(() => this.checkSession(), ARRIVAL_RETRY_MS);
  }

  private askForLogin(): void {
    if (this.status !== ERROR) return;
    this.setStatus(NEED_LOGIN);
    this.trigger('checkSession:error');
  }

  private onSessionChecked({ session, snapshot }: CheckReply): void {
    const { occasion } = this.asked;
    const isVerdict = !snapshot && !ASKING_FOR_COPY.includes(occasion);
    if (isVerdict && (session || occasion === 'refusal')) {
      this.ask('verdict');
    } else if (!session) {
      this.setStatus(IDLE);
    } else {
      const localSnapshot = this.getLocalSnapshot();
      const hasWonNothing = this.progressComparator?.({}, localSnapshot) === 0;
      this.conflictData = {
        newSession: session,
        localSnapshot,
        remoteSnapshot: snapshot,
        isUntouched: hasWonNothing || this.sentHeader === this.describeProgress(),
      };
      this.setStatus(CONFLICT);
      this.trigger('checkSession:conflict');
    }
  }

  private describeProgress(): string {
    return JSON.stringify(this.options!.getHeader());
  }

  private isAhead(remote: Snapshot): boolean {
    const { occasion, header } = this.asked;
    const lead = this.progressComparator?.(this.options!.getHeader(), remote) ?? -1;
    // Of two copies that are equally far the other one was written later, unless the server has said otherwise.
    if (occasion === 'verdict') return lead >= 0;
    // A better copy stays the better one until the player goes on here.
    return lead > 0 && (occasion === 'noSession' || this.describeProgress() !== header);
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
