import { connector } from '../connector';
import { SOURCES } from '../constants';
import { accumulate } from '../utils/callbacks';
import { isRecord } from '../utils/values';
import type { Synchronizer } from './Synchronizer';
import { type CheckBody, type CheckReply, type OnError, SyncTransport } from './SyncTransport';
import type { Snapshot } from './syncTypes';

const STATISTICS_INTERVAL = 60 * 1000;
const SIZE_CLASSES = [10, 25, 50, 100, 150, 175];
const LARGEST_SIZE_CLASS = 200;
const EXPIRED_REPLY = { error: 99 };

/** A portal's own player storage. */
export interface TransportAdapter {
  /** With `syncout`, drops every member that the store holds first. */
  saveData(data: Snapshot, options: { syncout?: boolean }, onSuccess: () => void, onError: OnError): void;
  /** Reads only the stored session. */
  loadSession(onSuccess: (session?: string) => void, onError: OnError): void;
  /** Reads everything that is stored: the tables and "session". */
  loadData(onSuccess: (data?: Snapshot) => void, onError: OnError): void;
  canSaveData?(): boolean;
  config?: { sendInterval?: number; loadSessionInterval?: number };
}

/** Keeps the progress in the portal's player storage, and decides here what the sync server would otherwise decide. */
export class SyncTransportClient extends SyncTransport {
  /** By source. Empty in the app's script: `portals/` fills it. */
  static readonly adapters: Partial<Record<string, new () => TransportAdapter>> = {};

  override config = { sendInterval: 10000, loadSessionInterval: 5000 };
  readonly adapter: TransportAdapter;
  lastLoadSessionTime = Number.NEGATIVE_INFINITY;
  loadCount = 0;
  loadSuccessCount = 0;
  saveCount = 0;
  saveSuccessCount = 0;
  private readonly sendStatistics = accumulate(STATISTICS_INTERVAL, () => this._sendStatistics());

  static isAppropriate(): boolean {
    const { ARKADIUM, YANDEX, SAMSUNG, MSSTART, TEST, VK, INSTANT } = SOURCES;
    const { config, info } = connector;
    if (info.source === ARKADIUM) return true;
    if (!config.platformsync) return false;
    if (info.source === INSTANT) return !config.facebookLogin;
    return ([YANDEX, SAMSUNG, MSSTART, TEST, VK] as string[]).includes(info.source);
  }

  static detectAdapterClass(): new () => TransportAdapter {
    const { source } = connector.info;
    const Adapter = SyncTransportClient.adapters[source];
    if (!Adapter) {
      const known = Object.keys(SyncTransportClient.adapters).join(', ');
      throw new Error(`No sync storage for source "${source}". Known: ${known || 'none'}.`);
    }
    return Adapter;
  }

  constructor(synchronizer: Synchronizer) {
    super(synchronizer);
    this.adapter = new (SyncTransportClient.detectAdapterClass())();
    Object.assign(this.config, this.adapter.config);
  }

  override canSend(): boolean {
    return this.adapter.canSaveData?.() ?? true;
  }

  protected override _connect(done: () => void): void {
    const { platform, social, info } = connector;
    const { MSSTART, SAMSUNG, ARKADIUM } = SOURCES;
    platform.whenConnected(() => {
      if (!([MSSTART, SAMSUNG, ARKADIUM] as string[]).includes(info.source)) return done();
      social.whenConnected(() => {
        if (social.isLoggedIn()) done();
        else social.once('login', () => done());
      });
    });
  }

  protected _send(payload: Snapshot, onSuccess: (reply?: unknown) => void, onError: OnError): void {
    const { syncout, ...data } = payload;
    const options = syncout ? { syncout: true } : {};
    if (syncout) data.session ??= this.synchronizer.session;
    const save = () => {
      this.count('saveCount');
      this.adapter.saveData(
        data,
        options,
        () => {
          this.count('saveSuccessCount');
          onSuccess();
        },
        onError,
      );
    };
    const now = performance.now();
    if (!syncout && now - this.lastLoadSessionTime <= this.config.loadSessionInterval) {
      save();
      return;
    }
    this.lastLoadSessionTime = now;
    this.adapter.loadSession((session) => {
      this.debug('sync loadSession success', performance.now() - now);
      if (session === this.synchronizer.session) save();
      else onSuccess(EXPIRED_REPLY);
    }, onError);
  }

  protected _checkSession(body: CheckBody, onSuccess: (reply: CheckReply) => void, onError: OnError): void {
    const start = performance.now();
    this.count('loadCount');
    this.adapter.loadData(
      (record = {}) => {
        this.count('loadSuccessCount');
        this.debug('sync loadData', performance.now() - start);
        const { session, ...data } = record;
        this.compare(body, session ? String(session) : undefined, data, onSuccess, onError);
      },
      (failure) => {
        if (connector.info.source === SOURCES.SAMSUNG)
          reportSamsungFailure(failure, performance.now() - start);
        onError(failure);
      },
    );
  }

  _sendStatistics(): void {
    const counts = {
      sync_load: this.loadCount,
      sync_load_success: this.loadSuccessCount,
      sync_save: this.saveCount,
      sync_save_success: this.saveSuccessCount,
    };
    for (const [name, value] of Object.entries(counts)) {
      if (value) connector.metrics.logEvent(name, { value });
    }
    this.loadCount = this.loadSuccessCount = this.saveCount = this.saveSuccessCount = 0;
  }

  private compare(
    body: CheckBody,
    remoteSession: string | undefined,
    data: Snapshot,
    onSuccess: (reply: CheckReply) => void,
    onError: OnError,
  ): void {
    const { session: localSession, progressComparator } = this.synchronizer;
    const comparison = progressComparator?.(body, data) ?? 0;
    const verdict = comparison < 0 ? 'remote' : comparison > 0 ? 'local' : 'equals';
    const kilobytes = Math.ceil(JSON.stringify(data).length / 1024);
    const sizeClass = SIZE_CLASSES.find((size) => kilobytes <= size) ?? LARGEST_SIZE_CLASS;
    connector.metrics.logEvent(`sync_resolve-${verdict}`);
    connector.metrics.logEvent(`sync_data_size_bucket-${sizeClass}`);
    console.log('sync checkSession', verdict, `size ${kilobytes}k`);

    const snapshot = verdict === 'remote' ? data : undefined;
    if (localSession === remoteSession && comparison >= 0) {
      onSuccess({});
      return;
    }
    const session = createSession(remoteSession, localSession);
    const start = performance.now();
    connector.metrics.logEvent('sync_save_session');
    this.adapter.saveData(
      { session },
      {},
      () => {
        connector.metrics.logEvent('sync_save_session_success');
        this.debug('sync saveData success', performance.now() - start);
        onSuccess({ session, snapshot });
      },
      onError,
    );
  }

  private count(counter: 'loadCount' | 'loadSuccessCount' | 'saveCount' | 'saveSuccessCount'): void {
    this[counter]++;
    this.sendStatistics();
  }

  private debug(message: string, ms: number): void {
    if (connector.config.debugMode) console.log(message, Math.round(ms));
  }
}

/** Numbered upwards from whichever session is the later one, with digits that no other device will draw. */
function createSession(...sessions: (string | undefined)[]): string {
  const numbers = sessions.map((session) => Number.parseInt(session ?? '', 10) || 0);
  return `${Math.max(...numbers) + 1}_${Math.random().toString(16).slice(2)}`;
}

function reportSamsungFailure(failure: unknown, ms: number): void {
  const { message, code } = isRecord(failure) ? failure : {};
  const text = `${connector.platform.getUserID()} loadData failure ${Math.round(ms)}ms ${message} code=${code}`;
  connector._platformManager.trigger('stream:console', 'SAMSUNG_SYNC', text);
}
