/*
 * Checks which outline pieces cells receive, by flattening the call-backs of `place` into a record
 * from "x,y" to piece names. Areas are given both as maps and as lists of points. The names are
 * compared as one string, so their order in `BORDERS` matters too.
 */
import { expect, test } from 'vitest';
import type { Point } from '#engine';
import { type AreaMap, BorderRenderer } from './BorderRenderer';

function outline(area: AreaMap | Point[], part?: Point[]): Record<string, string> {
  const cells: Record<string, string> = {};
  BorderRenderer.place(
    area,
    (borders, { x, y }) => {
      cells[`${x},${y}`] = borders.map(({ name }) => name).join(' ');
    },
    { part },
  );
  return cells;
}

/**
 * Three cells around a bend; (1, 0) is the open one. Listed in `part`, it gets no entry because it
 * lies outside the area.
 */
const L = [
  { x: 0, y: 0 },
  { x: 0, y: 1 },
  { x: 1, y: 1 },
];

const cases: [
  name: string,
  area: AreaMap | Point[],
  part: Point[] | undefined,
  cells: Record<string, string>,
][] = [
  [
    'one cell, after gaps',
    [undefined, [undefined, true]],
    undefined,
    { '1,1': 'up right left down up_left up_right down_left down_right' },
  ],
  [
    'a pair shares no side',
    [[true, true]],
    undefined,
    { '0,0': 'up left down up_left down_left', '1,0': 'up right down up_right down_right' },
  ],
  [
    'the bend of an L, without a point beside it',
    L,
    [
      { x: 1, y: 0 },
      { x: 1, y: 1 },
    ],
    { '1,1': 'up right down up_right down_right inner_up_left' },
  ],
  ['no area', [], undefined, {}],
];

test.each(cases)('%s', (_name, area, part, cells) => {
  expect(outline(area, part)).toEqual(cells);
});

test('an inner corner lies towards the open cell, not towards the diagonal one', () => {
  // Seen from (1, 1), the cell above is open and the one diagonally up left is filled, which makes
  // an `inner_up_left` piece that points up.
  const borders = BorderRenderer.getBorders(1, 1, BorderRenderer.createAreaMap(L));
  const inner = borders.filter(({ name }) => BorderRenderer.isInnerCorner(name));
  expect(inner.map(({ borderCell }) => borderCell)).toEqual([{ x: 1, y: 0 }]);
});
