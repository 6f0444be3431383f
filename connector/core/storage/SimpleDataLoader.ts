import { connector } from '../connector';
import { throwAsync } from '../utils/throwAsync';
import { HtmlLocalStorage } from './HtmlLocalStorage';
import type { StorageBackend } from './StorageBackend';

const SUFFIXES = {
  USER_ID: '_user_id',
  METRICS: '_metrics',
  /** Older ones of the events that the server has not taken yet. */
  METRICS_BACKLOG: '_metrics_backlog',
  /** Older form of the next one, read only when that is absent. */
  MULTIPLE_CONVERSIONS_INFO: '_multiple_conversions_info',
  MULTIPLE_PREDICTIONS_INFO: '_multiple_predictions_info',
  SHORTCUT_CREATED: '_instant_shortcut_created',
  HOME_SCREEN_ADDED: '_home_screen_added',
  DRAUGIEM_AUTH_DATA: '_draugiem_auth_data',
  XSOLLA_ACCESS_TOKEN: '_xsolla_access_token',
  APPLE_SOCIAL: '_apple_social',
  MS_SOCIAL: '_ms_social',
  TIKTOK_AUTH_DATA: '_tiktok_auth_data',
  PAYMENTS_COUNTRY: '_payments_country',
  XSOLLA2_PAYMENTS_AUTH: '_xsolla2_payments_auth',
  ROBOKASSA: '_robokassa',
  PAYMENTS: '_payments',
  ARKADIUM_PAYMENTS: '_arkadium_payments',
  TESTPAYMENTS: '_test_payments',
  PUSHES: '_local_pushes',
  SYNC_SESSION: '_sync_session',
  /** Older form of the next one, read once and removed. */
  SYNC: '_sync',
  SYNC_TRANSPORT: '_sync_transport',
} as const;

type KeyName = keyof typeof SUFFIXES;

/** The connector's own records, as JSON, apart from the game's. */
export class SimpleDataLoader {
  /** Full keys once `InitTypes` has run, so read them when you use them. */
  static readonly TYPES: Record<KeyName, string> = { ...SUFFIXES };

  /** Replaced while the connector starts: whoever keeps it takes it from `getLocalStorage` after that. */
  localStorage: StorageBackend = new HtmlLocalStorage();
  /** The text of each key as last read or written; nothing for a key that was found absent. */
  data = new Map<string, string | undefined>();
  /** While false, nothing is written or removed; values live in `data` for the rest of the run. */
  enabled = true;
  /** May still switch the store off. */
  onBeforeSaveListener?: () => void;
  /** Keys whose value could not be read in this run. */
  readonly damagedKeys = new Set<string>();

  static GetLocalStoragePrefix(): string {
    return `pc_${SimpleDataLoader.GetOldLocalStoragePrefix()}`;
  }

  /** The prefix of earlier releases. */
  static GetOldLocalStoragePrefix(): string {
    return connector.config.projectId + connector.platform.getLocalStoragePrefix();
  }

  static InitTypes(): void {
    const prefix = SimpleDataLoader.GetLocalStoragePrefix();
    for (const name of Object.keys(SUFFIXES) as KeyName[])
      SimpleDataLoader.TYPES[name] = prefix + SUFFIXES[name];
  }

  /** Takes over what an earlier release stored, and leaves the old records in place. */
  static Migrate(): void {
    const { TYPES } = SimpleDataLoader;
    const prefix = SimpleDataLoader.GetLocalStoragePrefix();
    const oldPrefix = SimpleDataLoader.GetOldLocalStoragePrefix();
    const { dataLoader } = connector;
    function copy(key: string): boolean {
      const legacy = dataLoader.load(oldPrefix + key.slice(prefix.length));
      if (!legacy || dataLoader.load(key)) return false;
      dataLoader.save(key, legacy);
      return true;
    }
    if (copy(TYPES.USER_ID)) for (const key of Object.values(TYPES)) copy(key);
    for (const key of [TYPES.MULTIPLE_CONVERSIONS_INFO, TYPES.PUSHES, TYPES.SYNC]) copy(key);
  }

  load<T = unknown>(key: string): T | undefined {
    if (!this.data.has(key)) this.data.set(key, this.localStorage.getItem(key) ?? undefined);
    const text = this.data.get(key);
    if (!text || text === 'undefined') return undefined;
    try {
      return (JSON.parse(text) as T | null) ?? undefined;
    } catch (error) {
      // One damaged record must not stop every start. Its text stays where it is until somebody saves the key.
      this.data.set(key, undefined);
      this.damagedKeys.add(key);
      throwAsync(`SimpleDataLoader.load broken value for key ${key} (${text.length} chars)`, error);
      return undefined;
    }
  }

  /** As `load`; a value of another form counts as absent, and is reported once. */
  read<T>(key: string, fits: (value: unknown) => value is T): T | undefined {
    const value = this.load(key);
    if (value === undefined || fits(value)) return value as T | undefined;
    this.data.set(key, undefined);
    this.damagedKeys.add(key);
    throwAsync(`SimpleDataLoader.load broken value for key ${key}: wrong form`);
    return undefined;
  }

  /** Whether the value reached the device. */
  save(key: string, value: unknown): boolean {
    this.onBeforeSaveListener?.();
    const text = String(JSON.stringify(value));
    this.data.set(key, text);
    if (!this.enabled) return false;
    try {
      this.localStorage.setItem(key, text);
      return true;
    } catch (error) {
      // A full storage. Callers go on with the value in memory, as while disabled.
      throwAsync(`SimpleDataLoader.save failed for key ${key} (${text.length} chars)`, error);
      return false;
    }
  }

  remove(key: string): void {
    this.data.delete(key);
    if (!this.enabled) return;
    try {
      this.localStorage.removeItem(key);
    } catch (error) {
      throwAsync(`SimpleDataLoader.remove failed for key ${key}`, error);
    }
  }

  /** Works while disabled too: whoever asks for it wants the player forgotten. */
  cleanAll(): void {
    this.data.clear();
    this.localStorage.clearData(SimpleDataLoader.GetLocalStoragePrefix());
  }

  setEnabled(enabled: unknown): void {
    this.enabled = Boolean(enabled);
  }

  getLocalStorage(): StorageBackend {
    return this.localStorage;
  }
}
