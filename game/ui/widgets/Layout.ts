import { Node } from '#engine';
import { override } from '../../bundles/styleOverrides';
import type { PaddingLike } from '../../core/geometry';
import { arrangeWithMargins, setDimensions, wrap, wrapWithPadding } from '../layout/fitting';

export interface LayoutOptions {
  /** `UI.HORIZONTAL` or `UI.VERTICAL`; without one a column that ignores `reversed`. */
  direction?: number;
  /** One gap, or one for each layout mode. */
  margin?: number | readonly number[];
  reversed?: boolean;
  offset?: number;
  iterator?: (item: Node, x: number, y: number) => void;
  onlyVisible?: boolean;
  padding?: PaddingLike;
  /** A fixed outer size: the content shrinks into it and is centred. */
  dimensions?: { width?: number; height?: number };
}

/** What an item may carry to stand a little off its place in the row. */
interface LayoutItem extends Node {
  layoutOffset?: { x?: number; y?: number };
}

/** A row or column of nodes that is as big as what it holds. */
export class Layout extends Node {
  options: LayoutOptions;

  constructor(items?: readonly (Node | null | undefined)[] | null, options: LayoutOptions = {}) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.options = options;
    if (items?.length) this.setItems(items);
  }

  setItems(items: readonly (Node | null | undefined)[], cleanup?: boolean): void {
    this.removeAllChildren(cleanup);
    for (const item of items) if (item) this.addChild(item);
    this.reshape();
  }

  /** To be called again when an item has changed its size. */
  reshape(): this {
    const { onlyVisible, padding, dimensions } = this.options;
    for (const child of this.children) child.setPosition(0, 0);
    const items = onlyVisible ? this.children.filter((child) => child.visible) : this.children.slice();
    arrangeWithMargins(items, this.options);
    wrap(this, { children: items, considerRotation: true });
    if (padding !== undefined) wrapWithPadding(this, padding, true);
    if (dimensions) setDimensions(this, dimensions);
    for (const child of this.children as LayoutItem[]) {
      const offset = child.layoutOffset;
      if (offset) child.setPosition(child.x + (offset.x ?? 0), child.y + (offset.y ?? 0));
    }
    return this;
  }

  setOptions(options: LayoutOptions): void {
    override(this.options, options);
    this.reshape();
  }
}

/** Holds a place in a layout for what arrives later. */
export class AsyncChild extends Node {
  constructor() {
    super();
    this.setAnchorPoint(0.5, 0.5);
  }

  reshape(node: Node): void {
    this.setContentSize(node.width * Math.abs(node.scaleX), node.height * Math.abs(node.scaleY));
    this.addChild(node);
    node.setAlignment({ x: { align: 'center' }, y: { align: 'center' } });
    if (!this.parent) return;
    this.doAlignment();
    (this.parent as Partial<Layout>).reshape?.();
  }
}
