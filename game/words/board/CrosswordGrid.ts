import { wrap } from '../../ui/layout/fitting';
import { BOARD_STYLE, BoardGrid } from './BoardGrid';

/** The cells stand where the puzzle has them. */
export class CrosswordGrid extends BoardGrid {
  constructor(field: readonly string[]) {
    super(field);
    const { offset } = BOARD_STYLE.Letter;
    for (const [row, cells] of this.placeholders.entries()) {
      for (const [column, cell] of cells.entries()) {
        if (!cell) continue;
        const { width, height } = cell;
        const y = (field.length - 1 - row) * (height + offset) + height / 2;
        this.placeCell(row, column, column * (width + offset) + width / 2, y);
      }
    }
    // Empty rows and columns at the edges take no room.
    for (const layer of this.layerNodes) wrap(layer);
    wrap(this);
  }
}
