/** What a handler claims a touch for. */
export const GESTURES = {
  NONE: 0,
  CLICK: 1,
  DRAG: 2,
  PINCH: 3,
  PRESS: 4,
  LONG_PRESS: 5,
  SWALLOW: 6,
} as const;

/** How far a touch that a handler follows has come. */
export const TRACK_STATES = { NONE: 0, CLICK: 1, DRAG_START: 2, DRAG_MOVE: 3, LONG_PRESS: 4 } as const;
