import { Node } from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { forMode } from '../../../ui/layout/forMode';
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
  /** Without it the grid stands on the window's paper. */
  fg: { padding: 18 } as { padding: number } | undefined,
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
      columns: forMode(COLUMNS),
      margin: forMode(STYLE.margin),
      centerLastRow: true,
    });
    const padding = STYLE.fg?.padding ?? 0;
    this.setContentSize(grid.width + 2 * padding, grid.height + 2 * padding);
    const page = bundles.stickers_collection_window!.frames.foreground_png!;
    if (STYLE.fg) put(this, createPanel(page, this.width, this.height));
    put(this, grid);
  }

  onClose(): void {
    this.collection.resetAttention();
  }
}
