import { director, Label, type Node } from '#engine';
import { fillItem, type VisibilityHandler } from './VisibilityHandler';

/** Lengths of the view: itself, and four before and after it. */
const REACH = 9;
/** Longer than a window takes to come up, and than the pause between two strokes. */
const REST_SECONDS = 0.5;

/**
 * While a list rests, builds the items that the next strokes will bring in and draws their texts, one item a frame.
 * Drawn under the finger, the texts of one row take a slow phone longer than a frame lasts.
 */
export class ItemsAhead {
  private readonly prepared = new WeakSet<Node>();
  private restedSeconds = 0;
  private nextIndex = 0;

  onMove(): void {
    this.restedSeconds = 0;
    this.nextIndex = 0;
  }

  update(list: VisibilityHandler, dtSeconds: number): void {
    this.restedSeconds += dtSeconds;
    if (this.restedSeconds < REST_SECONDS || !director.renderer) return;
    const items = list.visibilityCheckList;
    while (this.nextIndex < items.length) {
      const item = items[this.nextIndex++]!;
      if (item.visible || this.prepared.has(item) || !list.isNear(item, REACH)) continue;
      if (fillItem(item)) {
        // Its texts have the next frame.
        this.nextIndex--;
        return;
      }
      this.prepared.add(item);
      prepareTexts(item);
      return;
    }
  }
}

function prepareTexts(node: Node): void {
  if (node instanceof Label) node.prepare();
  for (const child of node.children) if (child.visible) prepareTexts(child);
}
