import { type FrameHandle, Sprite } from '#engine';
import { fitToBox, HORIZONTAL, VERTICAL } from '../layout/fitting';
import { GridLayout } from './GridLayout';
import { Layout } from './Layout';

/** Rows that are centred lines of their own, so a short last row stands in the middle. Its separator is a bare frame. */
export class WrapGridLayout extends GridLayout<FrameHandle> {
  override reshape(): void {
    // The items go into new rows: they must outlive the old ones.
    for (const item of this.items) item.removeTemporarily(false);
    this.removeAllChildren();
    this.splitItemsInRows();
    const { margin, padding, ascZOrder, fitToBox: box } = this.options;
    const separator = this.options.separator?.horizontal;
    const lines = this.rows.map((row, index) => {
      const items = separator
        ? row.flatMap((item, place) => (place ? [new Sprite(separator), item] : [item]))
        : row;
      const line = new Layout(items, { direction: HORIZONTAL, margin: margin.x });
      if (ascZOrder) line.setLocalZOrder(this.rows.length - index);
      return line;
    });
    const column = new Layout(lines, { direction: VERTICAL, margin: margin.y, padding, reversed: true });
    this.setContentSize(column.width, column.height);
    this.addChild(column);
    column.setPosition(column.width / 2, column.height / 2);
    if (box) fitToBox(this, box);
  }
}
