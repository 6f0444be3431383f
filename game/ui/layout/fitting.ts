import { Node, type Point, type Size } from '#engine';
import { type PaddingLike, padding } from '../../core/geometry';
import { ComponentMap } from '../../media/ComponentMap';
import { getRunningScene } from '../../media/runningScene';
import { vandrel } from '../../vandrel';

export const HORIZONTAL = 0;
export const VERTICAL = 1;

/** The side at which content that is smaller than its scroll view stands. */
export const DOCK_RIGHT = 1;
export const DOCK_LEFT = 2;
export const DOCK_BOTTOM = 4;
export const DOCK_TOP = 8;

/** Nodes that pulse or pop keep a base scale, so that layouts measure them at rest. */
export interface Scaled {
  baseScale?: number;
  baseScaleX?: number;
  baseScaleY?: number;
}

export function layoutScale(node: Node, axis: 'X' | 'Y'): number {
  const { baseScale, baseScaleX, baseScaleY } = node as Node & Scaled;
  if (axis === 'X') return baseScaleX || baseScale || node.scaleX;
  return baseScaleY || baseScale || node.scaleY;
}

export interface Box {
  width?: number;
  height?: number;
  /** 1 when absent: nothing is enlarged. */
  maxScale?: number;
  minScale?: number;
  /** Fills the box, also when that changes the proportions. */
  stretch?: boolean;
}

export function fitToBox(node: Node, { width, height, maxScale = 1, minScale = 0, stretch }: Box): void {
  // A flipped node stays flipped.
  const signX = node.scaleX < 0 ? -1 : 1;
  const signY = node.scaleY < 0 ? -1 : 1;
  if (stretch) {
    node.setScale(
      signX * ((width ?? node.width) / node.width),
      signY * ((height ?? node.height) / node.height),
    );
    return;
  }
  const scale = Math.max(
    minScale,
    Math.min(maxScale, (width ?? 0) / node.width || maxScale, (height ?? 0) / node.height || maxScale),
  );
  node.setScale(signX * scale, signY * scale);
}

/** Fits the node into the size and grows it to fill what is left. */
export function setDimensions(node: Node, size: Partial<Size>): void {
  const width = size.width || node.width * Math.abs(node.scaleX);
  const height = size.height || node.height * Math.abs(node.scaleY);
  fitToBox(node, { width, height });
  const scaleX = Math.abs(node.scaleX);
  const scaleY = Math.abs(node.scaleY);
  const x = Math.max(0, width - node.width * scaleX);
  const y = Math.max(0, height - node.height * scaleY);
  if (x || y) wrapWithPadding(node, { x: x / 2 / scaleX, y: y / 2 / scaleY }, true);
}

interface Bounds {
  left: number;
  right: number;
  bottom: number;
  top: number;
}

function boundsOf(children: readonly Node[], considerRotation: boolean): Bounds {
  const bounds = {
    left: Number.POSITIVE_INFINITY,
    right: Number.NEGATIVE_INFINITY,
    bottom: Number.POSITIVE_INFINITY,
    top: Number.NEGATIVE_INFINITY,
  };
  for (const child of children) {
    const box = considerRotation ? child.getBoundingBox() : undefined;
    const width = box ? box.width : child.width * Math.abs(layoutScale(child, 'X'));
    const height = box ? box.height : child.height * Math.abs(layoutScale(child, 'Y'));
    const left = child.x - width * child.anchorX;
    const bottom = child.y - height * child.anchorY;
    bounds.left = Math.min(bounds.left, left);
    bounds.right = Math.max(bounds.right, left + width);
    bounds.bottom = Math.min(bounds.bottom, bottom);
    bounds.top = Math.max(bounds.top, bottom + height);
  }
  return bounds;
}

/** An empty node of that size, placed by its middle. */
export function createBox(width: number | Size, height?: number): Node {
  const box = new Node();
  box.setAnchorPoint(0.5, 0.5);
  box.setContentSize(width, height);
  return box;
}

export interface WrapOptions {
  /** Those that are measured; all are moved. */
  children?: readonly Node[];
  considerRotation?: boolean;
}

/** Makes the node as big as its children. */
export function wrap<T extends Node>(node: T, { children, considerRotation = false }: WrapOptions = {}): T {
  const measured = children ?? node.children;
  if (!measured.length) {
    node.setContentSize(0, 0);
    return node;
  }
  const { left, right, bottom, top } = boundsOf(measured, considerRotation);
  for (const child of node.children) putAt(child, child.x - left, child.y - bottom);
  node.setContentSize(right - left, top - bottom);
  return node;
}

/** Without its alignment rule, which would put it back as soon as the size of the parent changes. */
function putAt(child: Node, x: number, y: number): void {
  ComponentMap.detach(child, vandrel.AlignmentComponent);
  child.setPosition(x, y);
}

/** In place the node itself grows; otherwise a new node comes back that holds it with the space around. */
export function wrapWithPadding(node: Node, around: PaddingLike, inPlace?: boolean): Node {
  const { top, right, bottom, left } = padding(around);
  if (inPlace) {
    for (const child of node.children) putAt(child, Math.floor(child.x + left), Math.floor(child.y + bottom));
    node.setContentSize(node.width + left + right, node.height + top + bottom);
    return node;
  }
  const width = node.width * Math.abs(node.scaleX);
  const height = node.height * Math.abs(node.scaleY);
  const wrapper = createBox(width + left + right, height + top + bottom);
  wrapper.addChild(node);
  node.setPosition(
    left + width / 2 + (node.anchorX - 0.5) * width,
    bottom + height / 2 + (node.anchorY - 0.5) * height,
  );
  return wrapper;
}

export interface ArrangeOptions {
  /** One gap, or one for each layout mode. */
  margin?: number | readonly number[];
  offset?: number;
  iterator?: (node: Node, x: number, y: number) => void;
  direction?: number;
  reversed?: boolean;
}

/** Puts the nodes one after the other; the first of a column stands on top. Gives the total length. */
export function arrangeWithMargins(nodes: readonly Node[], options: ArrangeOptions = {}): number {
  const { margin = 0, offset = 0, direction, reversed } = options;
  const place = options.iterator ?? ((node: Node, x: number, y: number) => node.setPosition(x, y));
  const gap = typeof margin === 'number' ? margin : (margin[vandrel.resolution.mode] ?? 0);
  const isRow = direction === HORIZONTAL;
  const isBackwards = isRow ? reversed : direction === undefined || !reversed;
  const ordered = isBackwards ? nodes.slice().reverse() : nodes;

  let position = offset;
  for (const node of ordered) {
    if (isRow) {
      const width = node.width * Math.abs(layoutScale(node, 'X'));
      place(node, position + width * node.anchorX, node.y);
      position += width + gap;
    } else {
      const height = node.height * Math.abs(layoutScale(node, 'Y'));
      place(node, node.x, position + height * node.anchorY);
      position += height + gap;
    }
  }
  return nodes.length ? position - gap : position;
}

export function calculateContentSize(node: Node): Size {
  if (!node.children.length) return { width: 0, height: 0 };
  const { left, right, bottom, top } = boundsOf(node.children, false);
  return { width: Math.round(right - left), height: Math.round(top - bottom) };
}

/** Whether at least these fractions of the node lie on the running scene. */
export function isNodeOnScene(node: Node, across = 0, down = 0): boolean {
  const scene = getRunningScene();
  if (!scene) return false;
  const low = toScene(scene, node, { x: 0, y: 0 });
  const high = toScene(scene, node, { x: node.width, y: node.height });
  return (
    isInside(low.x, high.x - low.x, scene.width, across) &&
    isInside(low.y, high.y - low.y, scene.height, down)
  );
}

function toScene(scene: Node, node: Node, point: Point): Point {
  return scene.convertToNodeSpace(node.convertToWorldSpace(point));
}

function isInside(start: number, length: number, limit: number, fraction: number): boolean {
  const share = length < limit ? fraction : 0;
  return start + (1 - share) * length >= 0 && start + share * length <= limit;
}
