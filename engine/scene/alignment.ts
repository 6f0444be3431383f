/*
 * Turns placing rules into whole-number positions. A rule is first picked for the layout mode,
 * then each axis that is not a plain number is worked out against a size: a given one, a box or
 * the parent's. Without a size the rule comes back unresolved, so callers have to tell the two
 * results apart.
 */
import { hooks } from '../hooks';
import type { Point, Rect, Size } from './geometry';
import type { Node } from './Node';

export interface AxisRule {
  align?: 'left' | 'center' | 'right' | 'bottom' | 'top';
  dx?: number;
  dy?: number;
  /** A number sets the node's anchor on the axis; false places the anchor point whatever the node's size. */
  anchor?: number | false;
}
export type AxisPlace = number | AxisRule;
export interface AlignmentOptions {
  box?: Rect;
  parentSize?: Size;
}
export interface PlaceRule {
  x: AxisPlace;
  y: AxisPlace;
  options?: AlignmentOptions;
}
export type PerMode<T> = T | readonly T[];
export type AlignmentRule = PerMode<PlaceRule>;

/** Lists hold one value per layout mode. */
export function forMode<T>(value: PerMode<T>): T {
  // The mode serves as the index, so a list needs an entry for each mode in use.
  return Array.isArray(value) ? (value as readonly T[])[hooks.layoutMode()]! : (value as T);
}

/** The point for a rule, or the rule itself while there is no size to align to. */
export function positionFromAlignment(
  node: Node,
  first: PerMode<PlaceRule | AxisPlace>,
  second?: AxisPlace,
  given?: AlignmentOptions,
): Point | PlaceRule {
  let x = forMode<PlaceRule | AxisPlace>(first);
  let y = second;
  let options = given;
  if (!options) {
    // Without separate options, the first object itself may carry `box` and `parentSize`.
    const own = typeof x === 'object' ? ((x as PlaceRule).options ?? x) : {};
    options = own as AlignmentOptions;
  }
  if (y === undefined) {
    const rule = x as PlaceRule;
    y = rule.y;
    x = rule.x;
  }
  const { box } = options;
  if (typeof x === 'object' || typeof y === 'object') {
    // `parentSize` wins over the box for the size, yet the box's corner is still added below.
    const size = options.parentSize ?? box ?? node.parent?.getContentSize();
    if (!size) return { x: x as AxisPlace, y, options };
    if (typeof x === 'object') x = node.calculateAxis(x as AxisRule, 'x', size.width) + (box?.x ?? 0);
    if (typeof y === 'object') y = node.calculateAxis(y, 'y', size.height) + (box?.y ?? 0);
  }
  return { x: Math.floor(x), y: Math.floor(y) };
}

export function calculateAxis(node: Node, rule: AxisRule, axis: 'x' | 'y', size: number): number {
  const isX = axis === 'x';
  let extent = isX ? node.width * Math.abs(node.scaleX) : node.height * Math.abs(node.scaleY);
  // With no extent the anchor terms below vanish, leaving only the edge or centre and the offset.
  if (rule.anchor === false) extent = 0;
  else if (typeof rule.anchor === 'number') {
    // This changes the node itself, and has to happen before the anchor is read below.
    if (isX) node.setAnchorPoint(rule.anchor, node.anchorY);
    else node.setAnchorPoint(node.anchorX, rule.anchor);
  }
  const anchor = isX ? node.anchorX : node.anchorY;
  const offset = (isX ? rule.dx : rule.dy) ?? 0;
  switch (rule.align) {
    case 'left':
    case 'bottom':
      return offset + anchor * extent;
    case 'right':
    case 'top':
      // With size 200, extent 50, anchor 0.5 and offset -10: -10 + 200 - 25 = 165, so the node's
      // far edge is at 190.
      return offset + size + (anchor - 1) * extent;
    default:
      return offset + size / 2 + (anchor - 0.5) * extent;
  }
}
