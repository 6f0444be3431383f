/** Sizes of the storm: in the start window, above the table, and beside it. */
export const SKIES = { start: [580, 340], wide: [736, 366], tall: [330, 580] } as const;
