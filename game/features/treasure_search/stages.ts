/**
 * Describes the five stages as plain tables and gives the helpers that turn fields and items into
 * cells. The stage number is the index into both tables, so they must stay equally long.
 */
export const ITEM_KEYS = ['k', 'j', 'h', 'g'] as const;
export type ItemKey = (typeof ITEM_KEYS)[number];

/** Rows by columns. */
export type ItemShape = `${number}x${number}`;
export type ItemShapes = Record<ItemKey, ItemShape>;

/** Row 0 is the lowest on the screen. */
export interface Cell {
  row: number;
  col: number;
}

export interface FieldSize {
  width: number;
  height: number;
}

export const FIELD_SIZE_BY_STAGES: readonly FieldSize[] = [4, 5, 5, 6, 7].map((side) => ({
  width: side,
  height: side,
}));

export const ITEMS_BY_STAGE: readonly ItemShapes[] = [
  { k: '3x2', j: '2x2', h: '2x1', g: '1x1' },
  { k: '1x1', j: '2x2', h: '2x1', g: '1x1' },
  { k: '1x1', j: '2x2', h: '2x1', g: '1x1' },
  { k: '1x1', j: '2x2', h: '2x1', g: '1x1' },
  { k: '1x1', j: '1x1', h: '2x1', g: '1x1' },
];

/**
 * With five fields this is 4; a result above it means that all are done.
 */
export const LAST_STAGE = FIELD_SIZE_BY_STAGES.length - 1;

export const toCellKey = (col: number, row: number) => `${col}_${row}`;

/** Row by row. */
export function listCells({ width, height }: FieldSize, corner: Cell = { row: 0, col: 0 }): Cell[] {
  // For a block 2 wide and 3 high with its corner at row 1, column 1, index 3 gives row 2, column
  // 2.
  return Array.from({ length: width * height }, (_, index) => ({
    row: corner.row + Math.floor(index / width),
    col: corner.col + (index % width),
  }));
}
