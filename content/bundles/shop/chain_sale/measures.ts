export const LOT = { width: 430, height: 290 };
export const MARGIN = 36;
export const SLOTS = 3;
/** Left and right of the column, for those who live in the water. */
const BANK = 100;

/** Measures of the water around the lots. */
export const COLUMN = {
  width: LOT.width + 2 * BANK,
  height: SLOTS * (LOT.height + MARGIN) + MARGIN,
};
export const ROW = { width: SLOTS * (LOT.width + MARGIN) + MARGIN, height: LOT.height + 4 * MARGIN };
