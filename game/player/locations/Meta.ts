import { bundles } from '../../bundles/catalogue';
import type { Next } from '../../core/ActionPlayer';
import { EventEmitter } from '../../core/EventEmitter';
import { throwAsync } from '../../core/errors';
import { isRecord } from '../../core/records';
import { shape } from '../../core/shapes';
import { isEmpty } from '../../core/texts';
import { vandrelEvents } from '../../core/vandrelEvents';
import { doOrGiveUp } from '../../network/giveUp';
import { windowStep } from '../../scenes/focus/windowStep';
import { vandrel } from '../../vandrel';
import { ExpHelper } from '../account/ExpHelper';
import { dropLevelGame } from '../levelGame';
import { SLOT_MAIN, SLOTS } from '../store/slots';
import { TYPES } from '../store/storageKeys';
import { registerSyncTable, storeTable } from '../sync/SyncAdapters';
import { readServerCopy } from '../sync/serverCopy';
import {
  completeConfig,
  LOCATION_CLASSES,
  type Location,
  type LocationClass,
  type LocationDescription,
  type LocationId,
} from './LocationConfig';
import { LocationConfigResolver } from './LocationConfigResolver';
import { type LocationInfo, LocationMeta } from './LocationMeta';
import { LocationsClientValidator } from './LocationsClientValidator';
import { UnknownLocation } from './UnknownLocation';

declare module '../sync/SyncAdapters' {
  interface SyncTables {
    metha: MetaRecord;
  }
}

export interface MetaRecord {
  /** The main location, when it is not the first. */
  main?: LocationId;
  locations?: Record<LocationId, LocationInfo>;
  extra?: Record<string, unknown>;
}

const META_RECORD = shape.record({
  main: shape.where((id): id is LocationId => typeof id === 'string' || typeof id === 'number'),
  // Not field by field: what a newer app has stored goes back as it came.
  locations: shape.table(shape.where((info): info is LocationInfo => isRecord(info))),
  extra: shape.table(shape.unknown()),
});

const REACH_EVENTS = new Set(
  [1, 2, 3, 4, 5, 6, 7, 8, 10, 13, 15, 20, 22, 25, 30, 35, 40, 45, 50, 60, 70, 80, 90, 100].map(String),
);

/**
 * All places in which the player makes progress outside of the levels. The player is in one of them at any time; a new
 * location is made from its slot at every switch. Raises "locationSwitched".
 */
export class Meta extends EventEmitter<{ locationSwitched: [] }> {
  static readonly SLOT_MAIN = SLOT_MAIN;
  static readonly SLOTS = SLOTS;
  /** What is stored of these is dropped. */
  static readonly LEGACY_LOCATIONS: readonly string[] = [];

  mainLocationId: LocationId = 0;
  extra: Record<string, unknown> = {};
  locations: Record<LocationId, LocationMeta> = {};
  location?: Location;
  /** A migration sets these to have the record, or the main slot, sent at the next free moment. */
  needSaveAfterMigration = false;
  needSaveAfterSlotMigration = false;
  /** The main location of a newer app: stored back, while this one plays the first. */
  private unknownMainId?: LocationId;

  constructor() {
    super();
    for (const [id, description] of Object.entries(Meta.GetAvailableLocations())) {
      this.locations[id] = this.createLocationMeta(description);
    }
    new LocationsClientValidator(this).validate();
  }

  static GetAvailableLocations(): Record<LocationId, LocationDescription> {
    const map = { id: 0, locationType: 'hose', slotId: SLOT_MAIN, usesStars: true, retire: false } as const;
    return { 0: map, ...LocationConfigResolver.resolve() };
  }

  static ToCompatLocationId(id: LocationId): LocationId {
    return id;
  }

  // What is stored

  load(): void {
    this.updateData(vandrel.dataLoader.read(TYPES.META, META_RECORD));
    this.switchLocation(this.mainLocationId);
  }

  save(isFromServer?: boolean): void {
    const { backwardCompatibility } = vandrel;
    if (backwardCompatibility.has(TYPES.META)) {
      backwardCompatibility.save(TYPES.META, isFromServer);
      return;
    }
    storeTable('metha', TYPES.META, this.getData(), isFromServer);
  }

  getInfo(): MetaRecord {
    return vandrel.backwardCompatibility.getInfo(TYPES.META) ?? this.getData();
  }

  /** The server's copy replaces everything. */
  updateInfo(record?: unknown): void {
    const copy = readServerCopy<MetaRecord>(META_RECORD, record, this.getData());
    for (const meta of Object.values(this.locations)) meta.reset();
    this.updateData(copy);
    this.save(true);
  }

  getData(): MetaRecord {
    const others = Object.values(this.locations).filter((meta) => !meta.isMain());
    const infos = others.flatMap((meta) => {
      const info = meta.getInfo();
      return info ? [[meta.locationId, info] as const] : [];
    });
    const record: MetaRecord = {};
    const main = this.unknownMainId ?? this.mainLocationId;
    if (main) record.main = main;
    if (infos.length) record.locations = Object.fromEntries(infos);
    if (!isEmpty(this.extra)) record.extra = this.extra;
    return record;
  }

  updateData({ main = 0, extra = {}, locations = {} }: MetaRecord = {}): void {
    this.extra = extra;
    const dropped = [...Meta.LEGACY_LOCATIONS, ...LocationConfigResolver.listRetiredLocationIds()];
    for (const [id, info] of Object.entries(locations)) {
      if (dropped.includes(id)) {
        delete this.locations[id];
        continue;
      }
      const meta = this.getLocationMeta(id);
      this.locations[id] = meta;
      meta.updateInfo(info);
    }
    this.setMainLocation(main);
  }

  private setMainLocation(id: LocationId): void {
    const isKnown = this.listAvailableLocations().includes(String(id));
    this.mainLocationId = isKnown ? id : 0;
    this.unknownMainId = isKnown ? undefined : id;
  }

  setExtra(name: string, value: unknown): void {
    this.extra[name] = value;
  }

  getExtra<T = unknown>(name: string): T | undefined {
    return this.extra[name] as T | undefined;
  }

  // The known locations

  createLocationMeta(description: LocationDescription): LocationMeta {
    return new LocationMeta(completeConfig(description));
  }

  /** A map of the maker's merge games. */
  isMergeMap(id = this.selectedLocationId ?? this.mainLocationId): boolean {
    return this.getLocationMeta(id).locationType === 'merge';
  }

  /** One that stands for the unknown is made for the caller, and not kept. */
  getLocationMeta(id: LocationId): LocationMeta {
    return this.locations[id] ?? this.createLocationMeta({ id, unknown: true });
  }

  getLocationClass(id: LocationId): LocationClass {
    return LOCATION_CLASSES[this.getLocationMeta(id).locationType] ?? UnknownLocation;
  }

  isLocationAvailable(id: LocationId): boolean {
    return Boolean(this.locations[id] && !this.locations[id].isUnknown());
  }

  listAvailableLocations(): string[] {
    return Object.keys(this.locations).filter((id) => this.isLocationAvailable(id));
  }

  isLocationActive(id: LocationId): boolean {
    return Boolean(this.locations[id]?.isActive());
  }

  listActiveLocations(): string[] {
    return Object.keys(this.locations).filter((id) => this.isLocationActive(id));
  }

  /** Those that may begin now and have a free slot to live in. */
  listPendingLocations(): string[] {
    const started = Object.values(this.locations).filter((meta) => meta.isStarted());
    const taken = new Set([SLOT_MAIN, ...started.map((meta) => meta.slotId)]);
    const ids = Object.keys(this.locations);
    return ids.filter((id) => {
      const meta = this.locations[id]!;
      return meta.canStart() && !taken.has(meta.locationConfig.slotId);
    });
  }

  // Where the player is

  getMainLocationId(): LocationId {
    return this.mainLocationId;
  }

  getSelectedLocation<L extends Pick<Location, 'locationId'> = Location>(): L | undefined {
    return this.location as L | undefined;
  }

  get selectedLocationId(): LocationId | undefined {
    return this.location?.locationId;
  }

  switchLocation(id: LocationId): void {
    this.stopLocation();
    const { locationConfig } = this.getLocationMeta(id);
    const { config, dataSlots, forces, environment, playSession } = vandrel;
    const LocationClass = this.getLocationClass(id);
    const isTool = config.editorMode || config.adminMode;
    this.location = new LocationClass(
      locationConfig,
      isTool ? dataSlots.getSlot('fake') : locationConfig.slot,
    );
    const bundle = bundles[locationConfig.locationBundleId];
    if (bundle?.meta.debug && !config.adminMode) throwAsync(`Switch to debug location ${id}`);
    ExpHelper.Switch(id);
    // The first switch comes before most services.
    forces?.loadLocationForces(id);
    environment.setLocationId(locationConfig.isMain ? 'main' : String(id));
    this.trigger('locationSwitched');
    playSession.logEventOnce('meta_location');
  }

  stopLocation(): void {
    dropLevelGame();
  }

  getMainScene(id: LocationId = this.mainLocationId): ReturnType<LocationClass['GetMainScene']> {
    return this.getLocationClass(id).GetMainScene();
  }

  gotoMainLocation(done: Next): void {
    if (this.selectedLocationId !== this.mainLocationId) this.switchLocation(this.mainLocationId);
    this.gotoLocationScene(done);
  }

  gotoLocationScene(done: Next): void {
    const scene = this.getMainScene(this.selectedLocationId);
    vandrel.scenes.replaceScene(typeof scene === 'function' ? doOrGiveUp(() => new scene()) : scene, done);
  }

  // Their lives

  startLocation(id: LocationId): void {
    const meta = this.getLocationMeta(id);
    if (meta.isUnknown() || meta.isStarted()) {
      throwAsync(`try to start ${meta.isUnknown() ? 'unknown' : 'started'} location ${id}`);
      return;
    }
    if (meta.isMain()) this.setMainLocation(id);
    meta.start(Date.now());
    this.save();
    this.clearContents(id);
    meta.locationConfig.slot.reset();
    this.getLocationClass(id).OnLocationStart?.(meta);
    vandrel.metrics.logEvent(vandrelEvents.LOCATION.STARTED, { location: `${id}_${meta.version}` });
    if (!REACH_EVENTS.has(String(id))) return;
    connector.conversions.trackEvent(vandrelEvents.CONVERSIONS.LOCATION_REACH + id);
  }

  finishLocation(id: LocationId): void {
    const meta = this.getLocationMeta(id);
    if (meta.isUnknown() || meta.isFinished()) {
      throwAsync(`try to finish ${meta.isUnknown() ? 'unknown' : 'finished'} location ${id}`);
      return;
    }
    meta.finish(Date.now());
    this.save();
    this.clearContents(id);
    this.getLocationClass(id).OnLocationFinish?.(meta);
    vandrel.metrics.logEvent(vandrelEvents.LOCATION.FINISHED, { location: `${id}_${meta.version}` });
  }

  /** The app has a newer version of a location that the player is in the middle of. */
  replaceOldLocation(): void {
    const old = Object.values(this.locations).find(
      (meta) => meta.isOld() && meta.isStarted() && !meta.isFinished(),
    );
    if (!old) return;
    const { locationId: id } = old;
    const { focusManager, metrics } = vandrel;
    if (!old.canStart()) {
      this.finishLocation(id);
      metrics.logEvent(vandrelEvents.LOCATION.FINISHED_OLD, { location: id });
      return;
    }
    const tellPlayer = windowStep(() => new vandrel.ReplaceOldMissionWindow(id));
    const replace = (next: Next) => {
      this.finishLocation(id);
      this.startLocation(id);
      metrics.logEvent(vandrelEvents.LOCATION.REPLACED_OLD, { location: id });
      next();
    };
    focusManager.displayWhenFreeFocus({ focus: `replaceOldLocation${id}`, actions: [tellPlayer, replace] });
  }

  removeSilents(): void {
    for (const { locationId } of Object.values(this.locations).filter((meta) => meta.canRemoveSilently())) {
      this.finishLocation(locationId);
    }
  }

  /** Support has written another position into the main slot. */
  resetProgress(): void {
    this.location = undefined;
    for (const meta of Object.values(this.locations)) meta.reset();
    this.setMainLocation(0);
    this.switchLocation(this.mainLocationId);
  }

  private clearContents(id: LocationId): void {
    vandrel.missionManager.clearLocationMissions(id);
    vandrel.offerManager.clearLocationOffers(id);
  }
}

registerSyncTable('metha', {
  blank: {},
  getInfo: () => vandrel.meta.getInfo(),
  updateInfo: (record) => vandrel.meta.updateInfo(record),
});
