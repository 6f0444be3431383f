/** The number of each kind of mission. Saves and the sync server hold them, so none ever changes. */
export const MISSION_TYPES = {
  TYPE_TREASURE_SEARCH: 7,
  TYPE_OLD_PIGGY_BANK: 65,
  TYPE_KINGSCUP: 74,
  TYPE_LIGHTNING_RUSH: 78,
  TYPE_PIGGY_BANK: 106,
} as const;
