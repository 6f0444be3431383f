/*
 * Stands between the data loader and two backends, the device's storage and an optional cloud
 * plugin. `initialize` puts a proxy to this class into the data loader, then connects; a
 * successful connection compares the user ids and, where needed, the saves. The outcome is a copy
 * in one direction, no copy, or a conflict that waits for a call of `resolve`. Reads come from the
 * device alone, while writes pass through `write`, which the `connected`, `conflict` and `enabled`
 * flags steer.
 */
import { EVENTS } from '../../metrics/events';
import { ConnectorEventEmitter } from '../ConnectorEventEmitter';
import { connector } from '../connector';
import { CODE_SUCCEED, SOURCES } from '../constants';
import { SimpleDataLoader } from '../storage/SimpleDataLoader';
import type { StorageBackend } from '../storage/StorageBackend';
import { CloudStorageProxy } from './CloudStorageProxy';

export interface CloudStorageEvents {
  conflict: [];
  disable: [];
}

/** Which of two saves the player keeps. */
export type CloudChoice = 'equals' | 'local' | 'cloud';

/** A portal's own copy of the save. */
export interface CloudPlugin extends StorageBackend {
  /** Answers `CODE_SUCCEED`, or what has failed. */
  connect(callback: (result: number | string) => void): void;
}

const { CLOUD_STORAGE } = EVENTS;

/**
 * Keeps the device's save and a portal's cloud copy in step: settles the easy differences at the start, leaves the others
 * to the game, and mirrors every write after that. Without a cloud, as in the app, nothing passes through here.
 */
export class CloudStorage implements StorageBackend {
  /** By source. Empty in the app's script: `portals/` fills it. */
  static readonly PLUGINS: Partial<Record<string, new () => CloudPlugin>> = {};

  readonly bus = new ConnectorEventEmitter<CloudStorageEvents>();
  /**
   * While true, writes go to the device only, so the cloud's save stays as it was until somebody
   * chooses.
   */
  conflict = false;
  /**
   * Once false, writes are dropped for both copies, the device's included; reads go on.
   */
  enabled = true;
  localStorage!: StorageBackend;
  cloudStorage?: CloudPlugin;
  connecting = false;
  connected = false;
  /** The first attempt to connect has ended, and the game may have read the device's copy. */
  initialized = false;

  /** Prefixes of the connector's records and of the game's. */
  static GetLocalStoragePrefixes(): string[] {
    return [SimpleDataLoader.GetLocalStoragePrefix(), SimpleDataLoader.GetOldLocalStoragePrefix()];
  }

  initialize(callback: () => void): void {
    const { platform, social, dataLoader, config } = connector;
    const retry = () => this.connect();
    platform.on('changeStatus', retry);
    social.on('changeStatus', retry);
    social.on('login', retry);
    // Taken before the proxy is installed below. If this were the proxy, each read would lead back
    // to this class without end.
    this.localStorage = dataLoader.getLocalStorage();
    if (config.cloudStorage) this.cloudStorage = this.detectPlugin();
    if (this.cloudStorage) dataLoader.localStorage = new CloudStorageProxy(this);
    // The call-back also runs when connecting fails or there is no plugin, so the start does not
    // depend on the cloud's success. The flag is set only after `synchronize` has run, which lets
    // a choice made there count as one made before the game read anything.
    this.connect(() => {
      this.initialized = true;
      callback();
    });
  }

  detectPlugin(): CloudPlugin | undefined {
    const Plugin = CloudStorage.PLUGINS[connector.info.source];
    return Plugin && new Plugin();
  }

  connect(callback?: () => void): void {
    // A caller that comes during a running attempt is answered at once and does not wait for its
    // result.
    if (this.connecting || this.connected || !this.cloudStorage) {
      callback?.();
      return;
    }
    // Set before the plugin is called, so that a status event or a login in the meantime starts no
    // second attempt. A failure leaves `connected` false, and the next such event tries again.
    this.connecting = true;
    logEvent(CLOUD_STORAGE.CONNECT);
    const started = Date.now();
    this.cloudStorage.connect((result) => {
      this.connecting = false;
      if (result === CODE_SUCCEED) {
        console.log(`cloud storage connected ${Date.now() - started}ms`);
        this.connected = true;
        this.synchronize();
        logEvent(CLOUD_STORAGE.CONNECT_SUCCESS);
      } else logEvent(CLOUD_STORAGE.CONNECT_RESULT + result);
      callback?.();
    });
  }

  // Two copies

  synchronize(): void {
    // The order of the cases matters: ids are compared only when both exist, and contents only
    // when the ids may belong to one player. With two different ids, neither of them a guest's,
    // the cloud wins without a look at the device's progress. Without any id on either side,
    // nothing is compared or copied.
    const localId = readUserId(this.localStorage);
    const cloudId = readUserId(this.cloudStorage!);
    console.log(`user local - ${localId} cloud - ${cloudId}`);
    const settle = (choice: CloudChoice, reason: string) => {
      console.log(`${reason} - resolved`);
      this.resolve(choice);
    };
    if (!localId && !cloudId) settle('equals', 'cloud - both empty');
    else if (!localId) settle('cloud', 'cloud - local empty');
    else if (!cloudId) settle('local', 'cloud empty');
    else if (!mayBeOnePlayer(localId, cloudId)) settle('cloud', 'cloud - second login');
    else if (this.isStoragesEquals(this.localStorage, this.cloudStorage!)) {
      logEvent(CLOUD_STORAGE.RESOLVE_EQUALS_DATA);
      settle('equals', 'cloud - data same');
    } else this.setConflict(true);
  }

  resolve(choice: CloudChoice = 'equals'): void {
    if (choice === 'equals') console.log('local and cloud equals');
    else if (choice === 'local') {
      console.log('cloud - choose local');
      this.copyStorage(this.localStorage, this.cloudStorage!);
    } else {
      console.log('choose cloud');
      this.copyStorage(this.cloudStorage!, this.localStorage);
    }
    // Comes after the copy, which writes to the backends directly and so does not depend on this
    // flag. From here on writes are mirrored again.
    this.setConflict(false);
    logEvent(CLOUD_STORAGE.RESOLVE + choice);
    if (!this.initialized) logEvent(CLOUD_STORAGE.RESOLVE_INITIALIZE + choice);
    else if (choice === 'cloud') {
      // The game holds the old copy in memory, and would write it over the new one.
      this.setEnabled(false);
      logEvent(CLOUD_STORAGE.RESOLVE_DISABLE + choice);
    }
  }

  copyStorage(from: StorageBackend, to: StorageBackend): void {
    // The source is read in full before the target is touched. Clearing first removes records that
    // only the target had; otherwise the result would be a mixture of two saves.
    const save = readSave(from);
    for (const prefix of CloudStorage.GetLocalStoragePrefixes()) to.clearData(prefix);
    for (const [key, text] of Object.entries(save)) to.setItem(key, text);
    debug('cloud - data copied');
    debug('cloud', save);
  }

  isStoragesEquals(first: StorageBackend, second: StorageBackend): boolean {
    const [one, other] = [readSave(first), readSave(second)];
    debug('cloud compare storages', one, other);
    // Sorted, because backends may list the same keys in different orders: b, a and a, b must
    // count as equal.
    const [keys, otherKeys] = [Object.keys(one).sort(), Object.keys(other).sort()];
    const differ = (what: string, ...values: unknown[]) => {
      debug(`cloud not equals ${what}`, ...values);
      return false;
    };
    // Needed before the walk below, which goes through the first list only and would miss extra
    // keys at the end of the second.
    if (keys.length !== otherKeys.length) return differ('keys length', keys.length, otherKeys.length);
    return keys.every((key, index) => {
      if (key !== otherKeys[index]) return differ('keys', key, otherKeys[index]);
      // Texts are compared as they stand, so two JSON texts that differ only in a space count as
      // different. `differ` answers false, which ends the walk at the first difference.
      return one[key] === other[key] || differ('data', one[key], other[key]);
    });
  }

  hasConflict(): boolean {
    return this.conflict;
  }

  setConflict(conflict: boolean): void {
    // Settling without an earlier conflict therefore raises no event and logs no "resolved".
    if (conflict === this.conflict) return;
    this.conflict = conflict;
    console.log(`cloud conflict - ${conflict}`);
    if (conflict) this.bus.trigger('conflict');
    logEvent(conflict ? CLOUD_STORAGE.CONFLICT : CLOUD_STORAGE.CONFLICT_RESOLVED);
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(enabled: boolean): void {
    if (enabled === this.enabled) return;
    this.enabled = enabled;
    console.log(`cloud enabled - ${enabled}`);
    if (!enabled) this.bus.trigger('disable');
  }

  getLocalStorage(): StorageBackend {
    return this.localStorage;
  }

  getCloudStorage(): StorageBackend | undefined {
    return this.cloudStorage;
  }

  // As a storage

  getItem(key: string): string | null | undefined {
    return this.localStorage.getItem(key);
  }

  getData(prefix = ''): Record<string, string> {
    return this.localStorage.getData(prefix);
  }

  setItem(key: string, text: string): void {
    this.write((storage) => storage.setItem(key, text));
  }

  removeItem(key: string): void {
    this.write((storage) => storage.removeItem(key));
  }

  clearData(prefix = ''): void {
    this.write((storage) => storage.clearData(prefix));
  }

  private write(change: (storage: StorageBackend) => void): void {
    // The cloud is written first, so an exception from it keeps the change from the device too.
    // Before the connection only the device gets the change, and `synchronize` decides later what
    // becomes of it.
    if (!this.enabled) return;
    if (this.connected && !this.conflict) change(this.cloudStorage!);
    change(this.localStorage);
  }
}

function readSave(storage: StorageBackend): Record<string, string> {
  // With the same key under both prefixes, the later prefix wins. The keys must come back whole,
  // since `copyStorage` writes them unchanged.
  return Object.assign(
    {},
    ...CloudStorage.GetLocalStoragePrefixes().map((prefix) => storage.getData(prefix)),
  );
}

/** A damaged id counts as a guest's: the progress beside it is then compared, not thrown away. */
function readUserId(storage: StorageBackend): string | undefined {
  try {
    // A stored 42 and a stored "42" both give the text 42 and so match. A missing or empty record,
    // null and 0 all count as no id.
    const id = JSON.parse(storage.getItem(SimpleDataLoader.TYPES.USER_ID) || 'null');
    return id ? String(id) : undefined;
  } catch {
    return '__damaged';
  }
}

function mayBeOnePlayer(localId: string, cloudId: string): boolean {
  const { info, platform } = connector;
  // Here different ids prove nothing, so the contents decide.
  if (info.isNative || platform.oneOf(SOURCES.MSSTART, SOURCES.WECHAT) || localId === cloudId) return true;
  // One guest id is enough: a guest on the device and a named player in the cloud may be the same
  // person before and after login, so their saves are compared. The device's own id counts as a
  // guest's.
  return [localId, cloudId].some((id) => id.startsWith('__') || id === info.deviceID);
}

function logEvent(name: string): void {
  connector.metrics.logEvent(name);
}

function debug(...values: unknown[]): void {
  if (connector.config.debugMode) console.log(...values);
}
