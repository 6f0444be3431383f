import { hooks } from '../hooks';
import {
  type AlignmentOptions,
  type AlignmentRule,
  type AxisPlace,
  type AxisRule,
  calculateAxis,
  forMode,
  type PerMode,
  type PlaceRule,
  positionFromAlignment,
} from './alignment';
import {
  invert,
  type Matrix,
  multiply,
  type Point,
  type Rect,
  rectContains,
  type Size,
  transformPoint,
  transformRect,
} from './geometry';
import type { Node } from './Node';
import { Placed } from './Placed';

/** What a node knows of its place among others: points and boxes in other spaces, alignment to its parent. */
export class Located extends Placed {
  /** The rest scale, set by views: a pulse that runs on the node then leaves its bounding box alone. */
  baseScale?: number;
  baseScaleX?: number;
  baseScaleY?: number;

  private get self(): Node {
    return this as unknown as Node;
  }

  convertToWorldSpace(point: Point = { x: 0, y: 0 }): Point {
    return transformPoint(this.freshWorldTransform(), point);
  }
  convertToNodeSpace(world: Point): Point {
    return transformPoint(invert(this.freshWorldTransform()), world);
  }
  /** Scaled to nothing, itself or by an ancestor: no point of the screen lies in it, though all convert to its 0, 0. */
  isFlat(): boolean {
    const { a, b, c, d } = this.freshWorldTransform();
    return a * d === b * c;
  }
  /** The other node's position in the space of this node's parent. */
  getRelativeCoordinates(other: Node): Point {
    const world = other.parent ? other.parent.convertToWorldSpace(other.getPosition()) : other.getPosition();
    return this.parent ? this.parent.convertToNodeSpace(world) : world;
  }

  /** In the parent's space, at the node's rest scale. */
  getBoundingBox(): Rect {
    const { scaleX, scaleY } = this;
    const restX = this.baseScaleX ?? this.baseScale ?? scaleX;
    const restY = this.baseScaleY ?? this.baseScale ?? scaleY;
    const m = this.getNodeToParentTransform();
    if (restX !== scaleX || restY !== scaleY) {
      this.setScale(restX, restY);
      Object.assign(m, this.getNodeToParentTransform());
      this.setScale(scaleX, scaleY);
    }
    return transformRect(m, this.contentRect());
  }
  getNodeToSceneTransform(): Matrix | undefined {
    const m = this.getNodeToParentTransform();
    for (let node = this.parent; node; node = node.parent) {
      if (hooks.isSceneRoot(node)) return m;
      multiply(m, node.getNodeToParentTransform(), m);
    }
    return undefined;
  }
  getSceneBoundingBox(): Rect | undefined {
    const m = this.getNodeToSceneTransform();
    return m && transformRect(m, this.contentRect());
  }
  getGlobalBoundingBox(): Rect {
    return transformRect(this.freshWorldTransform(), this.contentRect());
  }
  hasTouch(touch: { getLocation(): Point }): boolean {
    if (!this.self.visible || this.isFlat()) return false;
    return rectContains(this.contentRect(), this.convertToNodeSpace(touch.getLocation()));
  }
  /** The rectangle, in the node's own space, outside which its content is cut off. */
  getCropContainer(): Rect | undefined {
    return undefined;
  }
  isCropped(point: Point = { x: this.width / 2, y: this.height / 2 }): boolean {
    const at = { x: point.x, y: point.y };
    for (let node: Node | null = this.self; node; node = node.parent) {
      const crop = node.getCropContainer();
      if (crop && !rectContains(crop, at)) return true;
      transformPoint(node.getNodeToParentTransform(), at, at);
    }
    return false;
  }

  /** Keeps the rule: it is applied again whenever the parent, its size or the layout mode changes. */
  setAlignment(rule: AlignmentRule): void;
  setAlignment(x: AxisPlace, y: AxisPlace, options?: AlignmentOptions): void;
  setAlignment(first: AlignmentRule | AxisPlace, y?: AxisPlace, options?: AlignmentOptions): void {
    const rule = y === undefined ? (first as AlignmentRule) : { x: first as AxisPlace, y, options };
    hooks.align(this.self, rule);
  }
  doAlignment(): void {
    hooks.alignAgain(this.self);
  }
  positionFromAlignment(
    x: PerMode<PlaceRule | AxisPlace>,
    y?: AxisPlace,
    options?: AlignmentOptions,
  ): Point | PlaceRule {
    return positionFromAlignment(this.self, x, y, options);
  }
  calculateAxis(rule: AxisRule, axis: 'x' | 'y', size: number): number {
    return calculateAxis(this.self, rule, axis, size);
  }
  /** The size, or either side, may be a list with one value per layout mode. */
  setContentSize2(width: PerMode<number> | PerMode<Size>, height?: PerMode<number>): void {
    if (height === undefined) {
      const size = forMode(width as PerMode<Size>);
      this.setContentSize(forMode<number>(size.width), forMode<number>(size.height));
    } else this.setContentSize(forMode<number>(width as PerMode<number>), forMode<number>(height));
  }

  private contentRect(): Rect {
    const { width, height } = this.getContentSize();
    return { x: 0, y: 0, width, height };
  }
}
