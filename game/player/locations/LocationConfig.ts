import type { VirtualJson } from '../../bundles/VirtualJson';
import { isNumber } from '../../core/texts';
import type { AvailabilityRule } from '../../levels/model/availability';
import type { SceneNode } from '../../scenes/components/sceneNode';
import { vandrel } from '../../vandrel';
import type { Slot } from '../store/UniversalSlot';
import type { LocationMeta } from './LocationMeta';

export type LocationId = string | number;

/** What a product says of a location; dates are texts such as "2026-05-01". */
export interface LocationDescription {
  id: LocationId;
  locationType?: string;
  slotId?: string;
  version?: number;
  /** False for one that stays for ever. */
  retire?: string | false;
  schedule?: { start: string; finish: string };
  /** From its start, such as "10 days". */
  duration?: string;
  permanent?: boolean;
  disableForNewUsers?: boolean;
  /** Only for group A of this test. */
  abTest?: string;
  available?: AvailabilityRule;
  /** With this quest the location is finished. */
  finishQuest?: string;
  usesStars?: boolean;
  usesEnergy?: boolean;
  /** Has levels of its own. */
  gameLevel?: boolean;
  /** This app has never heard of it: another version, or another device, has. */
  unknown?: boolean;
}

export interface LocationConfig extends LocationDescription {
  locationId: LocationId;
  locationType: string;
  slotId: string;
  slot: Slot;
  isMain: boolean;
  locationBundleId: string;
  withOwnLives: boolean;
  withOwnGameLevel: boolean;
}

export interface Location {
  locationId: LocationId;
  locationConfig: LocationConfig;
  checkAvailable?(rule: unknown): boolean;
}

export interface LocationClass {
  new (config: LocationConfig, slot: Slot): Location;
  GetMainScene(): VirtualJson | (new () => SceneNode);
  OnLocationStart?(meta: LocationMeta): void;
  OnLocationFinish?(meta: LocationMeta): void;
}

/** By the type of the locations that they play. Each is entered by its own file. */
export const LOCATION_CLASSES: Record<string, LocationClass> = {};

export const UNKNOWN = 'unknown';

export function completeConfig(description: LocationDescription): LocationConfig {
  const { id, unknown, slotId = UNKNOWN, locationType = UNKNOWN } = description;
  const isMain = isNumber(id) || id === 'main';
  return {
    ...description,
    locationId: id,
    locationType,
    slotId,
    slot: vandrel.dataSlots.getSlot(slotId),
    isMain,
    locationBundleId: `location_${unknown ? UNKNOWN : id}`,
    withOwnLives: Boolean(description.usesEnergy) && !isMain,
    withOwnGameLevel: Boolean(description.gameLevel) && !isMain,
  };
}
