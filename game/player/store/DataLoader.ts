import { throwAsync } from '../../core/errors';
import { readAs, type Shape, shape } from '../../core/shapes';
import { hashCode } from '../../core/texts';
import { Version } from '../../core/Version';
import { vandrelEvents } from '../../core/vandrelEvents';
import { vandrel } from '../../vandrel';
import { compareCopies } from '../sync/cloudConflict';
import { type Batch, BatchWriter, type DeviceStorage } from './BatchWriter';
import { prefixKeys, TYPES } from './storageKeys';

const FLUSH_MS = 1000;
/** Later user records have a checksum beside them. */
const LAST_VERSION_WITHOUT_CHECKSUM = '1.237.0';
const CODE_SHIFT = 1;
const USER_VERSION = shape.optional(shape.record({ version: shape.text() }));

export interface StoreOptions {
  /** The text itself, not JSON. */
  raw?: boolean;
}

interface QueueEntry {
  data: unknown;
  options?: StoreOptions;
}

/**
 * The one store of the game on the device. Writes wait for the next flush, which is all or nothing; reads see them at
 * once.
 */
export class DataLoader {
  static readonly TYPES = TYPES;
  static readonly REMOVE = -12345;
  static readonly VALUE_LENGTH_LIMIT = 1e7;

  /** While false, values live in memory for the rest of the run. */
  enabled = true;
  onBeforeSaveListener: () => void = () => {};
  /** Over all values but its own record. */
  checksum = 0;
  _queue = new Map<string, QueueEntry>();
  localStorage!: DeviceStorage;
  /** The text of each key as last read or written. */
  data = new Map<string, string | null>();
  hadUserFromStart = false;
  /** Set only when the checksum was compared. */
  checksumMatch?: boolean;
  /** The cloud's copy has won: the page must start again before play goes on. */
  needsReload?: boolean;
  private writer!: BatchWriter;
  private readonly reported = new Set<string>();

  constructor() {
    prefixKeys(this.getLocalStoragePrefix());
    connector.cloudStorage.on('conflict', () => this.onCloudConflict());
    connector.cloudStorage.on('disable', () => this.onCloudDisable());
    // The connector may have been faster than the engine.
    if (connector.cloudStorage.hasConflict()) this.onCloudConflict();
  }

  initialize(): void {
    this.localStorage = connector.dataLoader.getLocalStorage();
    this.writer = new BatchWriter(this.localStorage, TYPES.CHECKSUM);
    const wasInterrupted = this.tryStorage(() => this.writer.finish()) ?? true;
    this.data = new Map(Object.entries(this.localStorage.getData(this.getLocalStoragePrefix())));
    const stored = this.loadChecksum();
    for (const [key, text] of this.data) this.addChecksum(key, text);
    const user = this.read(TYPES.ID, USER_VERSION);
    this.hadUserFromStart = Boolean(user);
    const hasChecksum = Boolean(this.data.get(TYPES.CHECKSUM));
    const needsChecksum = Version.compare(user?.version, LAST_VERSION_WITHOUT_CHECKSUM) > 0;
    if (!wasInterrupted && (hasChecksum || needsChecksum)) this.compareChecksum(stored);
    // With the new checksum, which hides the fault from the next start.
    if (this.checksumMatch === false) this._saveProcess(TYPES.CORRUPTED, {});
    else this.saveChecksum();
    vandrel.timeouts.setInterval(() => this.processSaveQueue(), FLUSH_MS);
    connector.platform.on('pause', () => this.processSaveQueue());
  }

  getLocalStoragePrefix(): string {
    return vandrel.config.name + connector.platform.getLocalStoragePrefix();
  }

  save(key: string, value: unknown, options?: StoreOptions): void {
    if (!key || value === undefined) {
      const message = `save undefined key or data - ${key}`;
      if (vandrel.config.debugMode) throwAsync(message);
      else console.warn(message);
      if (key) this.remove(key);
      return;
    }
    this._queue.set(key, { data: value, options });
  }

  /** A value that waits for the flush comes back itself, not as a copy. */
  load<T = unknown>(key: string, { raw }: StoreOptions = {}): T | undefined {
    const waiting = this._queue.get(key);
    if (waiting) {
      const { data, options } = waiting;
      if (data === DataLoader.REMOVE) return undefined;
      if (options?.raw) return String(data) as T;
      return (raw ? JSON.stringify(data) : data) as T;
    }
    if (!this.data.has(key)) {
      if (!this.enabled && key !== TYPES.GIT) return undefined;
      this.data.set(key, this.localStorage.getItem(key) ?? null);
    }
    const text = this.data.get(key);
    if (!text || text === 'undefined') return undefined;
    return raw ? (text as T) : this.parse<T>(key, text);
  }

  /** The way to read what is stored: a damaged field takes its default, and its key is reported once in a run. */
  read<T>(key: string, form: Shape<T>): T {
    return readAs(form, this.load(key), (path) =>
      this.reportBroken(key, `: wrong form of ${path || 'the value'}`),
    );
  }

  /** As `read`, for a record that is too dear to lose whole: of a text that breaks off, the fields before the break. */
  salvage<T>(key: string, form: Shape<T>): T {
    if (this.load(key) !== undefined) return this.read(key, form);
    return readAs(form, parseBeginning(this.load<string>(key, { raw: true }) ?? ''));
  }

  remove(key: string): void {
    if (this.hasKey(key)) this._queue.set(key, { data: DataLoader.REMOVE });
  }

  hasKey(key: string): boolean {
    return this._queue.has(key) || Boolean(this.data.get(key)) || Boolean(this.localStorage.getItem(key));
  }

  /** Writes everything that waits. False when it did not reach the device. */
  processSaveQueue(): boolean {
    this.onBeforeSaveListener();
    if (!this._queue.size) return this.enabled;
    const batch: Batch = new Map();
    for (const [key, { data, options }] of this._queue) {
      if (data === DataLoader.REMOVE) batch.set(key, null);
      else this.addText(batch, key, data, options);
    }
    // Before the writes: a listener that hears of a failure may save something itself.
    this._queue.clear();
    this.write(batch);
    return this.enabled;
  }

  setEnabled(enabled: unknown): void {
    this.enabled = Boolean(enabled);
  }

  /** Also when the user record cannot be read: that player is not new, and their other records are sound. */
  haveSavedData(): boolean {
    return this.load(TYPES.ID, { raw: true }) !== undefined;
  }

  listExistingKeys(prefix: string): string[] {
    const stored = [...this.data].filter(([, text]) => text).map(([key]) => key);
    return [...new Set([...this._queue.keys(), ...stored])].filter((key) => key.startsWith(prefix));
  }

  /** Forgets the player, also while switched off. */
  cleanAll(): void {
    const keys = [...this.data.keys()].filter((key) => key !== TYPES.CHECKSUM);
    this._queue.clear();
    this.data.clear();
    this.checksum = 0;
    this.tryStorage(() => this.writer.clear(keys, this.getLocalStoragePrefix()));
  }

  /** Writes one value at once, past the queue. */
  _saveProcess(key: string, value: unknown, options?: StoreOptions): void {
    const batch: Batch = new Map();
    this.addText(batch, key, value, options);
    this.write(batch);
  }

  _removeProcess(key: string): void {
    this._queue.delete(key);
    this.write(new Map([[key, null]]));
  }

  /** Folds a text in, or out again: the second time undoes the first. */
  addChecksum(key: string, text?: string | null): void {
    if (key !== TYPES.CHECKSUM) this.checksum ^= hashCode(text);
  }

  loadChecksum(): number {
    return Number(this.load(TYPES.CHECKSUM, { raw: true }));
  }

  saveChecksum(): void {
    const text = String(this.checksum);
    this.data.set(TYPES.CHECKSUM, text);
    if (this.enabled) this.tryStorage(() => this.localStorage.setItem(TYPES.CHECKSUM, text));
  }

  /** Records of very old releases are scrambled by a shift of their character codes. */
  getCharValues({ str, encode }: { str: string; encode?: boolean }): string {
    const shift = encode ? CODE_SHIFT : -CODE_SHIFT;
    return Array.from(str, (_, index) => String.fromCharCode(str.charCodeAt(index) + shift)).join('');
  }

  onCloudConflict(): void {
    const cloud = connector.cloudStorage;
    const { verdict, ...copies } = compareCopies(cloud);
    cloud.conflictData = copies;
    cloud.resolve(verdict);
  }

  onCloudDisable(): void {
    this.setEnabled(false);
    this.needsReload = true;
    // During start-up there are none yet, and its own turn of them shows the window.
    if (vandrel.allInitialized) vandrel.placements.run(vandrel.Placements.SYSTEM_FAULT);
  }

  private compareChecksum(stored: number): void {
    this.checksumMatch = stored === this.checksum;
    if (this.checksumMatch) return;
    if (vandrel.config.debugMode) {
      console.error(`checksum different storage - ${stored}, actual - ${this.checksum}`);
    } else {
      console.log('checksum different');
    }
  }

  private parse<T>(key: string, text: string): T | undefined {
    try {
      const value = JSON.parse(text);
      if (typeof value?.dataCodes !== 'string') return value ?? undefined;
      return JSON.parse(this.getCharValues({ str: value.dataCodes }));
    } catch (error) {
      this.reportBroken(key, ` (${text.length} chars): ${(error as Error).message}`);
      return undefined;
    }
  }

  private reportBroken(key: string, details: string): void {
    if (!this.reported.has(key)) throwAsync(`DataLoader.load broken value for key ${key}${details}`);
    this.reported.add(key);
  }

  /** One value that cannot become text must not hold up all others. */
  private addText(batch: Batch, key: string, value: unknown, options?: StoreOptions): void {
    try {
      const text = options?.raw ? String(value) : JSON.stringify(value);
      if (text === undefined) throw new Error('It has no JSON form.');
      batch.set(key, text);
    } catch (error) {
      console.error(`error stringify - ${key}`, value);
      throwAsync(`DataLoader.save dropped the value for key ${key}: ${(error as Error).message}`);
    }
  }

  private write(batch: Batch): void {
    for (const [key, text] of batch) {
      this.addChecksum(key, this.data.get(key));
      this.addChecksum(key, text);
      if (text === null) this.data.delete(key);
      else this.data.set(key, text);
    }
    if (!this.enabled) return;
    if (this.wasClearedByOthers(batch)) {
      vandrel.metrics.logEvent(vandrelEvents.DEBUG.CLEARANCE.LOCALSTORAGE_CLEARED);
      this.switchOff();
      return;
    }
    this.reportHugeValues(batch);
    this.tryStorage(() => this.writer.write(batch, this.checksum));
    this.data.set(TYPES.CHECKSUM, String(this.checksum));
    if (!connector.info.isNative) this.readBack(batch);
  }

  /** Another page has emptied the storage under the running game. */
  private wasClearedByOthers(batch: Batch): boolean {
    const key = TYPES.CLIENT_SESSION;
    return Boolean(!batch.has(key) && this.data.get(key) && !this.localStorage.getItem(key));
  }

  private reportHugeValues(batch: Batch): void {
    for (const [key, text] of batch) {
      if (!text || text.length <= DataLoader.VALUE_LENGTH_LIMIT) continue;
      throwAsync(`Attempt to save huge value (${text.length}) to localstorage key - ${key}`);
    }
  }

  /** Some pages' storage takes a value and forgets it. */
  private readBack(batch: Batch): void {
    const lost = [...batch].find(([key, text]) => (this.localStorage.getItem(key) ?? null) !== text);
    if (!lost || !this.enabled) return;
    if (lost[0] !== TYPES.CLIENT_SESSION) {
      vandrel.metrics.logEvent(vandrelEvents.DEBUG.CLEARANCE.LOCALSTORAGE_ERROR_SET_ITEM);
    }
    this.giveUpStorage();
  }

  private tryStorage<T>(use: () => T): T | undefined {
    try {
      return use();
    } catch (error) {
      throwAsync(`DataLoader: the storage refuses writes: ${(error as Error).message}`);
      this.giveUpStorage();
      return undefined;
    }
  }

  private switchOff(): void {
    this.setEnabled(false);
    connector.dataLoader.setEnabled(false);
  }

  /** The player is told once, by the notice for pages that cannot store. */
  private giveUpStorage(): void {
    this.switchOff();
    this.localStorage.supported = false;
  }
}

/** The last field is given up even if it looks whole: a number may have lost digits. */
function parseBeginning(text: string): unknown {
  for (let end = text.lastIndexOf(','); end > 0; end = text.lastIndexOf(',', end - 1)) {
    try {
      return JSON.parse(`${text.slice(0, end)}}`);
    } catch {
      // The damage lies before this comma.
    }
  }
  return undefined;
}
