/** Where a speech box can stand between the things that it speaks of. All in the scene's space. */

import type { Point, Rect, Size } from '#engine';
import { nearestToRect, rectGetCenter } from '../../core/geometry';

/** A smaller overlap is only the soft edge of a shadow. */
const GRAZING = 2;

export interface Variant {
  center: Point;
  /** The largest area that the box covers of any one rectangle. */
  overlap: number;
}

export function rectAround({ x, y }: Point, { width, height }: Size): Rect {
  return { x: x - width / 2, y: y - height / 2, width, height };
}

/** Of rectangles that do not meet on an axis, the length there is negative. */
function intersect(a: Rect, b: Rect): Rect {
  const x = Math.max(a.x, b.x);
  const y = Math.max(a.y, b.y);
  const width = Math.min(a.x + a.width, b.x + b.width) - x;
  return { x, y, width, height: Math.min(a.y + a.height, b.y + b.height) - y };
}

export function calcIntersection(box: Rect, rects: readonly Rect[]): number {
  const areas = rects
    .map((rect) => intersect(box, rect))
    .filter(({ width, height }) => width > GRAZING && height > GRAZING)
    .map(({ width, height }) => width * height);
  return Math.max(0, ...areas);
}

/** Above, below, left and right of each rectangle, pushed back into the scene. */
export function listAllPositions(
  box: Size,
  rects: readonly Rect[],
  scene: Size,
  distance: number,
): Variant[] {
  const room = {
    x: box.width / 2,
    y: box.height / 2,
    width: scene.width - box.width,
    height: scene.height - box.height,
  };
  return rects.flatMap((rect) => {
    const { x, y } = rectGetCenter(rect);
    const across = (rect.width + box.width) / 2 + distance;
    const upwards = (rect.height + box.height) / 2 + distance;
    const places = [
      { x, y: y + upwards },
      { x, y: y - upwards },
      { x: x - across, y },
      { x: x + across, y },
    ];
    return places.map((place) => {
      const center = nearestToRect(room, place);
      return { center, overlap: calcIntersection(rectAround(center, box), rects) };
    });
  });
}

/** The free place that is nearest to the anchor; without a free one, the one that covers least. */
export function pickVariant(variants: readonly Variant[], anchor: Point): Variant {
  const distance = ({ center }: Variant) => Math.hypot(center.x - anchor.x, center.y - anchor.y);
  return variants.reduce((best, next) => {
    const isNearer = !next.overlap && distance(next) < distance(best);
    return next.overlap < best.overlap || isNearer ? next : best;
  });
}

/** What is left of the box when the smaller share of it, across or upwards, is cut off to clear the rectangles. */
export function calcMaxDimensions(box: Rect, rects: readonly Rect[]): Size {
  const cut = (start: 'x' | 'y', length: 'width' | 'height') => {
    const cuts = rects.map((rect) => {
      const overlap = intersect(box, rect);
      const isAtStart = rectGetCenter(overlap)[start] < rectGetCenter(box)[start];
      return isAtStart
        ? overlap[start] + overlap[length] - box[start]
        : box[start] + box[length] - overlap[start];
    });
    return Math.max(0, ...cuts);
  };
  const { width, height } = box;
  const across = cut('x', 'width');
  const upwards = cut('y', 'height');
  return across / width < upwards / height
    ? { width: width - across, height }
    : { width, height: height - upwards };
}
