import { ConnectorEventEmitter } from '../ConnectorEventEmitter';
import { connector } from '../connector';
import { CODE_FAILED, CODE_SUCCEED } from '../constants';
import { SimpleDataLoader } from '../storage/SimpleDataLoader';
import { isRecord, isTextList, recordOf } from '../utils/values';
import { PendingRequest } from './PendingRequest';
import type { Synchronizer } from './Synchronizer';
import type { Snapshot, SyncHeader } from './syncTypes';

export const SESSION_EXPIRED = 99;
const SEND_AFTER_ERROR_TIMEOUT = 60 * 1000;
const SYNC_SIZE_LIMIT = 200000;
const ENTITY_SIZE_LIMIT = 65535;
const NO_TOKEN = 'undefined';

/** Nothing: there was nothing to send, or it was not the time for it. */
export type SendResult = typeof CODE_SUCCEED | typeof CODE_FAILED | 'sessionExpired' | undefined;
export type SendCallback = (result: SendResult) => void;

export interface CheckReply {
  session?: string;
  snapshot?: Snapshot;
}
/** The first argument is `CODE_SUCCEED`, "alreadyRunning", or whatever describes the failure. */
export type CheckCallback = (result: unknown, reply?: CheckReply) => void;

export interface CheckBody extends SyncHeader {
  accessToken: string;
  source: string;
  localStorageEnabled: boolean;
}

export type OnError = (failure?: unknown) => void;

interface StoredTasks {
  sendTasks?: string[];
  syncOut?: boolean;
}

const isStoredTasks = recordOf<StoredTasks>({ sendTasks: isTextList, syncOut: () => true });

/**
 * Remembers what must still be sent, and carries sends and session checks. A task is forgotten only when its send was
 * acknowledged: until then the stored record names it, whether it waits or is on its way.
 */
export abstract class SyncTransport {
  config = { sendInterval: 2000 };
  readonly bus = new ConnectorEventEmitter<{ connected: [] }>();
  connected = false;
  /** Names of the tables that changed. */
  sendTasks = new Set<string>();
  /** Everything must be sent. */
  syncOut = false;
  sendTasksRunning = new Set<string>();
  syncOutRunning = false;
  sending?: PendingRequest<unknown>;
  checking?: PendingRequest<CheckReply>;
  /** On the page's monotonic clock, so that a changed date cannot hold sends back. */
  sendErrorTime = Number.NEGATIVE_INFINITY;

  constructor(readonly synchronizer: Synchronizer) {}

  protected abstract _send(payload: Snapshot, onSuccess: (reply?: unknown) => void, onError: OnError): void;
  protected abstract _checkSession(
    body: CheckBody,
    onSuccess: (reply: CheckReply) => void,
    onError: OnError,
  ): void;

  protected _connect(done: () => void): void {
    done();
  }

  canSend(): boolean {
    return true;
  }

  initialize(): void {
    const { TYPES } = SimpleDataLoader;
    const { dataLoader } = connector;
    const old = dataLoader.read(TYPES.SYNC, (value) => isTextList(value) || isStoredTasks(value));
    const oldTasks = Array.isArray(old) ? old : old?.sendTasks;
    const stored = dataLoader.read(TYPES.SYNC_TRANSPORT, isStoredTasks) ?? { sendTasks: oldTasks };
    this.sendTasks = new Set(stored.sendTasks);
    // Nobody knows which tasks a damaged record named.
    const isDamaged = [TYPES.SYNC, TYPES.SYNC_TRANSPORT].some((key) => dataLoader.damagedKeys.has(key));
    this.syncOut = Boolean(stored.syncOut) || isDamaged;
    if (old === undefined && !isDamaged) return;
    // The new record first: killed in between, the next start finds both and loses nothing.
    if (this.save()) dataLoader.remove(TYPES.SYNC);
  }

  connect(): void {
    this._connect(() => {
      this.connected = true;
      this.bus.trigger('connected');
    });
  }

  isConnected(): boolean {
    return this.connected;
  }

  whenConnected(callback: () => void): void {
    this.bus.once('connected', callback);
  }

  addSendTask(...names: string[]): void {
    const added = names.filter((name) => !this.sendTasks.has(name));
    if (!added.length) return;
    for (const name of added) this.sendTasks.add(name);
    this.save();
  }

  /** Whether the device will remember it. */
  setSyncOut(): boolean {
    this.sendTasks.clear();
    this.syncOut = true;
    return this.save();
  }

  /** Forgets every task, and whatever is on its way. */
  reset(): void {
    this.sending?.clear();
    this.checking?.clear();
    this.sendTasks.clear();
    this.syncOut = false;
    this.forgetRunning();
    this.save();
  }

  save(): boolean {
    const record: StoredTasks = { sendTasks: [...new Set([...this.sendTasksRunning, ...this.sendTasks])] };
    if (this.hasFullPush()) record.syncOut = true;
    return connector.dataLoader.save(SimpleDataLoader.TYPES.SYNC_TRANSPORT, record);
  }

  /** Nothing is sent for a while. */
  holdBack(): void {
    this.sendErrorTime = performance.now();
  }

  /** Waiting, or on its way. */
  hasFullPush(): boolean {
    return this.syncOut || this.syncOutRunning;
  }

  /** Nothing of this device's changes is missing on the server. */
  hasSentAll(): boolean {
    return !(this.sendTasks.size || this.sendTasksRunning.size || this.hasFullPush());
  }

  send(callback: SendCallback): void {
    const payload = this.createPayload();
    if (!Object.keys(payload).length) {
      callback(undefined);
      return;
    }
    this.sendTasksRunning = this.sendTasks;
    this.sendTasks = new Set();
    this.syncOutRunning = this.syncOut;
    this.syncOut = false;
    this.checkSize(payload);
    this.sending = new PendingRequest<unknown>(
      (reply) => callback(this.onSent(reply)),
      (failure) => callback(this.onSendFailed(failure)),
      () => {
        this.sending = undefined;
      },
    );
    this._send(payload, this.sending.success, this.sending.error);
  }

  checkSession(header: SyncHeader, callback: CheckCallback): void {
    if (this.checking) {
      callback('alreadyRunning');
      return;
    }
    const accessToken = connector.platform.getAccessToken() || NO_TOKEN;
    const body: CheckBody = {
      ...header,
      accessToken,
      source: connector.info.source,
      localStorageEnabled: connector.dataLoader.enabled,
    };
    this.checking = new PendingRequest<CheckReply>(
      (reply) => callback(CODE_SUCCEED, reply),
      (failure) => {
        console.log('load progress error', describe(failure));
        // The sign-in can end, or be renewed, while the request is on its way.
        const newToken = connector.platform.getAccessToken() || accessToken;
        if (isRefusal(getStatus(failure)) && newToken !== accessToken) this.checkSession(header, callback);
        else callback(failure || CODE_FAILED);
      },
      () => {
        this.checking = undefined;
      },
    );
    this._checkSession(body, this.checking.success, this.checking.error);
  }

  /** Empty when there is nothing to send, or when it is not the time for it. */
  private createPayload(): Snapshot {
    const isHeldBack = performance.now() - this.sendErrorTime < SEND_AFTER_ERROR_TIMEOUT;
    if (this.sending || isHeldBack || !this.canSend()) return {};
    if (!this.syncOut && !this.sendTasks.size) return {};
    this.synchronizer.flush();
    if (this.syncOut) return { ...this.synchronizer.getLocalSnapshot(), syncout: true };
    return this.synchronizer.getLocalSnapshot(this.sendTasks);
  }

  private onSent(reply: unknown): SendResult {
    const error = isRecord(reply) ? reply.error : undefined;
    if (error === SESSION_EXPIRED) {
      console.log('onSend: session needs renewal');
      this.takeBackRunning();
      return 'sessionExpired';
    }
    if (error) return this.onSendFailed(`error ${String(error)}`);
    this.forgetRunning();
    this.save();
    return CODE_SUCCEED;
  }

  private onSendFailed(failure: unknown): SendResult {
    console.log('Failure sync out:', describe(failure));
    this.takeBackRunning();
    this.holdBack();
    return CODE_FAILED;
  }

  private takeBackRunning(): void {
    this.sendTasks = new Set([...this.sendTasksRunning, ...this.sendTasks]);
    this.syncOut ||= this.syncOutRunning;
    this.forgetRunning();
  }

  private forgetRunning(): void {
    this.sendTasksRunning = new Set();
    this.syncOutRunning = false;
  }

  /** The payload itself stays out of the log: it holds purchase tokens, and the log can reach a server. */
  private checkSize(payload: Snapshot): void {
    const sizes = Object.entries(payload).map(([name, data]) => ({ name, size: measure(data) }));
    const size = measure(payload);
    const list = sizes.map((table) => `${table.name} - ${table.size}`).join(', ');
    console.log('Sending update', list);
    if (size <= SYNC_SIZE_LIMIT && sizes.every((table) => table.size <= ENTITY_SIZE_LIMIT)) return;
    this.synchronizer.trigger('stream:error', `synchronizer sync entity too large - ${size}, ${list}`);
  }
}

function measure(data: unknown): number {
  return (JSON.stringify(data) ?? '').length;
}

/** The server does not believe who plays here. */
export const isRefusal = (httpStatus: unknown): boolean => httpStatus === 401 || httpStatus === 403;

export function getStatus(failure: unknown): unknown {
  return isRecord(failure) ? failure.status : undefined;
}

/** Without the answer's text: nobody knows what a server puts into it. */
function describe(failure: unknown): string {
  return isRecord(failure) ? `status ${String(failure.status)}` : String(failure);
}
