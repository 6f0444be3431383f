import { throwAsync } from '../../core/errors';
import { MISSION_TYPES } from '../../core/missionTypes';
import { LocationConfigResolver } from '../../player/locations/LocationConfigResolver';
import { vandrel } from '../../vandrel';
import type { MissionConfig, MissionType, RegisteredMission } from './MissionConfig';
import type { AnyLogic, LogicOf } from './MissionLogic';

/** A map, since its order is the order in which types start, and a record would sort its numbers. */
export const REGISTRATIONS = new Map<MissionType, () => Omit<RegisteredMission, 'type'>>();

/** Filled at start-up. */
export const Missions: Record<MissionType, RegisteredMission | undefined> = {};

/** For locations whose id is not the number in their compound types. */
export const MISSION_TYPE_BY_LOCATION_ID: Record<string, number> = {};

export const SEMAPHORES = {
  /** No group: only one mission of the type at a time. */
  ALWAYS: 0,
  PRIMARY: 1,
  SECONDARY: 2,
  CUSTOM_LANTERN: 4,
  CUSTOM_PIGGY_BANK: 8,
  CUSTOM_SALE: 16,
  CUSTOM_PRIZE_CALENDAR: 32,
} as const;

/** From the removal of one mission of a group to the start of the next. */
export const SEMAPHORE_COOLDOWNS: Record<number, string> = {
  [SEMAPHORES.PRIMARY]: '1 hour',
  [SEMAPHORES.SECONDARY]: '2 day',
  [SEMAPHORES.CUSTOM_LANTERN]: '5 day',
  [SEMAPHORES.CUSTOM_PIGGY_BANK]: '2 day',
  [SEMAPHORES.CUSTOM_SALE]: '14 day',
  [SEMAPHORES.CUSTOM_PRIZE_CALENDAR]: '3 day',
};

/** Called while the feature's file loads; `create` runs at start-up, when the products exist. */
export function registerMission<Type extends MissionType>(
  type: Type,
  create: () => MissionConfig<Extract<LogicOf<Type>, AnyLogic>>,
): void {
  if (REGISTRATIONS.has(type)) throwAsync(`Mission type ${type} is registered twice`);
  REGISTRATIONS.set(type, create as () => Omit<RegisteredMission, 'type'>);
}

/** The files of the features load in any order. */
function sortRegistrations(): void {
  const order: readonly MissionType[] = Object.values(MISSION_TYPES);
  const rank = (type: MissionType) => (order.includes(type) ? order.indexOf(type) : order.length);
  const sorted = [...REGISTRATIONS].sort(([one], [other]) => rank(one) - rank(other));
  REGISTRATIONS.clear();
  for (const [type, create] of sorted) REGISTRATIONS.set(type, create);
}

export function initialize(): void {
  if (vandrel.config.type === 'board') SEMAPHORE_COOLDOWNS[SEMAPHORES.PRIMARY] = '2 day';
  LocationConfigResolver.registerMissions();
  sortRegistrations();
  for (const [position, [type, create]] of [...REGISTRATIONS].entries()) {
    Missions[type] = { ...create(), type: toType(type) };
    if (['', 'undefined', 'null'].includes(String(type))) {
      throwAsync(`Mission type "${type}" at position ${position} is not a type`);
    }
  }
}

/** Keys of records turn numbers into texts. */
export function toType(key: MissionType): MissionType {
  return /^\d+$/.test(String(key)) ? Number(key) : key;
}

export function GetMissionType(type: MissionType): MissionType {
  return toType(String(type).split('_')[0]!);
}

export function CompoundType(type: MissionType, locationId: string | number): string {
  return `${GetMissionType(type)}_${MISSION_TYPE_BY_LOCATION_ID[locationId] ?? locationId}`;
}

/** Whether it belongs where the player is. */
export function hasProperLocation(type: MissionType): boolean {
  const config = Missions[type];
  const { environment, meta } = vandrel;
  if (!config || environment.isEditorScene()) return false;
  return (
    config.allLocations || `${config.location ?? meta.getMainLocationId()}` === `${meta.selectedLocationId}`
  );
}

export function inActiveLocation(type: MissionType): boolean {
  const config = Missions[type];
  return Boolean(config && (config.location === undefined || vandrel.meta.isLocationActive(config.location)));
}
