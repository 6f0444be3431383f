import { type Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { locateMiddle } from '../../core/geometry';
import { CharView } from '../CharView';
import { BOARD_STYLE, type BoardGrid } from './BoardGrid';

/** Shining copies of letters, above their cells. */
export class BoardHighlights {
  private readonly copies = new Map<string, { cell: Node; nodes: Node[] }>();

  constructor(private readonly grid: BoardGrid) {}

  add(row: number, column: number): void {
    const { grid, copies } = this;
    const key = `${row}_${column}`;
    if (copies.has(key) || !grid.isExistsCell(row, column)) return;
    const { frames } = bundles.letters!;
    const shine = new Sprite(frames.highlighted_png);
    const copy = CharView.Create(grid.field[row]![column]!, { bgImage: frames.letter_bg_highlighted_png });
    // Above the grid's layers, and no shine on a neighbour's letter.
    grid.addChild(shine, grid.layers.length);
    grid.addChild(copy, grid.layers.length + 1);
    copies.set(key, { cell: grid.getCell(row, column)!, nodes: [shine, copy] });
    this.place();
  }

  /** After the cells have moved. */
  place(): void {
    for (const { cell, nodes } of this.copies.values()) {
      const { x, y } = locateMiddle(cell, this.grid);
      for (const node of nodes) node.setPosition(x, y + BOARD_STYLE.Letter.paddingBottom);
    }
  }

  clear(): void {
    for (const { nodes } of this.copies.values()) for (const node of nodes) node.removeFromParent();
    this.copies.clear();
  }
}
