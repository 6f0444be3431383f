/** What an attempt on the wheel was worth. */
export const STATUSES = {
  BOARD: 0,
  /** Found before. */
  BOARD_FOUND: 1,
  EXTRA: 2,
  EXTRA_FOUND: 3,
  WRONG: 4,
  /** Shorter than every word of the board. */
  SHORT: 5,
} as const;

export type Status = (typeof STATUSES)[keyof typeof STATUSES];
