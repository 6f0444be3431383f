/*
 * Lays the items of a stage on the field in a way that the seed alone decides, so the same layout
 * returns whenever the window opens. placeItems sorts the items from large to small and calls
 * tryPlacing with one seed after another until all of them fit.
 */
import { throwAsync } from '../../core/errors';
import { PseudoRandom } from '../../core/PseudoRandom';
import { type Cell, type FieldSize, ITEM_KEYS, type ItemKey, type ItemShapes, listCells } from './stages';

/**
 * Shares the grid with the item keys, so it must differ from each of them.
 */
export const CELL_EMPTY = 'e';
const RETRIES = 1000;
const ROTATIONS = [0, -90, 90];

export interface Placement {
  /** The cells of each item that has found a place. */
  goals: Partial<Record<ItemKey, Cell[]>>;
  /** Degrees, only of the items that lie turned. */
  shapeRotation: Partial<Record<ItemKey, number>>;
}

interface Block extends FieldSize {
  key: ItemKey;
}

/** Only the seed of a field is stored, so neither the draws nor their order may ever change. */
export function placeItems(size: FieldSize, shapes: ItemShapes, seed: number): Placement {
  // A shape is read as rows by columns: "3x2" is 3 high and 2 wide. Items of equal area keep the
  // order of ITEM_KEYS, since the sort is stable, and that order affects the layout.
  const blocks = ITEM_KEYS.map((key): Block => {
    const [height, width] = shapes[key].split('x').map(Number) as [number, number];
    return { key, width, height };
  }).sort((a, b) => b.width * b.height - a.width * a.height);
  for (let retry = 0; ; retry++) {
    const placement = tryPlacing(size, blocks, seed + retry);
    if (blocks.every(({ key }) => placement.goals[key])) return placement;
    // Retry 1000 is the last one. Its placement is returned even with items missing, and
    // isStageCompleted passes over those.
    if (retry === RETRIES) {
      throwAsync(`Cant place all shapes after ${RETRIES} attempts. Field size: ${size.width}x${size.height}`);
      return placement;
    }
  }
}

function tryPlacing(size: FieldSize, blocks: readonly Block[], seed: number): Placement {
  const random = PseudoRandom.GET('tsearch');
  const grid = Array.from({ length: size.height }, () => Array<string>(size.width).fill(CELL_EMPTY));
  const isFree = ({ row, col }: Cell) => grid[row]?.[col] === CELL_EMPTY;
  const placement: Placement = { goals: {}, shapeRotation: {} };
  random.seed(seed);
  const corners = random.shuffle(listCells(size));
  for (const [index, { key, width, height }] of blocks.entries()) {
    // Seeding anew for each item makes its rotation depend on the seed and its place in the order,
    // not on earlier draws.
    random.seed(seed + index);
    const rotation = random.choose(ROTATIONS);
    if (rotation) placement.shapeRotation[key] = rotation;
    const block = rotation ? { width: height, height: width } : { width, height };
    // Outside the grid the lookup gives undefined, which is not CELL_EMPTY, so a block that would
    // stick out is refused as well.
    const corner = corners.find((cell) => listCells(block, cell).every(isFree));
    if (!corner) continue;
    const cells = listCells(block, corner);
    for (const { row, col } of cells) grid[row]![col] = key;
    placement.goals[key] = cells;
  }
  return placement;
}
