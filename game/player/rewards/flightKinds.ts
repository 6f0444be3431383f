/** How a reward gets from the place where it is shown to the counter. The numbers stand in tables of features. */
export const FLIGHTS = {
  /** It disappears, or stays in its place. */
  NONE: 1,
  /** The shown node itself flies. */
  COLLECT: 2,
  /** Flights of units and cards, which this game does not have: nothing flies. */
  SPAWN_UNITS: 3,
  SPAWN_CARDS: 4,
  /** Several small icons hop out of it, and fly. */
  JUMP_COLLECT: 5,
  /** They burst out of it, with sparks. */
  BURST: 6,
  /** In a view of the reward's own. */
  CUSTOM: 7,
} as const;

export function isCustomFlight(kind?: number): boolean {
  return kind === FLIGHTS.NONE || kind === FLIGHTS.CUSTOM;
}
