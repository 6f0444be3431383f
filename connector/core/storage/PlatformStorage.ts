import { ConnectorEventEmitter } from '../ConnectorEventEmitter';
import { connector } from '../connector';
import { SOURCES } from '../constants';
import { ERRORS } from '../errors';

type Operation = 'set' | 'get' | 'getKeys' | 'load';

const RETRY_MS = 5000;

/** What a platform plugin offers when its portal keeps values for the player. */
export interface PortalStorage {
  loadData(): Promise<Record<string, unknown> | null | undefined>;
  setData(key: string, value: unknown): Promise<unknown>;
}

/** The key-value storage that some web portals keep for a player on their side. */
export class PlatformStorage {
  readonly bus = new ConnectorEventEmitter<{ ready: [] } & Record<`error:${Operation}`, [code: string]>>();
  isReady = false;
  data: Record<string, unknown> = {};
  private loading?: Promise<boolean>;
  private retries?: ReturnType<typeof setInterval>;

  get isLoading(): boolean {
    return this.loading !== undefined;
  }

  start(): void {
    if (!this.isSupported()) return;
    this.retries = setInterval(() => void this.initialize(), RETRY_MS);
    connector.platform.whenConnected(() => void this.initialize());
  }

  isSupported(): boolean {
    const { SAMSUNG, YANDEX, VK, OK, INSTANT, TEST, MSSTART } = SOURCES;
    const { source, isMobile } = connector.info;
    if (source === MSSTART) return !isMobile;
    return ([SAMSUNG, YANDEX, VK, OK, INSTANT, TEST] as string[]).includes(source);
  }

  whenReady(callback: () => void): void {
    if (this.isReady) callback();
    else this.bus.once('ready', callback);
  }

  async initialize(): Promise<void> {
    if (this.isReady || this.isLoading || !connector.platform.isConnected()) return;
    const { info, social } = connector;
    if (info.source === SOURCES.SAMSUNG && !(social.isConnected() && social.isLoggedIn())) return;
    if (!(await this.load()) || this.isReady) return;
    this.isReady = true;
    clearInterval(this.retries);
    this.bus.trigger('ready');
  }

  /** True after a successful load. Calls while one is running share it. */
  load(): Promise<boolean> {
    this.loading ??= this.loadOnce().finally(() => {
      this.loading = undefined;
    });
    return this.loading;
  }

  /** True when the portal took the value. */
  async set(key: string, value: unknown): Promise<boolean> {
    if (!this.checkReady('set')) return false;
    const stored = value ?? null;
    this.data[key] = stored;
    try {
      await this.plugin.setData(key, stored);
      return true;
    } catch (error) {
      console.log('[connector] Error setting data', error);
      this.bus.trigger('error:set', ERRORS.STORAGE.SET.UNKNOWN);
      return false;
    }
  }

  get(key: string): unknown {
    return this.checkReady('get') ? this.data[key] : undefined;
  }

  getKeys(): string[] | undefined {
    return this.checkReady('getKeys') ? Object.keys(this.data) : undefined;
  }

  private get plugin(): PortalStorage {
    return connector.platform.getPlugin() as unknown as PortalStorage;
  }

  private checkReady(operation: Operation): boolean {
    if (!this.isReady) this.bus.trigger(`error:${operation}`, ERRORS.STORAGE.NOT_READY);
    return this.isReady;
  }

  private async loadOnce(): Promise<boolean> {
    if (!connector.platform.isConnected()) {
      this.bus.trigger('error:load', ERRORS.NOT_CONNECTED);
      return false;
    }
    try {
      this.data = (await this.plugin.loadData()) ?? {};
      return true;
    } catch (error) {
      console.log('[connector] Error retrieving platform data', error);
      this.bus.trigger('error:load', ERRORS.STORAGE.LOAD.UNKNOWN);
      return false;
    }
  }
}
