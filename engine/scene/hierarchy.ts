import type { Point } from './geometry';
import type { Node } from './Node';

/** The node's scale with that of all its ancestors. */
export function hierarchyScale(node: Node): Point {
  const scale = { x: 1, y: 1 };
  for (let at: Node | null = node; at; at = at.parent) {
    scale.x *= at.scaleX;
    scale.y *= at.scaleY;
  }
  return scale;
}

export function adjustScaleTo(node: Node, other: Node): Point {
  const own = hierarchyScale(node);
  const scale = hierarchyScale(other);
  // Below a node that opens from nothing no scale is large enough; an infinite one would stay so for ever.
  return { x: own.x / (scale.x || 1), y: own.y / (scale.y || 1) };
}

/** The node's rotation with that of all its ancestors, in degrees. */
export function hierarchyRotation(node: Node): Point {
  const rotation = { x: 0, y: 0 };
  for (let at: Node | null = node; at; at = at.parent) {
    rotation.x += at.rotationX;
    rotation.y += at.rotationY;
  }
  return rotation;
}

export function adjustRotationTo(node: Node, other: Node): Point {
  const own = hierarchyRotation(node);
  const rotation = hierarchyRotation(other);
  return { x: own.x - rotation.x, y: own.y - rotation.y };
}
