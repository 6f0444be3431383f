export const LOT = { width: 430, height: 290 };
export const MARGIN = 36;
export const SLOTS = 3;
/** In the column the stones lie so far left and right of its middle, in turn. */
export const SWAY = 64;

/** Measures of the water around the lots. */
export const COLUMN = {
  width: LOT.width + 2 * (MARGIN + SWAY),
  height: SLOTS * (LOT.height + MARGIN) + MARGIN,
};
export const ROW = { width: SLOTS * (LOT.width + MARGIN) + MARGIN, height: LOT.height + 4 * MARGIN };
