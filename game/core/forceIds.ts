/**
 * The id of each force that is shown only once: its bit, 1 to 51, in the synced set of shown forces. Two forces with one
 * id would hide each other for good, so all ids stand here, in rising order, and none ever changes.
 */
export const FORCE_IDS = {
  FREE_HINT_FORCE: 3,
  MINIGAME_FORCE: 12,
  DAILY_CUP: 18,
  METHA_PLAY_BUTTON: 23,
  KEYPAD: 25,
  LIGHTNING_RUSH: 26,
  COOKIEJAR: 27,
  TREASURE_SEARCH: 28,
  FREE_OPEN_LETTER_FORCE: 39,
  STICKERS_BOOK_FORCE: 49,
} as const;
