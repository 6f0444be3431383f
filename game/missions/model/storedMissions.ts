import { type Fields, isRecord } from '../../core/records';
import { readAs, shape, type ValueOf } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import type { MissionType } from './MissionConfig';
import { toType } from './registry';

export const MISSION_RECORD = shape.record({
  started: shape.number(0),
  finish: shape.amount(),
  result: shape.number(0),
  currency: shape.number(),
  details: shape.where(isRecord),
  /** Counts only for a type that this build does not know. */
  semaphore: shape.count(),
  claimed: shape.flag(),
  needStart: shape.flag(),
  /** With this, the record tells only when the type's last mission was removed. */
  lastRemoved: shape.amount(),
});

export type MissionRecord = ValueOf<typeof MISSION_RECORD>;

/** An element of the stored list. Only its type is vouched for. */
export type StoredMission = Fields & { type: MissionType };

/** A list; older releases wrote `{ missions, lastRemoved }`. */
export const STORED_LIST = shape.where(
  (value): value is object => Array.isArray(value) || isRecord(value),
  [],
);

const isStoredMission = (value: unknown): value is StoredMission =>
  isRecord(value) && (typeof value.type === 'number' || typeof value.type === 'string');
const RECORDS = shape.list(shape.where(isStoredMission));
const OLD_FORM = shape.record({ missions: RECORDS, lastRemoved: shape.table(shape.amount()) });

/** Missions that once stood for whole locations, none of which this game has. */
// biome-ignore format: a table
const LOCATION_TYPES: readonly MissionType[] = [
  32, '32v1', 40, '40v1', 46, '46v1', 48, 49, 52, 55, '55v1', '55v2', 58, 59, 60, '60v1', '60v2', 61, '61v1', '61v2',
  '61v3', 62, 63, '63v1', 68, 69, 71, '71v1', 72, 73, 75, '75v1', 76, 79, 80,
];

// biome-ignore format: a table
export const OBSOLETE_TYPES: readonly MissionType[] = [
  0, 1, 2, 3, 4, 5, 6, 8, 11, 12, 13, 14, 16, 17, 27, 29, 35, 36, 37, 38, 39, 41, 43, 50, 51, 53, 54, 56, 64,
  81, 82, 83, 84, 85, 86, 87, 88, 89, 90, 91, 92, ...LOCATION_TYPES,
];

export const isLocationRecord = ({ type }: StoredMission) => LOCATION_TYPES.includes(toType(type));

export function readStoredList(value: unknown): StoredMission[] {
  if (Array.isArray(value)) return readAs(RECORDS, value);
  const { missions, lastRemoved } = readAs(OLD_FORM, value);
  return [...missions, ...listRemovals(lastRemoved)];
}

export function listRemovals(lastRemoved: Record<MissionType, number>): StoredMission[] {
  return Object.entries(lastRemoved).map(([type, time]) => ({ type: toType(type), lastRemoved: time }));
}

/** Unlike the rule for new missions, this asks nothing of the player's level. */
export function isRestorable(available: Fields = {}): boolean {
  const { name, demoMode, debugMode } = vandrel.config;
  let rule = available;
  for (const key of [name, connector.info.source]) {
    const own = rule[key];
    if (isRecord(own)) rule = own;
  }
  if (rule.projectName && ![rule.projectName].flat().includes(name)) return false;
  return Boolean(demoMode) || !(rule.disabled || (rule.debugMode && !debugMode));
}
