import { Node } from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { forLayout } from '../../../system/parts';
import { defineStyles } from '../../../ui/styles/styles';
import { GridLayout } from '../../../ui/widgets/GridLayout';
import type { StickersCollection } from '../StickersCollection';
import { createPanel, put } from './parts';
import type { StickerView } from './StickerView';

const STYLE = defineStyles('StickersComponent', {
  margin: [
    { x: 14, y: 10 },
    { x: 30, y: 10 },
    { x: 40, y: 20 },
  ],
  padding: 18,
});

const COLUMNS = [3, 3, 5];

/** The nine places of a collection, on a page of the album. */
export class StickersComponent extends Node {
  readonly stickers: StickerView[];

  constructor(readonly collection: StickersCollection) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.stickers = collection.stickers.map((sticker, place) => {
      const view = new (sticker.getViewClass())(sticker, { withUpdate: true, badge: true });
      view.name = `sticker${place}`;
      return view;
    });
    const grid = new GridLayout(this.stickers, {
      columns: forLayout(COLUMNS),
      margin: forLayout(STYLE.margin),
      centerLastRow: true,
    });
    this.setContentSize(grid.width + 2 * STYLE.padding, grid.height + 2 * STYLE.padding);
    const page = bundles.stickers_collection_window!.frames.foreground_png!;
    put(this, createPanel(page, this.width, this.height));
    put(this, grid);
  }

  onClose(): void {
    this.collection.resetAttention();
  }
}
