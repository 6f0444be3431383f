import { hooks } from '../hooks';
import { changes } from './changes';
import { identity, invert, type Matrix, type Point, type Size } from './geometry';
import type { Node } from './Node';

const RADIANS = Math.PI / 180;
/** What a change makes stale: the place alone, or scale and turn too, which cost a sine and a cosine. */
const PLACE = 1;
const SHAPE = 2;

/**
 * Where a node stands: position, anchor, size, scale, turn, and the transforms made of them.
 *
 * Nothing is passed down the tree when a node moves. Each node remembers which version of its parent's
 * transform it was computed from, so one pass in drawing order, or a look up the ancestors, finds what is stale.
 */
export class Placed {
  parent: Node | null = null;
  /** The node's transform to world coordinates as last computed; `freshWorldTransform` gives a fresh one. */
  readonly worldTransform: Matrix = identity();
  /** Changes with `worldTransform`, for whoever keeps something computed from it. */
  worldVersion = 1;
  /** On a scene, whose position is its lower-left corner whatever its anchor. */
  ignoreAnchorForPosition = false;

  protected _x = 0;
  protected _y = 0;
  protected _width = 0;
  protected _height = 0;
  protected _anchorX = 0;
  protected _anchorY = 0;
  protected _scaleX = 1;
  protected _scaleY = 1;
  protected _rotationX = 0;
  protected _rotationY = 0;
  protected _skewX = 0;
  protected _skewY = 0;
  /** The anchor point in the node's own units. */
  private pivotX = 0;
  private pivotY = 0;
  /** Skewed, or turned differently on its axes: the longer way to the transform. */
  private isBent = false;
  /** Scale and turn of the transform to the parent; its place is cheaper to compute than to keep. */
  private readonly shape: Matrix = identity();
  private staleness = PLACE | SHAPE;
  private parentVersion = -1;

  get x(): number {
    return this._x;
  }
  set x(x: number) {
    this._x = x;
    this.markMoved(PLACE);
  }
  get y(): number {
    return this._y;
  }
  set y(y: number) {
    this._y = y;
    this.markMoved(PLACE);
  }
  get anchorX(): number {
    return this._anchorX;
  }
  set anchorX(x: number) {
    this._anchorX = x;
    this.movePivot();
  }
  get anchorY(): number {
    return this._anchorY;
  }
  set anchorY(y: number) {
    this._anchorY = y;
    this.movePivot();
  }
  get scaleX(): number {
    return this._scaleX;
  }
  set scaleX(scale: number) {
    this._scaleX = scale;
    this.markMoved(SHAPE);
  }
  get scaleY(): number {
    return this._scaleY;
  }
  set scaleY(scale: number) {
    this._scaleY = scale;
    this.markMoved(SHAPE);
  }
  get scale(): number {
    return this.getScale();
  }
  set scale(scale: number) {
    this.setScale(scale);
  }
  /** Degrees clockwise; sets both axes. */
  get rotation(): number {
    return this._rotationX;
  }
  set rotation(degrees: number) {
    this._rotationX = degrees;
    this._rotationY = degrees;
    if (this.isBent) this.noteBend();
    this.markMoved(SHAPE);
  }
  get rotationX(): number {
    return this._rotationX;
  }
  set rotationX(degrees: number) {
    this._rotationX = degrees;
    this.noteBend();
    this.markMoved(SHAPE);
  }
  get rotationY(): number {
    return this._rotationY;
  }
  set rotationY(degrees: number) {
    this._rotationY = degrees;
    this.noteBend();
    this.markMoved(SHAPE);
  }
  get skewX(): number {
    return this._skewX;
  }
  set skewX(degrees: number) {
    this._skewX = degrees;
    this.noteBend();
    this.markMoved(SHAPE);
  }
  get skewY(): number {
    return this._skewY;
  }
  set skewY(degrees: number) {
    this._skewY = degrees;
    this.noteBend();
    this.markMoved(SHAPE);
  }
  // Size goes through the methods, which widgets override to lay out their content.
  get width(): number {
    return this.getContentSize().width;
  }
  set width(width: number) {
    this.setContentSize(width, this._height);
  }
  get height(): number {
    return this.getContentSize().height;
  }
  set height(height: number) {
    this.setContentSize(this._width, height);
  }

  setPosition(x: number | Point, y?: number): void {
    const point = typeof x === 'object' ? x : undefined;
    this._x = point ? point.x : (x as number);
    this._y = point ? point.y : (y as number);
    this.markMoved(PLACE);
    if (Number.isNaN(this._x - this._y)) this.reportBadPosition();
  }
  getPosition(): Point {
    return { x: this._x, y: this._y };
  }
  setContentSize(width: number | Size, height?: number): void {
    const size = typeof width === 'object' ? width : undefined;
    const newWidth = size ? size.width : (width as number);
    const newHeight = size ? size.height : (height ?? (width as number));
    if (newWidth === this._width && newHeight === this._height) return;
    this._width = newWidth;
    this._height = newHeight;
    this.movePivot();
    this.contentSizeChanged();
  }
  getContentSize(): Size {
    return { width: this._width, height: this._height };
  }
  setAnchorPoint(x: number | Point, y?: number): void {
    this._anchorX = typeof x === 'object' ? x.x : x;
    this._anchorY = typeof x === 'object' ? x.y : (y ?? x);
    this.movePivot();
  }
  getAnchorPoint(): Point {
    return { x: this._anchorX, y: this._anchorY };
  }
  setScale(x: number, y: number = x): void {
    this._scaleX = x;
    this._scaleY = y;
    this.markMoved(SHAPE);
  }
  getScale(): number {
    if (this._scaleX !== this._scaleY) {
      const found = `scaleX=${this._scaleX} and scaleY=${this._scaleY}`;
      hooks.reportError(new Error(`getScale with different ${found}`));
    }
    return this._scaleX;
  }
  setRotation(degrees: number): void {
    this.rotation = degrees;
  }

  getNodeToParentTransform(): Matrix {
    if (this.staleness & SHAPE) this.updateShape();
    const { a, b, c, d } = this.shape;
    const { pivotX, pivotY } = this;
    const tx = this._x - a * pivotX - c * pivotY;
    const ty = this._y - b * pivotX - d * pivotY;
    const isCorner = this.ignoreAnchorForPosition;
    return { a, b, c, d, tx: isCorner ? tx + pivotX : tx, ty: isCorner ? ty + pivotY : ty };
  }
  getParentToNodeTransform(): Matrix {
    return invert(this.getNodeToParentTransform());
  }
  getWorldToNodeTransform(): Matrix {
    return invert(this.freshWorldTransform());
  }

  /** The node's own matrix, brought up to date with all its ancestors: to read, not to keep. */
  freshWorldTransform(): Readonly<Matrix> {
    this.parent?.freshWorldTransform();
    this.updateWorldTransform();
    return this.worldTransform;
  }

  /** For walks that come from the parent, whose own transform must be up to date. */
  updateWorldTransform(): void {
    const parent = this.parent;
    const parentVersion = parent === null ? 0 : parent.worldVersion;
    if (this.staleness === 0 && this.parentVersion === parentVersion) return;
    if (this.staleness & SHAPE) this.updateShape();
    this.staleness = 0;
    this.parentVersion = parentVersion;
    this.worldVersion++;
    changes.picture = true;
    const { shape, worldTransform: world, pivotX, pivotY } = this;
    const { a, b, c, d } = shape;
    let tx = this._x - a * pivotX - c * pivotY;
    let ty = this._y - b * pivotX - d * pivotY;
    if (this.ignoreAnchorForPosition) {
      tx += pivotX;
      ty += pivotY;
    }
    if (parent === null) {
      world.a = a;
      world.b = b;
      world.c = c;
      world.d = d;
      world.tx = tx;
      world.ty = ty;
      return;
    }
    const { a: pa, b: pb, c: pc, d: pd, tx: ptx, ty: pty } = parent.worldTransform;
    world.a = a * pa + b * pc;
    world.b = a * pb + b * pd;
    world.c = c * pa + d * pc;
    world.d = c * pb + d * pd;
    world.tx = tx * pa + ty * pc + ptx;
    world.ty = tx * pb + ty * pd + pty;
  }

  protected markParentChanged(): void {
    this.parentVersion = -1;
    changes.transforms = true;
  }
  protected contentSizeChanged(): void {}

  private markMoved(what: number): void {
    this.staleness |= what;
    changes.transforms = true;
  }

  private movePivot(): void {
    this.pivotX = this._anchorX * this._width;
    this.pivotY = this._anchorY * this._height;
    this.markMoved(PLACE);
  }

  private noteBend(): void {
    this.isBent = this._rotationX !== this._rotationY || this._skewX !== 0 || this._skewY !== 0;
  }

  private updateShape(): void {
    // The place is still to be taken over by the world transform.
    this.staleness = PLACE;
    const { shape, _scaleX: scaleX, _scaleY: scaleY, _rotationX: rotation } = this;
    if (this.isBent) this.updateBentShape();
    else if (rotation === 0) {
      shape.a = scaleX;
      shape.b = 0;
      shape.c = 0;
      shape.d = scaleY;
    } else {
      const sine = Math.sin(rotation * RADIANS);
      const cosine = Math.cos(rotation * RADIANS);
      shape.a = cosine * scaleX;
      shape.b = -sine * scaleX;
      shape.c = sine * scaleY;
      shape.d = cosine * scaleY;
    }
  }

  private updateBentShape(): void {
    const { shape, _scaleX: scaleX, _scaleY: scaleY } = this;
    const a = Math.cos(this._rotationX * RADIANS) * scaleX;
    const b = -Math.sin(this._rotationX * RADIANS) * scaleX;
    const c = Math.sin(this._rotationY * RADIANS) * scaleY;
    const d = Math.cos(this._rotationY * RADIANS) * scaleY;
    const skewX = Math.tan(this._skewX * RADIANS);
    const skewY = Math.tan(this._skewY * RADIANS);
    shape.a = a + c * skewY;
    shape.b = b + d * skewY;
    shape.c = c + a * skewX;
    shape.d = d + b * skewX;
  }

  private reportBadPosition(): void {
    const message = `In setPosition value is NaN or undefined: x = ${this._x}, y = ${this._y}`;
    if (hooks.debugMode()) throw new Error(message);
    hooks.reportError(new Error(message));
  }
}
