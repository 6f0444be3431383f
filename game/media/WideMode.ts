/** How a scene is laid out. Lists of one value per layout are indexed by these. */
export const WideMode = { VERTICAL: 0, SQUARE: 1, HORIZONTAL: 2 } as const;

export type WideMode = (typeof WideMode)[keyof typeof WideMode];
