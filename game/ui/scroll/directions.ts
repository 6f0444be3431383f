/** The axes along which a view scrolls, as bits. */
export const DIR_NONE = 0;
export const DIR_VERTICAL = 1;
export const DIR_HORIZONTAL = 2;
export const DIR_BOTH = 3;

/** Places that every content has. */
export const SCROLLS = { UPPER_LEFT: 0, CENTER: 1, LOWER_RIGHT: 2 };
