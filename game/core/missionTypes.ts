/**
 * The number of each kind of mission. Saves and the sync server hold them, so none ever changes. Of two that may start at
 * the same time the upper one does.
 */
export const MISSION_TYPES = {
  TYPE_PIGGY_BANK: 106,
  TYPE_OLD_PIGGY_BANK: 65,
  TYPE_KINGSCUP: 74,
  TYPE_LIGHTNING_RUSH: 78,
  TYPE_TREASURE_SEARCH: 7,
} as const;
