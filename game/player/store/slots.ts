import { TYPES } from './storageKeys';

export const SLOT_MAIN = '';
export const SLOTS: readonly string[] = [SLOT_MAIN];

/** The full key of a slot's value. */
export function slotKey(slotId: string, name: string): string {
  return `${TYPES.LOCATION}${slotId}_${name}`;
}
