import { expect, test } from 'vitest';
import { type Point, type Rect, rect } from '#engine';
import { calcMaxDimensions, listAllPositions, pickVariant } from './dialoguePlaces';

const SCENE = { width: 1000, height: 1000 };
const BOX = { width: 400, height: 100 };
const MIDDLE = rect(450, 450, 100, 100);

const cases: [name: string, rects: Rect[], anchor: Point, center: Point, overlap: number][] = [
  ['of two equally near places the upper one', [MIDDLE], { x: 500, y: 500 }, { x: 500, y: 610 }, 0],
  [
    'below when something stands above',
    [MIDDLE, rect(0, 600, 1000, 400)],
    { x: 500, y: 500 },
    { x: 500, y: 390 },
    0,
  ],
  [
    'pushed back into the scene at a corner',
    [rect(900, 0, 100, 100)],
    { x: 950, y: 50 },
    { x: 800, y: 160 },
    0,
  ],
  ['towards the edge that pulls it', [MIDDLE], { x: 500, y: 0 }, { x: 500, y: 390 }, 0],
  [
    'where it covers least when no place is free',
    [rect(0, 50, 1000, 950)],
    { x: 500, y: 900 },
    { x: 500, y: 50 },
    20_000,
  ],
];
test.each(cases)('a speech box stands %s', (_, rects, anchor, center, overlap) => {
  expect(pickVariant(listAllPositions(BOX, rects, SCENE, 10), anchor)).toEqual({ center, overlap });
});

test('a box that is in the way loses the smaller share of itself', () => {
  const box = rect(0, 0, 400, 100);
  expect(calcMaxDimensions(box, [rect(360, 0, 200, 100)])).toEqual({ width: 360, height: 100 });
  expect(calcMaxDimensions(box, [rect(0, -50, 400, 70)])).toEqual({ width: 400, height: 80 });
});
