import { Node } from '#engine';
import {
  type OpenedCell,
  type Spine,
  type TreasureCell,
  type TreasureKey,
  TreasureSearch,
  vandrel,
} from '#game';
import { CELL } from './measures';
import { createFish, put } from './parts';
import { SIDES, TreasureSearchCell } from './TreasureSearchCell';

/** The cells of one stage. It keeps what it needs of the model, which has the next field before this one has left. */
export class TreasureSearchField extends Node {
  /** By row, then by column. */
  readonly cellViews: TreasureSearchCell[][] = [];
  /** Those still to be caught, unseen in their places. */
  readonly fieldItems = new Map<TreasureKey, Spine>();

  constructor(treasureSearch: TreasureSearch, side: number) {
    super();
    const size = treasureSearch.getFieldSize();
    this.name = 'grid';
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(size.width * CELL, size.height * CELL);
    this.setScale(side / Math.max(this.width, this.height));
    for (const { row, col } of TreasureSearch.listCells(size)) {
      const cell = new TreasureSearchCell(treasureSearch, row, col, treasureSearch.getGoalType(col, row));
      this.cellViews[row] ??= [];
      this.cellViews[row].push(put(this, cell, { x: (col + 0.5) * CELL, y: (row + 0.5) * CELL }, -row));
    }
    if (treasureSearch.isFinished()) return;
    for (const key of TreasureSearch.ITEM_KEYS) {
      const cells = treasureSearch.goals[key];
      if (cells && !treasureSearch.isGoalOpened(key))
        this.layItem(key, cells, treasureSearch.shapeRotation[key]);
    }
    for (const cell of this.cellViews.flat()) if (cell.isRevealed) this.showPiece(cell, true);
  }

  private layItem(key: TreasureKey, cells: readonly TreasureCell[], rotation = 0): void {
    const [first, last] = [cells[0]!, cells[cells.length - 1]!];
    const [width, height] = [(last.col - first.col + 1) * CELL, (last.row - first.row + 1) * CELL];
    const item = createFish(key, 'still');
    const [across, along] = rotation ? [height, width] : [width, height];
    item.setScale(Math.min(across / item.width, along / item.height));
    item.setRotation(rotation);
    item.setVisible(false);
    this.fieldItems.set(
      key,
      put(this, item, { x: first.col * CELL + width / 2, y: first.row * CELL + height / 2 }),
    );
  }

  private listCellsOf(key?: TreasureKey): TreasureSearchCell[] {
    return key ? this.cellViews.flat().filter((cell) => cell.key === key) : [];
  }

  private showPiece(cell: TreasureSearchCell, isInstant: boolean): void {
    const item = cell.key && this.fieldItems.get(cell.key);
    if (!item) return;
    const isJoined = (side: keyof typeof SIDES) => {
      const neighbour = this.cellViews[cell.row + SIDES[side].row]?.[cell.col + SIDES[side].col];
      return neighbour !== undefined && neighbour.key === cell.key && neighbour.isRevealed;
    };
    cell.placeFish(item, isJoined, isInstant);
    if (!isInstant) for (const other of this.listCellsOf(cell.key)) other.joinFish(cell);
  }

  /** `onCaught` is called only for the last cell of an item. */
  animateOpen(
    { row, col, openedGoal }: OpenedCell,
    delay: number,
    onCaught: (key: TreasureKey) => void,
  ): void {
    const cell = this.cellViews[row]![col]!;
    const finish = () => {
      vandrel.tutorial.trigger('TreasureSearchOpenAnimationFinished');
      if (!openedGoal) return;
      for (const part of this.listCellsOf(openedGoal)) part.animateFinish();
      onCaught(openedGoal);
    };
    cell.animateOpen(delay, () => this.showPiece(cell, false), finish);
  }
}
