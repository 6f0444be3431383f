import type { Node } from '#engine';
import { wrap } from '../../ui/layout/fitting';
import { BOARD_STYLE, BoardGrid, type Layer } from './BoardGrid';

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

  /** A gap inside a row is part of the puzzle; a row that does not exist is a mistake. */
  override getCell(row: number, column: number, layer: Layer = 0): Node | undefined {
    const { layers } = this;
    if (layers[layer]?.[row]) return super.getCell(row, column, layer);
    const rows = layers.map(({ length }, index) => `${index}: ${length} `).join('');
    throw new Error(`No cell found for ${layer} ${row} ${column}\nLayers length: ${layers.length}\n${rows}`);
  }
}
