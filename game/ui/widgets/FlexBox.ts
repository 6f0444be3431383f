import { Node } from '#engine';
import { override } from '../../bundles/styleOverrides';
import type { PaddingLike } from '../../core/geometry';
import { fitToBox, layoutScale, VERTICAL, wrapWithPadding } from '../layout/fitting';
import { ImageFont } from '../text/ImageFont';
import { LabelTTF } from './LabelTTF';
import { Layout } from './Layout';

export interface FlexDescriptor {
  item: Node;
  /** Share of the free length. */
  flex?: number;
}

export interface FlexBoxOptions {
  direction?: number;
  margin?: number;
  width?: number;
  height?: number;
  padding?: PaddingLike;
}

type FlexItem = Node | FlexDescriptor | null | undefined;

/** A row or column of fixed length, in which some items share what the others leave. */
export class FlexBox extends Node {
  options: FlexBoxOptions;
  descriptors: FlexDescriptor[] = [];

  constructor(items?: readonly FlexItem[] | null, options: FlexBoxOptions = {}) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.options = options;
    if (items?.length) this.setItems(items);
  }

  setItems(items: readonly FlexItem[], cleanup?: boolean): void {
    this.removeAllChildren(cleanup);
    this.descriptors = [];
    for (const item of items) {
      if (!item) continue;
      const descriptor = item instanceof Node ? { item } : item;
      this.descriptors.push(descriptor);
      this.addChild(descriptor.item);
    }
    this.reshape();
  }

  setOptions(options: FlexBoxOptions): void {
    override(this.options, options);
    this.reshape();
  }

  reshape(): this {
    const { margin = 0, width = 0, height = 0, padding, direction } = this.options;
    const vertical = direction === VERTICAL;
    const shown = this.descriptors.filter(({ item }) => takesPart(item));
    if (!this.descriptors.length) {
      this.setContentSize(0, 0);
      return this;
    }
    const fixed = shown
      .filter(({ flex }) => !flex)
      .reduce((sum, { item }) => sum + lengthOf(item, vertical), 0);
    const weights = shown.reduce((sum, { flex = 0 }) => sum + flex, 0);
    const across =
      (vertical ? width : height) || Math.max(0, ...shown.map(({ item }) => lengthOf(item, !vertical)));
    const free = Math.max(0, (vertical ? height : width) - fixed - margin * (shown.length - 1));
    const slotOf = ({ item, flex }: FlexDescriptor) =>
      flex ? (free * flex) / weights : lengthOf(item, vertical);

    for (const descriptor of shown) {
      if (descriptor.flex) fitIntoSlot(descriptor.item, slotOf(descriptor), across, vertical);
    }
    let position = 0;
    for (const descriptor of vertical ? shown.slice().reverse() : shown) {
      const { item } = descriptor;
      const slot = slotOf(descriptor);
      const length = lengthOf(item, vertical);
      const along = position + (slot - length) / 2 + length * (vertical ? item.anchorY : item.anchorX);
      if (vertical) item.setPosition(across * item.anchorX, along);
      else item.setPosition(along, across * item.anchorY);
      position += slot + margin;
    }
    if (vertical) this.setContentSize(across, height);
    else this.setContentSize(width, across);
    if (padding !== undefined) wrapWithPadding(this, padding, true);
    return this;
  }
}

/** A nested box in which nothing is shown takes no slot. */
function takesPart(item: Node): boolean {
  if (!item.visible) return false;
  return item instanceof Layout || item instanceof FlexBox ? item.children.some(takesPart) : true;
}

function lengthOf(item: Node, vertical: boolean): number {
  return vertical
    ? item.height * Math.abs(layoutScale(item, 'Y'))
    : item.width * Math.abs(layoutScale(item, 'X'));
}

function fitIntoSlot(item: Node, slot: number, across: number, vertical: boolean): void {
  const width = vertical ? across : slot;
  const height = vertical ? slot : across;
  if (item instanceof LabelTTF || item instanceof ImageFont) {
    item.setDimensions(width, 0);
    item.fitTo(0, height);
  } else if (canFit(item)) item.fitTo(width, height);
  else fitToBox(item, { width, height });
}

function canFit(item: Node): item is Node & { fitTo(width: number, height: number): void } {
  return typeof (item as { fitTo?: unknown }).fitTo === 'function';
}
