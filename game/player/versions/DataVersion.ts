import type { Snapshot } from '#connector';
import { readAs, shape, type ValueOf } from '../../core/shapes';
import { Version } from '../../core/Version';
import { vandrelEvents } from '../../core/vandrelEvents';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';
import { switchOffStores } from '../store/switchOffStores';
import { registerSyncTable } from '../sync/SyncAdapters';
import { BACK_MIGRATIONS, type BackMigration, MIGRATIONS, type Migration } from './migrations';
import { type Currencies, registerSoftToHardConversion } from './softToHard';

declare module '../sync/SyncAdapters' {
  interface SyncTables {
    header: VersionRecord;
    dataversion: VersionRecord;
  }
}

const VERSION_RECORD = shape.record({
  /** Version of the app that wrote the data. */
  appversion: shape.text(),
  dataversion: shape.amount(),
  /** An app that knows only lower data versions must not touch the data. */
  mindataversion: shape.amount(),
});

type VersionRecord = ValueOf<typeof VERSION_RECORD>;

/** Up to this release the stored data version could not be trusted. */
const LAST_UNVERSIONED_APP = '1.473.3';

/** Brings stored data, and each copy from the server, into the layout that this app knows. */
export class DataVersion {
  /**
   * Stored as `mindataversion`. Raise it only when older releases would damage the data and hardly any phone still
   * has one: once the newer release has saved a player's progress, a phone with an older one saves nothing any more,
   * neither there nor on the server, and does not say so.
   */
  static readonly MIN_DATA_COMPATIBLE_VERSION = 0;
  static readonly MIGRATIONS = MIGRATIONS;
  static readonly BACK_MIGRATIONS = BACK_MIGRATIONS;
  static readonly registerSoftToHardConversion = registerSoftToHardConversion;

  readonly appVersion = vandrel.config.version;
  readonly clientDataVersion: number;
  readonly clientMinDataVersion = DataVersion.MIN_DATA_COMPATIBLE_VERSION;
  // Of the record that was read last.
  prevAppVersion?: string;
  dataVersion = 0;
  minDataVersion = 0;
  // A migration sets these to have the player told.
  useSingleLocationMigrationNotice?: boolean;
  hardConversionData?: Currencies;

  private readonly migrations: Migration[] = [];
  private readonly backMigrations: BackMigration[] = [];

  constructor() {
    for (const migration of [...MIGRATIONS].flatMap((create) => create() ?? [])) {
      const { version } = migration;
      if (!Number.isFinite(version)) throw new Error(`migration has invalid version ${version}`);
      if (this.migrations.some((other) => other.version === version)) {
        throw new Error(`duplicate migration version ${version}`);
      }
      this.migrations.push(migration);
    }
    for (const migration of [...BACK_MIGRATIONS].flatMap((create) => create() ?? [])) {
      const { toVersion } = migration;
      if (!Number.isFinite(toVersion)) throw new Error(`back migration has invalid version ${toVersion}`);
      this.backMigrations.push(migration);
    }
    this.migrations.sort((a, b) => a.version - b.version);
    this.backMigrations.sort((a, b) => b.toVersion - a.toVersion);
    this.clientDataVersion = Math.max(0, ...this.migrations.map(({ version }) => version));
  }

  listMigrations(): readonly Migration[] {
    return this.migrations;
  }

  listBackMigrations(): readonly BackMigration[] {
    return this.backMigrations;
  }

  isClientCompatible(): boolean {
    return this.clientDataVersion >= this.minDataVersion;
  }

  // What is stored

  load(): void {
    const { dataLoader } = vandrel;
    if (!dataLoader.haveSavedData()) {
      const { clientDataVersion, clientMinDataVersion } = this;
      this.updateInfo({ dataversion: clientDataVersion, mindataversion: clientMinDataVersion }, true);
      return;
    }
    const { version } = dataLoader.salvage(TYPES.ID, shape.record({ version: shape.text() }));
    const isTrusted = Version.compare(version, LAST_UNVERSIONED_APP) > 0;
    this.updateInfo(isTrusted ? dataLoader.read(TYPES.DATA_VERSION, VERSION_RECORD) : {});
  }

  save(): void {
    vandrel.dataLoader.save(TYPES.DATA_VERSION, this.getInfo());
  }

  getInfo(): VersionRecord {
    const record: VersionRecord = { appversion: this.appVersion };
    if (this.dataVersion) record.dataversion = this.dataVersion;
    if (this.minDataVersion) record.mindataversion = this.minDataVersion;
    return record;
  }

  updateInfo(record?: unknown, withSave?: boolean): void {
    const { appversion, dataversion = 0, mindataversion = 0 } = readAs(VERSION_RECORD, record);
    this.prevAppVersion = appversion;
    this.dataVersion = dataversion;
    this.minDataVersion = mindataversion;
    if (withSave) this.save();
  }

  // Migrating

  /** At the start, before any owner has read its records. */
  onLoad(): void {
    this.load();
    this.reportDowngrade(vandrelEvents.DEBUG.VERSION_DOWNGRADE);
    this.migrate();
  }

  /** Rewrites the server's copy in place, before any table reads it. */
  onSync(snapshot: Snapshot): void {
    this.updateInfo(snapshot.dataversion, true);
    this.migrate(snapshot);
  }

  /** Without a snapshot it is the device's records that are meant. */
  private migrate(snapshot?: Snapshot): void {
    const { MIGRATION_INCOMPATIBLE, SERVER_DOWNGRADE, CLIENT_DOWNGRADE } = vandrelEvents;
    const { clientDataVersion, clientMinDataVersion } = this;
    this.useSingleLocationMigrationNotice = undefined;
    this.hardConversionData = undefined;
    if (!this.isClientCompatible()) {
      switchOffStores();
      report(MIGRATION_INCOMPATIBLE, clientDataVersion, snapshot);
      return;
    }
    this.reportDowngrade(snapshot ? SERVER_DOWNGRADE : CLIENT_DOWNGRADE);
    try {
      this.runMigrations(snapshot);
    } catch (error) {
      // What is half done still waits for the flush, and so is never written.
      switchOffStores();
      throw error;
    }
    if (this.dataVersion !== clientDataVersion || this.minDataVersion !== clientMinDataVersion) {
      this.dataVersion = clientDataVersion;
      this.minDataVersion = clientMinDataVersion;
      this.save();
      connector.synchronizer.syncOut();
    } else if (this.appVersion !== this.prevAppVersion) {
      this.save();
      connector.synchronizer.addSendTask('dataversion');
    }
  }

  private runMigrations(snapshot?: Snapshot): void {
    for (const migration of this.migrations) {
      if (migration.version <= this.dataVersion) continue;
      if (snapshot) migration.migrateOnSync(snapshot, this);
      else migration.migrateOnLoad(this);
      report(vandrelEvents.MIGRATION, migration.version, snapshot);
    }
    for (const migration of this.backMigrations) {
      const { toVersion } = migration;
      if (toVersion >= this.dataVersion || toVersion < this.clientDataVersion) continue;
      if (snapshot) migration.migrateBackOnSync(snapshot, this);
      else migration.migrateBackOnLoad(this);
      report(vandrelEvents.MIGRATION_BACK, toVersion, snapshot);
    }
  }

  private reportDowngrade(event: string): void {
    const { prevAppVersion, appVersion } = this;
    if (!appVersion || Version.compare(prevAppVersion, appVersion) <= 0) return;
    vandrel.metrics.logEvent(`${event}-${prevAppVersion}-${appVersion}`);
  }
}

function report(event: string, version: number, snapshot?: Snapshot): void {
  vandrel.metrics.logEvent(`${event}-${snapshot ? 'onsync' : 'onload'}-${version}`);
}

registerSyncTable('header', {
  getInfo: () => ({ appversion: vandrel.config.version, dataversion: vandrel.dataVersion.dataVersion }),
});

registerSyncTable('dataversion', {
  order: -10000,
  getInfo: () => vandrel.dataVersion.getInfo(),
  beforeUpdate: (snapshot) => vandrel.dataVersion.onSync(snapshot),
});
