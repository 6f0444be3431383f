import type { Node, Point, Rect } from '#engine';
import { throwAsync } from '../../core/errors';
import {
  getDistanceChebyshev,
  nearestToRect,
  type PaddingLike,
  padding,
  rectGetCenter,
  rectSubPadding,
} from '../../core/geometry';
import { getRunningScene } from '../../media/runningScene';
import { WideMode } from '../../media/WideMode';
import { vandrel } from '../../vandrel';

export interface BoundaryOptions {
  /** World coordinates; the middle of the scene when absent. */
  centerPoint?: Point;
  /** The place that the node likes best; the free area grows around it. */
  lovesPosition?: Point;
}

/** The smallest overlap that counts: boxes that merely touch are neighbours. */
const TOUCHING = 0.000001;

const SIDES = { x: 'width', y: 'height' } as const;

/** The free rectangle around a point of the screen, between the bars and buttons that must stay visible. */
export function calcBoundaries(avoid: readonly Node[], options: BoundaryOptions = {}): Rect {
  const { resolution } = vandrel;
  const sceneSize = resolution.getSceneSize();
  const bgSize = resolution.getBgSize();
  const safe = resolution.getSafePadding();
  const center = options.lovesPosition ?? options.centerPoint ?? sceneCenter();
  const boxes = avoid.map((node) => node.getGlobalBoundingBox());
  if (vandrel.config.debugMode && boxes.some((box) => isInside(box, center))) {
    throw new Error('Incorrect center point! Should be outside all boxes.');
  }

  let half = Math.min(center.x, sceneSize.width - center.x, center.y, sceneSize.height - center.y);
  for (const box of boxes) half = Math.min(half, getDistanceChebyshev(center, nearestToRect(box, center)));
  const free = { x: center.x - half, y: center.y - half, width: 2 * half, height: 2 * half };

  const limits = {
    x: { low: safe.left, high: bgSize.width - safe.right },
    y: { low: safe.bottom, high: bgSize.height - safe.top },
  };
  // The longer way of the screen first, so that it is used to the full.
  const axes = resolution.mode === WideMode.VERTICAL ? (['y', 'x'] as const) : (['x', 'y'] as const);
  for (const axis of axes) {
    const side = SIDES[axis];
    let { low, high } = limits[axis];
    free[axis] = low;
    free[side] = high - low;
    for (const box of boxes) {
      if (!overlaps(free, box)) continue;
      if (box[axis] < center[axis]) low = Math.max(low, box[axis] + box[side]);
      else if (box[axis] > center[axis]) high = Math.min(high, box[axis]);
      free[axis] = low;
      free[side] = high - low;
    }
    if (axis !== 'x') continue;
    const reach = Math.min(center.x - low, high - center.x);
    free.x = center.x - reach;
    free.width = 2 * reach;
  }
  if (Object.values(free).some(Number.isNaN)) {
    throwAsync(`NaN available area${JSON.stringify({ center, boxes, sceneSize, bgSize, avail: free })}`);
  }
  return free;
}

export interface InflateOptions extends BoundaryOptions {
  padding?: PaddingLike;
  maxScale?: number;
}

/** Makes the node as big as the free area allows and moves it there. */
export function inflateToBoundaries(node: Node, avoid: readonly Node[], options: InflateOptions = {}): void {
  const boundaries = calcBoundaries(avoid, options);
  const around = padding(options.padding);
  const area = rectSubPadding(boundaries, around);
  const { resolution } = vandrel;
  node.setScale(1);
  const { width, height } = node;
  const sizes = { sceneSize: resolution.getSceneSize(), bgSize: resolution.getBgSize() };

  let scale = 0;
  if (area.width === 0 || area.height === 0) {
    const overlapping = avoid.map((other) => other.getGlobalBoundingBox());
    const details = { view: node.name, width, height, boundaries, padding: around, overlapping, ...sizes };
    throwAsync({ group: 'inflate_zero_scale', message: JSON.stringify(details) });
  } else {
    scale = Math.min(area.width / width, area.height / height, options.maxScale ?? 100);
  }

  let target = rectGetCenter(area);
  if (options.lovesPosition) {
    const room = rectSubPadding(area, padding((height * scale) / 2, (width * scale) / 2));
    target = nearestToRect(room, options.lovesPosition);
  }
  const position = node.parent!.convertToNodeSpace(target);
  if (Number.isNaN(position.x) || Number.isNaN(position.y) || Number.isNaN(scale)) {
    const details = { newPosition: position, newScale: scale, availableRect: area, width, height, ...sizes };
    if (!vandrel.config.debugMode) {
      throwAsync(`NaN inflate scale${JSON.stringify(details)}`);
      return;
    }
    console.log(details);
    throw new Error('NaN inflate scale');
  }
  node.setScale(scale);
  node.setPosition(position);
}

export type Alignment = Parameters<Node['positionFromAlignment']>[0];

/** A place for a node, with the wish that it fulfils when it is one of those. */
export type Corner = Point & { preferred?: Alignment };

/** x and y are the lower limits, width and height the upper ones. */
export type Bounds = Rect;

export interface FindPositionOptions {
  preferredPositions?: readonly Alignment[];
  avoidNodes?: readonly Node[];
  offset?: Point;
}

/** A place in the parent's space where the node covers none of the others: a preferred one, else beside one of them. */
export function findPosition(node: Node, options: FindPositionOptions): Corner | undefined {
  const { preferredPositions = [], avoidNodes = [], offset } = options;
  const parent = node.parent!;
  const shift = { x: node.width * node.anchorX, y: node.height * node.anchorY };
  const corners: Corner[] = preferredPositions.map((preferred) => {
    const { x, y } = node.positionFromAlignment(preferred) as Point;
    return { ...parent.convertToWorldSpace({ x: x - shift.x, y: y - shift.y }), preferred };
  });
  const rect = node.getGlobalBoundingBox();
  const boxes = avoidNodes.map(findRestingBox);
  const { left, bottom } = vandrel.resolution.getSafePadding();
  const { width, height } = vandrel.resolution.getSceneSize();
  const bounds = { x: left, y: bottom, width: left + width, height: bottom + height };
  for (const box of boxes) corners.push(...findPositionsAroundRect(rect, box, bounds, offset));

  const found = checkPositions(corners, boxes, rect);
  if (!found) return undefined;
  const corner = parent.convertToNodeSpace(found);
  return { x: corner.x + shift.x, y: corner.y + shift.y, preferred: found.preferred };
}

/** On the screen, at its rest scale: a node that is still growing into view will cover more than it does now. */
function findRestingBox(node: Node): Rect {
  const parent = node.parent!;
  const { x, y, width, height } = node.getBoundingBox();
  const from = parent.convertToWorldSpace({ x, y });
  const to = parent.convertToWorldSpace({ x: x + width, y: y + height });
  return { ...from, width: to.x - from.x, height: to.y - from.y };
}

/** Left of the other rectangle, right of it, below and above. */
export function findPositionsAroundRect(rect: Rect, around: Rect, bounds: Bounds, offset?: Point): Corner[] {
  const gap = offset ?? { x: 10 * vandrel.resolutionScale, y: 10 * vandrel.resolutionScale };
  const center = rectGetCenter(around);
  const x = center.x - rect.width / 2;
  const y = center.y - rect.height / 2;
  const corners = [
    { x: around.x - rect.width - gap.x, y },
    { x: around.x + around.width + gap.x, y },
    { x, y: around.y - rect.height - gap.y },
    { x, y: around.y + around.height + gap.y },
  ];
  return fitToBounds(corners, rect, bounds, gap);
}

export function fitToBounds(corners: Corner[], rect: Rect, bounds: Bounds, offset: Point): Corner[] {
  for (const corner of corners) {
    for (const axis of ['x', 'y'] as const) {
      const size = rect[SIDES[axis]];
      const limit = bounds[SIDES[axis]];
      if (corner[axis] < bounds[axis]) corner[axis] = bounds[axis] + offset[axis];
      if (corner[axis] + size > limit) corner[axis] = limit - size - offset[axis];
    }
  }
  return corners;
}

/** The first corner at which the rectangle covers none of the others. */
export function checkPositions(
  corners: readonly Corner[],
  avoid: readonly Rect[],
  rect: Rect,
): Corner | undefined {
  return corners.find(({ x, y }) => !rectsIntersection({ ...rect, x, y }, avoid));
}

export function rectsIntersection(rect: Rect, others: readonly Rect[]): boolean {
  return others.some((other) => overlaps(rect, other));
}

/** Pushes the rectangle off the obstacles towards the middle of the bounds, the deepest overlap first. */
export function findPlaceForRect(rect: Rect, bounds: Rect, obstacles: readonly Rect[]): Rect {
  const place = {
    ...rect,
    x: Math.max(bounds.x, Math.min(rect.x, bounds.x + bounds.width - rect.width)),
    y: Math.max(bounds.y, Math.min(rect.y, bounds.y + bounds.height - rect.height)),
  };
  const middle = rectGetCenter(bounds);
  for (let pass = 0; pass < 5; pass++) {
    let push: Point = { x: 0, y: 0 };
    for (const obstacle of obstacles) {
      const move = pushOff(place, obstacle, middle);
      if (move && Math.abs(move.x + move.y) > Math.abs(push.x + push.y)) push = move;
    }
    if (!push.x && !push.y) break;
    place.x += push.x;
    place.y += push.y;
  }
  return place;
}

/** The shorter way off the obstacle, along one axis. */
function pushOff(rect: Rect, obstacle: Rect, middle: Point): Point | undefined {
  if (!overlaps(rect, obstacle)) return undefined;
  const along = (axis: 'x' | 'y'): number => {
    const side = SIDES[axis];
    const low = Math.max(rect[axis], obstacle[axis]);
    const high = Math.min(rect[axis] + rect[side], obstacle[axis] + obstacle[side]);
    return (low + high) / 2 < middle[axis]
      ? obstacle[axis] + obstacle[side] - rect[axis]
      : obstacle[axis] - rect[axis] - rect[side];
  };
  const x = along('x');
  const y = along('y');
  return Math.abs(x) < Math.abs(y) ? { x, y: 0 } : { x: 0, y };
}

function overlaps(a: Rect, b: Rect): boolean {
  return (
    Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x) >= TOUCHING &&
    Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y) >= TOUCHING
  );
}

function isInside(box: Rect, { x, y }: Point): boolean {
  return x > box.x && x < box.x + box.width && y > box.y && y < box.y + box.height;
}

function sceneCenter(): Point {
  const { width, height } = vandrel.resolution.getSceneSize();
  const center = { x: width / 2, y: height / 2 };
  return getRunningScene()?.convertToWorldSpace(center) ?? center;
}
