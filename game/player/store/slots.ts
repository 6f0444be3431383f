import { vandrel } from '../../vandrel';
import { TYPES } from './storageKeys';

export const SLOT_MAIN = '';

/** The page's list of locations numbers them from the main one. */
export const getSlotId = (index: number): string => (index ? String(index) : SLOT_MAIN);

/** Those that any location of this product may live in. */
export const SLOTS: readonly string[] = [
  ...new Set([0, ...(vandrel.config?.locations ?? []).map(({ slot = 0 }) => slot)]),
].map(getSlotId);

/** The full key of a slot's value. */
export function slotKey(slotId: string, name: string): string {
  return `${TYPES.LOCATION}${slotId}_${name}`;
}
