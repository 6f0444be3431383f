/*
 * Pins down how the short forms of a padding spread over its four sides, and how paddings turn and
 * shrink rectangles.
 */
import { expect, test } from 'vitest';
import { type PaddingLike, padding, rectSubPadding, rotatePadding } from './geometry';

const PADDINGS: [given: PaddingLike[], top: number, right: number, bottom: number, left: number][] = [
  [[], 0, 0, 0, 0],
  [[5], 5, 5, 5, 5],
  [[5, 10], 5, 10, 5, 10],
  [[1, 2, 3], 1, 2, 3, 0],
  [[{ x: 3, top: 7 }], 7, 3, 0, 3],
  [[2, { y: 1, left: 0 }], 1, 2, 1, 0],
  [[{ top: Number.NaN, y: 4 }], 0, 0, 4, 0],
];

test.each(PADDINGS)('a padding of %j', (given, top, right, bottom, left) => {
  const made = padding(...(given as [number, number, number, number]));
  expect(made).toEqual({ top, right, bottom, left });
});

test('the left side comes on top, and nothing shrinks below nothing', () => {
  expect(rotatePadding(padding({ left: 4 }))).toEqual(padding({ top: 4 }));
  const rect = { x: 0, y: 0, width: 10, height: 10 };
  // `x: 8` takes 8 from the left and from the right, so the width would be 10 - 16 = -6 and is
  // held at 0.
  expect(rectSubPadding(rect, padding({ x: 8, bottom: 2 }))).toEqual({ x: 8, y: 2, width: 0, height: 8 });
});
