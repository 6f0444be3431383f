import { Node, type Rect, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { onClick } from '../../ui/input/pointers';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { WordGame } from '../WordGame';
import { Board } from './Board';

export type Layer = 0 | 1 | 2;

/** What the board and its grids share. */
export const BOARD_STYLE = defineStyles('BoardView', {
  /** On a board with a word per line: between its columns, and between its rows. */
  minSpaceX: 50,
  minSpaceY: 25,
  Letter: { offset: 4, paddingBottom: 0 },
  placeHolder: { openBg: bundles.letters?.frames.letter_bg_png },
  Coin: { showUpOffset: 25 },
  Background: { width: '100%' as '100%' | undefined, padding: { x: 15, y: 25 } },
  shakeAnimation: { dx: 12 },
  phantomLetter: { opacity: 180, dy: 5 },
});

/**
 * The cells of a board: where they stand, and three nodes for each. The layers lie above each other as wholes, so that
 * all tiles are drawn in one go and all letters in another.
 */
export abstract class BoardGrid extends Node {
  /** By row and column, with holes where there is no cell. */
  readonly placeholders: (Sprite | undefined)[][] = [];
  readonly letters: (Node | undefined)[][] = [];
  readonly animations: (Node | undefined)[][] = [];
  readonly layers: readonly (Node | undefined)[][][] = [this.placeholders, this.letters, this.animations];
  protected readonly layerNodes = this.layers.map(() => new Node());

  constructor(readonly field: readonly string[]) {
    super();
    this.avoidNode = 'BoardView';
    this.setAnchorPoint(0.5, 0.5);
    for (const [index, layer] of this.layerNodes.entries()) this.addChild(layer, index);
    for (const [row, letters] of field.entries()) {
      for (const layer of this.layers) layer.push([]);
      for (const [column, letter] of [...letters].entries()) {
        if (letter !== Board.EMPTY) this.addCell(row, column);
      }
    }
  }

  private addCell(row: number, column: number): void {
    const placeholder = new Sprite(bundles.game?.frames.placeholder_png);
    const nodes = [placeholder, new Node(), new Node()] as const;
    for (const [layer, node] of nodes.entries()) {
      node.setAnchorPoint(0.5, 0.5);
      node.setContentSize(placeholder.getContentSize());
      this.layers[layer]![row]![column] = node;
      this.layerNodes[layer]!.addChild(node);
    }
    if (!vandrel.config.debugMode) return;
    onClick(placeholder, () => WordGame.currentGame?.hintBooster?.addHint({ row, column }));
  }

  /** Lays the cells out for the area, where the layout depends on it. */
  updateGrid(_area: Rect): void {}

  /** For grids that have a choice. */
  setColumnsAmount(_amount: number): void {}

  protected placeCell(row: number, column: number, x: number, y: number): void {
    for (const layer of this.layers) layer[row]?.[column]?.setPosition(x, y);
  }

  /** Nothing where the board has no cell. */
  getCell(row: number, column: number, layer: Layer = Board.PLACEHOLDER_LAYER): Node | undefined {
    return this.layers[layer]?.[row]?.[column];
  }

  /** In the middle of the cell. */
  putInCell(row: number, column: number, node: Node, zOrder: number, layer?: Layer): void {
    const cell = this.getCell(row, column, layer);
    if (!cell) return;
    node.setPosition(cell.width / 2, cell.height / 2);
    cell.addChild(node, zOrder);
  }

  isExistsCell(row: number, column: number): boolean {
    return this.placeholders[row]?.[column] !== undefined;
  }

  /** Row by row; without a layer the three nodes of each cell. */
  listCells(layer?: Layer): Node[] {
    const layers = layer === undefined ? this.layers : [this.layers[layer]!];
    return this.placeholders.flatMap((cells, row) =>
      cells.flatMap((_, column) => layers.flatMap((nodes) => nodes[row]![column] ?? [])),
    );
  }
}
