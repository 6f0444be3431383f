/** How a level ended; 0 would look like no outcome. */
export const OUTCOMES = { VICTORY: 1, LOST: 2, GAVEUP: 3 } as const;

export type Outcome = (typeof OUTCOMES)[keyof typeof OUTCOMES];
