import type { Snapshot } from '#connector';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { type Fields, isRecord } from '../../core/records';
import { readAs, shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { SLOT_MAIN, slotKey } from '../store/slots';
import { TYPES } from '../store/storageKeys';
import type { DataVersion } from './DataVersion';

/** From the layout before `version` to that one. No owner exists yet at the load: it works on the store itself. */
export interface Migration {
  version: number;
  migrateOnLoad(dataVersion: DataVersion): void;
  /** Rewrites the server's copy in place. */
  migrateOnSync(snapshot: Snapshot, dataVersion: DataVersion): void;
}

/** Lets an older app read what a newer one has written. */
export interface BackMigration {
  toVersion: number;
  migrateBackOnLoad(dataVersion: DataVersion): void;
  migrateBackOnSync(snapshot: Snapshot, dataVersion: DataVersion): void;
}

/** Filled while the scripts load. A factory gives nothing where its migration is not for this product. */
export const MIGRATIONS = new Set<() => Migration | undefined>();
export const BACK_MIGRATIONS = new Set<() => BackMigration | undefined>();

const COUNT = shape.countOrDigits(0);
const FIELDS = shape.table(shape.unknown());
const POSITION = shape.record({ episode: shape.count(), level: shape.count() });

/** A table of the snapshot to write into; one that is missing is made. */
function openTable(snapshot: Snapshot, name: string): Fields {
  if (!isRecord(snapshot[name])) snapshot[name] = {};
  return snapshot[name] as Fields;
}

/** The map follows the position in the user record. */
MIGRATIONS.add(() => ({
  version: 1,
  migrateOnLoad() {
    const { dataLoader } = vandrel;
    const { episode, level } = dataLoader.salvage(TYPES.ID, POSITION);
    // A damaged user record gets its position back from the map, which must keep it.
    if (episode === undefined || level === undefined) return;
    dataLoader.save(slotKey(SLOT_MAIN, 'progress'), level);
    dataLoader.save(TYPES.META, { ...dataLoader.read(TYPES.META, FIELDS), current: episode });
  },
  migrateOnSync(snapshot) {
    const { episode = 0, level = 0 } = readAs(POSITION, snapshot.users);
    openTable(snapshot, 'metha').current = episode;
    openTable(snapshot, 'locations').progress = level;
  },
}));

/** The map's page moves from the registry's record into the slot. */
MIGRATIONS.add(() => ({
  version: 2,
  migrateOnLoad() {
    const { dataLoader } = vandrel;
    const key = slotKey(SLOT_MAIN, 'stage');
    const { current = dataLoader.read(key, COUNT) } = dataLoader.read(TYPES.META, FIELDS);
    dataLoader.save(key, readAs(COUNT, current));
  },
  migrateOnSync(snapshot) {
    openTable(snapshot, 'locations').stage = readAs(COUNT, readAs(FIELDS, snapshot.metha).current);
  },
}));

registerPlacement('saveAfterMigrations', {
  type: TRIGGERS.FREE_FOCUS,
  priority: 2,
  filter() {
    const { missionManager, meta } = vandrel;
    return (
      missionManager.needSaveAfterMigration || meta.needSaveAfterMigration || meta.needSaveAfterSlotMigration
    );
  },
  action() {
    const { missionManager, meta, dataSlots } = vandrel;
    if (missionManager.needSaveAfterMigration) missionManager.save();
    if (meta.needSaveAfterMigration) meta.save();
    if (meta.needSaveAfterSlotMigration) dataSlots.cache.get(SLOT_MAIN)?.addUpdateTask('all');
    missionManager.needSaveAfterMigration =
      meta.needSaveAfterMigration =
      meta.needSaveAfterSlotMigration =
        false;
  },
});
