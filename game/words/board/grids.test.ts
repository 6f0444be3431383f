import { expect, test } from 'vitest';
import { Texture } from '#engine';
import type { Bundle } from '../../bundles/Bundle';
import { bundles } from '../../bundles/catalogue';
import { vandrel } from '../../vandrel';
import type { BoardGrid } from './BoardGrid';
import { CrosswordGrid } from './CrosswordGrid';
import { WordPerlineGrid } from './WordPerlineGrid';

const CELL = 92;
const frame = {
  texture: Texture.empty(CELL, CELL),
  rect: { x: 0, y: 0, width: CELL, height: CELL },
  rotated: false,
  offset: { x: 0, y: 0 },
  originalSize: { width: CELL, height: CELL },
};
// Set before any grid is built, since the grids take their cell size from this frame.
bundles.game = { frames: { placeholder_png: { getSpriteFrame: () => frame } } } as unknown as Bundle;
Object.assign(vandrel, { config: {}, ComponentMap: { detach() {} } });

/** How many rows stand under each other, from the left to the right. */
function countRows(grid: BoardGrid): number[] {
  // The first cells of rows in one column share their x, so counting by x gives the rows per
  // column. Columns are met from left to right, and the map keeps that order.
  const heights = new Map<number, number>();
  for (const [first] of grid.placeholders) heights.set(first!.x, (heights.get(first!.x) ?? 0) + 1);
  return [...heights.values()];
}

/**
 * The uneven case: 7 rows in 3 columns give 2 each with 1 left over, which goes to the first
 * column, hence 3, 2, 2.
 */
const splits: [name: string, words: number, width: number, height: number, rows: number[]][] = [
  ['a tall area', 6, 400, 900, [6]],
  ['a wide, low one', 6, 1800, 260, [2, 2, 2]],
  ['rows that do not come out even', 7, 1800, 360, [3, 2, 2]],
  ['a single word', 1, 1800, 100, [1]],
];
test.each(splits)('words in rows of their own fill %s', (_name, words, width, height, rows) => {
  const grid = new WordPerlineGrid(Array.from({ length: words }, () => 'word'));
  grid.updateGrid({ x: 0, y: 0, width, height });
  expect(countRows(grid)).toEqual(rows);
  const boxes = grid.listCells(0).map((cell) => cell.getBoundingBox());
  expect(Math.min(...boxes.map(({ x, y }) => Math.min(x, y)))).toBe(0);
  expect(Math.max(...boxes.map((box) => box.x + box.width))).toBe(grid.width);
  expect(Math.max(...boxes.map((box) => box.y + box.height))).toBe(grid.height);
});

test('a crossword is as large as its cells, without the empty rows and columns at its edges', () => {
  // Letters stand in columns 2 to 4 and rows 1 to 2, so the width is three cells with two gaps of
  // 4, and the height two cells with one gap.
  const grid = new CrosswordGrid(['.......', '..tea..', '....t..', '.......']);
  expect([grid.width, grid.height]).toEqual([3 * CELL + 8, 2 * CELL + 4]);
  expect(grid.getCell(1, 2)!.getPosition()).toEqual({ x: CELL / 2, y: 1.5 * CELL + 4 });
  expect(grid.isExistsCell(2, 2)).toBe(false);
});

test('a number of columns that was given outlasts a new layout', () => {
  const grid = new WordPerlineGrid(['tea', 'sea', 'eat', 'set', 'sat']);
  grid.setColumnsAmount(2);
  // A tall, narrow area suits fewer columns, so 3 and 2 rows show that updateGrid left the given
  // split alone.
  grid.updateGrid({ x: 0, y: 0, width: 400, height: 2000 });
  expect(countRows(grid)).toEqual([3, 2]);
});
