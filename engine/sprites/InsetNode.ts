/*
 * Keeps the four distances that cut a picture into cells, and tells the subclass when they change.
 * They come either from a middle rectangle, which sets all four at once, or one by one through the
 * accessors. Each way ends in `markQuadsDirty`, where the subclass notes that its geometry is out
 * of date.
 */
import type { Rect } from '../scene/geometry';
import type { Insets } from './SliceGrid';
import { TexturedNode } from './TexturedNode';

/**
 * A rectangle of zeros counts as none given.
 */
const isZero = ({ x, y, width, height }: Rect) => x === 0 && y === 0 && width === 0 && height === 0;

/** A node whose picture is cut by four insets from its edges. */
export abstract class InsetNode extends TexturedNode {
  /** The middle cell, in the frame. */
  _capInsetsInternal: Rect | null = null;
  /**
   * The object stays the same and is changed in place, so a subclass can hand it on without
   * copying.
   */
  protected readonly insets: Insets = { left: 0, right: 0, top: 0, bottom: 0 };

  /** After anything that changes where the cells lie. */
  protected abstract markQuadsDirty(): void;

  get insetLeft(): number {
    return this.insets.left;
  }
  set insetLeft(inset: number) {
    this.setInset('left', inset);
  }
  get insetRight(): number {
    return this.insets.right;
  }
  set insetRight(inset: number) {
    this.setInset('right', inset);
  }
  get insetTop(): number {
    return this.insets.top;
  }
  set insetTop(inset: number) {
    this.setInset('top', inset);
  }
  get insetBottom(): number {
    return this.insets.bottom;
  }
  set insetBottom(inset: number) {
    this.setInset('bottom', inset);
  }
  getInsetLeft(): number {
    return this.insetLeft;
  }
  setInsetLeft(inset: number): void {
    this.insetLeft = inset;
  }
  getInsetRight(): number {
    return this.insetRight;
  }
  setInsetRight(inset: number): void {
    this.insetRight = inset;
  }
  getInsetTop(): number {
    return this.insetTop;
  }
  setInsetTop(inset: number): void {
    this.insetTop = inset;
  }
  getInsetBottom(): number {
    return this.insetBottom;
  }
  setInsetBottom(inset: number): void {
    this.insetBottom = inset;
  }
  /**
   * Hands out a copy, so changing the result does not move the cells.
   */
  getCapInsets(): Rect | null {
    return this._capInsetsInternal && { ...this._capInsetsInternal };
  }

  /** Without a middle cell it is the middle third. */
  protected _updateCapInsets(frame: Readonly<Rect>, middle?: Rect): void {
    const width = frame.width / 3;
    const height = frame.height / 3;
    // The rectangle is measured from the frame's own corner, so the frame's x and y play no part.
    // A frame of 90 by 60 without a middle gets 30, 20, 30, 20, and so insets of 30 at the sides
    // and 20 above and below.
    const cap = middle && !isZero(middle) ? { ...middle } : { x: width, y: height, width, height };
    this._capInsetsInternal = cap;
    this.insets.left = cap.x;
    this.insets.top = cap.y;
    // What is left beyond the middle cell: in a frame 100 wide, a cell at 10 with width 60 leaves
    // 30.
    this.insets.right = frame.width - cap.x - cap.width;
    this.insets.bottom = frame.height - cap.y - cap.height;
    this.markQuadsDirty();
  }

  /**
   * A single inset lasts until `_updateCapInsets` next works out all four.
   */
  private setInset(side: keyof Insets, inset: number): void {
    this.insets[side] = inset;
    this.markQuadsDirty();
  }
}
