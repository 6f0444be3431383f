import type { Node, Rect } from '#engine';
import type { ScrollView } from './ScrollView';

export interface ScrolledItem extends Node {
  /** Hidden because it lies outside the view: whoever wants to show it leaves that to the view. */
  beyondScroll?: boolean;
  hideDirty?: boolean;
  /** Builds what the item shows. Called once, before the item is first seen, so that a long list opens at once. */
  fill?(): void;
}

interface ListedContent extends Node {
  getChildrenItems?(): ScrolledItem[];
}

/** Hides what has left the view, so that a list of hundreds of rows draws only a handful. */
export class VisibilityHandler {
  scroll: ScrollView;
  visibilityCheckList: readonly ScrolledItem[];
  currentVisibleChildIds: number[] = [];
  private formerVisibleChildIds: number[] = [];
  private readonly rect: Rect = { x: 0, y: 0, width: 0, height: 0 };

  constructor(view: ScrollView) {
    this.scroll = view;
    const content = view.innerContent as ListedContent;
    this.visibilityCheckList = content.getChildrenItems?.() ?? content.children;
    this.reset();
  }

  /** Every item counts as shown, so that the next update hides all that lie outside. */
  reset(): void {
    this.readItems();
    const ids = this.currentVisibleChildIds;
    ids.length = 0;
    for (let index = 0; index < this.visibilityCheckList.length; index++) ids.push(index);
  }

  updateVisibility(): void {
    this.readItems();
    const items = this.visibilityCheckList;
    const former = this.currentVisibleChildIds;
    const visible = this.getVisibleIds(this.formerVisibleChildIds);
    for (const id of former) if (items[id]) items[id]!.hideDirty = true;
    for (const id of visible) {
      const item = items[id]!;
      item.hideDirty = false;
      item.beyondScroll = false;
      if (!item.visible) item.setVisible(true);
    }
    for (const id of former) {
      const item = items[id];
      if (!item?.hideDirty) continue;
      item.hideDirty = false;
      item.setVisible(false);
      item.beyondScroll = true;
    }
    this.currentVisibleChildIds = visible;
    this.formerVisibleChildIds = former;
  }

  /** Fills and returns `ids`: this runs for every move of the finger. */
  getVisibleIds(ids: number[] = []): number[] {
    ids.length = 0;
    this.visibilityCheckList.forEach((item, index) => {
      if (this.isRectVisible(this.rectOf(item))) ids.push(index);
    });
    return ids;
  }

  fillVisible(): void {
    for (const id of this.currentVisibleChildIds) fillItem(this.visibilityCheckList[id]);
  }

  /** Whether a view that is so many times as large would show it. */
  isNear(item: ScrolledItem, enlargement: number): boolean {
    return this.isRectVisible(this.rectOf(item), enlargement);
  }

  isRectVisible({ x, y, width, height }: Rect, enlargement = 1): boolean {
    const { scroll } = this;
    const { innerContent, zoom } = scroll;
    const fromCentreX = x - innerContent.width / 2 + innerContent.x;
    const fromCentreY = y - innerContent.height / 2 + innerContent.y;
    return (
      Math.abs(fromCentreX) <= (enlargement * scroll.width) / (2 * zoom) + width / 2 &&
      Math.abs(fromCentreY) <= (enlargement * scroll.height) / (2 * zoom) + height / 2
    );
  }

  /** Its middle and its size, in the content's space: an item may hang on any anchor. Valid until the next call. */
  private rectOf(item: ScrolledItem): Rect {
    const { innerContent } = this.scroll;
    const { parent, scaleX, scaleY } = item;
    const { rect } = this;
    rect.width = item.width * Math.abs(scaleX);
    rect.height = item.height * Math.abs(scaleY);
    rect.x = item.x + (0.5 - item.anchorX) * item.width * scaleX;
    rect.y = item.y + (0.5 - item.anchorY) * item.height * scaleY;
    if (!parent || parent === innerContent) return rect;
    const centre = innerContent.convertToNodeSpace(parent.convertToWorldSpace(rect));
    rect.x = centre.x;
    rect.y = centre.y;
    rect.width *= Math.abs(parent.scaleX);
    rect.height *= Math.abs(parent.scaleY);
    return rect;
  }

  private readItems(): void {
    const content = this.scroll.innerContent as ListedContent;
    // The engine may replace its list of children.
    if (!content.getChildrenItems) this.visibilityCheckList = content.children;
  }
}

/** Whether there was anything left to build. */
export function fillItem(item?: ScrolledItem): boolean {
  if (!item?.fill) return false;
  const { fill } = item;
  item.fill = undefined;
  fill.call(item);
  return true;
}
