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

  private rectOf(item: ScrolledItem): Rect {
    const { innerContent } = this.scroll;
    const { parent } = item;
    if (!parent || parent === innerContent) return item;
    const { x, y, width, height } = item.getBoundingBox();
    const centre = innerContent.convertToNodeSpace(
      parent.convertToWorldSpace({ x: x + width / 2, y: y + height / 2 }),
    );
    return { x: centre.x, y: centre.y, width: width * parent.scaleX, height: height * parent.scaleY };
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
