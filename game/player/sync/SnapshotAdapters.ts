import { addInOrder } from '../../core/addInOrder';
import { attempt } from '../../core/callbacks';
import { vandrel } from '../../vandrel';
import { SLOTS } from '../store/slots';
import { SyncAdapters } from './SyncAdapters';

/** What a snapshot holds besides the sync tables, in its order. One that is named like a table stands in its place. */
const SECTION_ORDER = [
  'random',
  'abtest',
  'playSession',
  'scene',
  'flags',
  'users',
  'placements',
  'games',
  'ads',
  'isLoggedIn',
  'device',
  'events',
  'stickersBookAttention',
  'adsLimits',
  'tutorial',
  'friendRequests',
  'personalBest',
  'subscription',
  'settings',
  'noAds',
] as const;

export type SectionName = (typeof SECTION_ORDER)[number];

export interface SnapshotSection {
  /** Undefined leaves the section out. Without it, the sync table of the same name is asked. */
  getInfo?(): unknown;
  /** For a tool that loads a snapshot. */
  updateInfo?(record: unknown): void;
}

/** The whole state of a player at `date`. */
export type StateSnapshot = { date: number } & Record<string, unknown>;

const operations = {
  /** An owner that fails costs only its own section: support needs the rest all the more. */
  extractData(callback: (snapshot: StateSnapshot) => void): void {
    const readers = new Map<string, SnapshotSection>(Object.entries(SyncAdapters as object));
    for (const [name, section] of Object.entries<SnapshotSection>(sections)) {
      if (section.getInfo) readers.set(name, section);
    }
    const snapshot: StateSnapshot = { date: Date.now() };
    for (const [name, reader] of readers) {
      const record = attempt(() => reader.getInfo?.());
      // A copy, since play goes on and owners give their own records.
      if (record !== undefined) snapshot[name] = JSON.parse(JSON.stringify(record));
    }
    callback(snapshot);
  },

  /** One section for each location slot, named after both. */
  registerBySlots(
    name: SectionName,
    handler: { getInfo(slotId: string): unknown; updateInfo(slotId: string, record: unknown): void },
  ): void {
    for (const slotId of SLOTS) {
      registerSnapshotSection((name + slotId) as SectionName, {
        getInfo: () => handler.getInfo(slotId),
        updateInfo: (record) => handler.updateInfo(slotId, record),
      });
    }
  },

  loadFromSlot: (slotId: string, key: string): unknown => vandrel.dataSlots.getSlot(slotId).load(key),

  saveToSlot(slotId: string, key: string, value: unknown): void {
    vandrel.dataSlots.getSlot(slotId).save(key, value || undefined);
  },
};

const sections: Partial<Record<SectionName, SnapshotSection>> = Object.create(operations);

/** What support gets to see of a player. The operations are inherited, so its own members are the sections. */
export const SnapshotAdapters = sections as typeof sections & typeof operations;

/** Called while the owner's file loads; the section reads its services when it is called. */
export function registerSnapshotSection(name: SectionName, section: SnapshotSection): void {
  addInOrder(sections, SECTION_ORDER, name, section);
}
