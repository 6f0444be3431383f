/*
 * Does the arithmetic of paddings, rectangles and points for layout. Loose padding values enter
 * through `padding`, which has `sides` fill them up to four numbers; the other padding functions
 * expect that full form, and sums, differences, multiples and maxima share `combine`. The y axis
 * points up, so a bottom padding moves a rectangle's origin while a top one changes only its
 * height. The padding functions return new objects and leave their arguments alone.
 */
import type { Point, Rect } from '#engine';
import { type Node, transformRect } from '#engine';
import { clamp } from './texts';

/** Space around a thing. Rectangles have their lower left corner at x, y. */
export interface Padding {
  top: number;
  right: number;
  bottom: number;
  left: number;
}

/** `x` stands for left and right, `y` for top and bottom. */
export type PaddingLike = number | (Partial<Padding> & { x?: number; y?: number }) | null | undefined;

const SIDES = ['top', 'right', 'bottom', 'left'] as const;

/**
 * Numbers are read like the CSS shorthand: one for all sides, two for vertical and horizontal,
 * then clockwise from the top. Unlike in CSS, a missing fourth number means 0, so `padding(1, 2,
 * 3)` has no left side. An object as `change` overrides single sides of `base`: `padding(2, { y:
 * 1, left: 0 })` gives top 1, right 2, bottom 1, left 0.
 */
export function padding(base?: PaddingLike, change?: PaddingLike, bottom?: number, left?: number): Padding {
  if (typeof change === 'object' && change !== null) return sides(change, padding(base));
  if (change === undefined || change === null) {
    return sides(typeof base === 'number' ? { x: base, y: base } : (base ?? {}));
  }
  if (bottom === undefined && left === undefined) return sides({ y: base as number, x: change });
  return sides({ top: base as number, right: change, bottom, left });
}

function sides(given: Exclude<PaddingLike, number | null | undefined>, base?: Padding): Padding {
  const result = { top: 0, right: 0, bottom: 0, left: 0 };
  for (const side of SIDES) {
    const axis = side === 'left' || side === 'right' ? given.x : given.y;
    // The first number wins, in the order side, axis, base. NaN is a number to `typeof`, so it
    // ends the search and becomes 0 instead of falling back to the axis or the base.
    result[side] = [given[side], axis, base?.[side]].find((value) => typeof value === 'number') || 0;
  }
  return result;
}

function combine(a: Padding, b: Padding, rule: (a: number, b: number) => number): Padding {
  return {
    top: rule(a.top, b.top),
    right: rule(a.right, b.right),
    bottom: rule(a.bottom, b.bottom),
    left: rule(a.left, b.left),
  };
}

export function multPadding(value: Padding, factor: number): Padding {
  return combine(value, value, (side) => side * factor);
}

export function paddingAddPadding(a: Padding, b: Padding): Padding {
  return combine(a, b, (one, other) => one + other);
}

export function paddingSubPadding(a: Padding, b: Padding): Padding {
  // Taking 5 from 3 leaves 0, so adding `b` again need not bring `a` back.
  return combine(a, b, (one, other) => Math.max(0, one - other));
}

export function paddingsEqual(a: Padding, b: Padding): boolean {
  return SIDES.every((side) => a[side] === b[side]);
}

/** The largest value of each side. */
export function mergePaddings(list: readonly Padding[]): Padding {
  // The fold starts from zeros, so an empty list gives a zero padding, and a side that is negative
  // throughout comes out as 0.
  return list.reduce((all, one) => combine(all, one, Math.max), padding());
}

/** Turned a quarter: what was left is on top now. */
export function rotatePadding({ top, right, bottom, left }: Padding): Padding {
  return { top: left, right: top, bottom: right, left: bottom };
}

export function rectAddPadding(rect: Rect, around: Padding): Rect {
  return {
    x: rect.x - around.left,
    y: rect.y - around.bottom,
    width: rect.width + around.left + around.right,
    height: rect.height + around.bottom + around.top,
  };
}

/**
 * Only the size is held at 0. The origin still moves by the full left and bottom, so a left
 * padding wider than the rectangle puts `x` beyond its old right edge.
 */
export function rectSubPadding(rect: Rect, inside: Padding): Rect {
  return {
    x: rect.x + inside.left,
    y: rect.y + inside.bottom,
    width: Math.max(0, rect.width - inside.left - inside.right),
    height: Math.max(0, rect.height - inside.bottom - inside.top),
  };
}

/** How far `b` reaches beyond `a` on each side. */
export function rectUnionPadding(a: Rect, b: Rect): Padding {
  // Added to `a` with `rectAddPadding`, the result gives the smallest rectangle around both.
  return {
    top: Math.max(0, b.y + b.height - a.y - a.height),
    right: Math.max(0, b.x + b.width - a.x - a.width),
    bottom: Math.max(0, a.y - b.y),
    left: Math.max(0, a.x - b.x),
  };
}

export function rectScale(rect: Rect, factor: number): Rect {
  const width = rect.width * factor;
  const height = rect.height * factor;
  // Half of the lost size goes to each side, which keeps the middle in place: a width of 10 at x
  // 0, scaled by 0.5, becomes 5 at x 2.5.
  return { x: rect.x + (rect.width - width) / 2, y: rect.y + (rect.height - height) / 2, width, height };
}

export function rectGetCenter({ x, y, width, height }: Rect): Point {
  return { x: x + width / 2, y: y + height / 2 };
}

/** The point itself when it is inside. */
export function nearestToRect({ x, y, width, height }: Rect, point: Point): Point {
  return { x: clamp(point.x, x, x + width), y: clamp(point.y, y, y + height) };
}

/** The box around a rectangle of the world, as the node sees it. */
export function convertRectToNodeSpace(node: Node, rect: Rect): Rect {
  return transformRect(node.getWorldToNodeTransform(), rect);
}

/** Where the middle of one node lies in another. */
export function locateMiddle(node: Node, within: Node): Point {
  return within.convertToNodeSpace(node.convertToWorldSpace({ x: node.width / 2, y: node.height / 2 }));
}

export function getDistanceChebyshev(a: Point, b: Point): number {
  return Math.max(Math.abs(a.x - b.x), Math.abs(a.y - b.y));
}

/** The mean of the points. */
export function getCenter(points?: readonly Point[] | null): Point | undefined {
  if (!points?.length) return undefined;
  const sum = { x: 0, y: 0 };
  for (const { x, y } of points) {
    sum.x += x;
    sum.y += y;
  }
  return { x: sum.x / points.length, y: sum.y / points.length };
}

/** The point of the list that is nearest to their mean. */
export function getCenterPoint(points?: readonly Point[] | null): Point | undefined {
  const center = getCenter(points);
  if (!center) return undefined;
  let nearest: Point | undefined;
  let least = Number.POSITIVE_INFINITY;
  for (const point of points!) {
    // Squared distances rank the points as true ones do, so no root is needed. On a tie the
    // earlier point stays.
    const distance = (point.x - center.x) ** 2 + (point.y - center.y) ** 2;
    if (distance >= least) continue;
    least = distance;
    nearest = point;
  }
  return nearest;
}
