/*
 * Works out the outline of an area of grid cells by testing the eight neighbours of each cell
 * against a table of rules. `place` brings the area into map form, picks the cells to visit and
 * hands each one's matching pieces to the call-back. Nothing is stored between calls.
 */
import type { Point } from '#engine';

/** Rows by y, which grows downwards; true for a cell of the area. Gaps lie outside. */
export type AreaMap = readonly (readonly (boolean | undefined)[] | undefined)[];

const DIRS = {
  up: { x: 0, y: -1 },
  right: { x: 1, y: 0 },
  down: { x: 0, y: 1 },
  left: { x: -1, y: 0 },
  up_right: { x: 1, y: -1 },
  up_left: { x: -1, y: -1 },
  down_right: { x: 1, y: 1 },
  down_left: { x: -1, y: 1 },
} as const;

type Direction = keyof typeof DIRS;

interface Piece {
  /** Neighbours that must lie outside the area, and those that must lie inside. */
  noNeighbor: readonly Direction[];
  isNeighbor?: readonly Direction[];
  /** Direction of the cell across the border. */
  direction: Direction;
}

/**
 * An outer corner needs both sides and the diagonal open; an inner one needs an open cell above or
 * below and a filled diagonal. Inner corners look only up and down, so one cell draws each bend:
 * with (0, 0), (0, 1) and (1, 1) filled, (1, 1) gets `inner_up_left`, while (0, 0) gets no inner
 * piece. Matches are returned in the order of this table.
 */
const BORDERS = {
  up: { noNeighbor: ['up'], direction: 'up' },
  right: { noNeighbor: ['right'], direction: 'right' },
  left: { noNeighbor: ['left'], direction: 'left' },
  down: { noNeighbor: ['down'], direction: 'down' },
  up_left: { noNeighbor: ['up', 'left', 'up_left'], direction: 'up_left' },
  up_right: { noNeighbor: ['up', 'right', 'up_right'], direction: 'up_right' },
  down_left: { noNeighbor: ['down', 'left', 'down_left'], direction: 'down_left' },
  down_right: { noNeighbor: ['down', 'right', 'down_right'], direction: 'down_right' },
  inner_up_left: { noNeighbor: ['up'], isNeighbor: ['up_left'], direction: 'up' },
  inner_up_right: { noNeighbor: ['up'], isNeighbor: ['up_right'], direction: 'up' },
  inner_down_left: { noNeighbor: ['down'], isNeighbor: ['down_left'], direction: 'down' },
  inner_down_right: { noNeighbor: ['down'], isNeighbor: ['down_right'], direction: 'down' },
} satisfies Record<string, Piece>;

export type BorderName = keyof typeof BORDERS;

export interface Border extends Omit<Piece, 'direction'> {
  name: BorderName;
  /**
   * Lies outside the area, since each piece points to a cell that its rule requires to be open.
   */
  borderCell: Point;
}

/**
 * Only the first element is looked at. An empty list or a gap in front counts as a map, and for an
 * empty one that makes no difference, as there is nothing to visit.
 */
const isPointList = (area: AreaMap | readonly Point[]): area is readonly Point[] => 'x' in (area[0] ?? {});
/**
 * Missing rows, gaps and places beyond the edge, negative ones included, all count as outside.
 */
const isInside = (map: AreaMap, { x, y }: Point) => Boolean(map[y]?.[x]);

/** Tells which pieces of an outline each cell of an area needs. The caller draws them. */
export const BorderRenderer = {
  DIRS,
  BORDERS,

  /** Calls back for every cell of the area, or only for those that `part` lists. */
  place<Options extends { part?: readonly Point[] }>(
    area: AreaMap | readonly Point[],
    callback: (borders: Border[], cell: Point, options?: Options) => void,
    options?: Options,
  ): void {
    const map = isPointList(area) ? BorderRenderer.createAreaMap(area) : area;
    const visit = (x: number, y: number) => callback(BorderRenderer.getBorders(x, y, map), { x, y }, options);
    // Cells in `part` that lie outside the area are skipped. Their neighbours are still judged by
    // the whole area, so redrawing a part gives the same pieces as drawing everything.
    if (!options?.part) BorderRenderer.iterateMap2d(map, visit);
    else for (const cell of options.part) if (isInside(map, cell)) visit(cell.x, cell.y);
  },

  createAreaMap(points: readonly Point[]): AreaMap {
    const map: boolean[][] = [];
    for (const { x, y } of points) {
      // Rows are made on demand and may leave holes: the point (2, 1) alone gives no row 0 and a
      // row 1 with only index 2 set. A repeated point changes nothing.
      map[y] ??= [];
      map[y][x] = true;
    }
    return map;
  },

  getBorders(x: number, y: number, map: AreaMap): Border[] {
    const has = (direction: Direction) => isInside(map, BorderRenderer.getNeighbor(x, y, direction));
    // Without `isNeighbor` the empty default passes, so sides and outer corners depend on open
    // neighbours alone.
    return (Object.entries(BORDERS) as [BorderName, Piece][])
      .filter(([, { noNeighbor, isNeighbor = [] }]) => !noNeighbor.some(has) && isNeighbor.every(has))
      .map(([name, { direction, ...lists }]) => ({
        name,
        ...lists,
        borderCell: BorderRenderer.getNeighbor(x, y, direction),
      }));
  },

  getNeighbor(x: number, y: number, direction: Direction): Point {
    return { x: x + DIRS[direction].x, y: y + DIRS[direction].y };
  },
  getNeighbours(x: number, y: number): Point[] {
    // All eight places around, whether or not they belong to the area.
    return Object.values(DIRS).map((step) => ({ x: x + step.x, y: y + step.y }));
  },

  iterateMap2d(map: AreaMap, visit: (x: number, y: number) => void): void {
    // `entries()` also visits holes and yields undefined for them, which the default turns into an
    // empty row.
    for (const [y, row = []] of map.entries()) {
      for (const [x, isCell] of row.entries()) if (isCell) visit(x, y);
    }
  },

  // These three go by the spelling of the name, so a new piece must keep to it: no underscore for
  // a side, the prefix `inner_` for an inner corner.
  isSide: (name: BorderName): boolean => !name.includes('_'),
  isOutCorner: (name: BorderName): boolean => name.includes('_') && !name.startsWith('inner_'),
  isInnerCorner: (name: BorderName): boolean => name.startsWith('inner_'),
};
