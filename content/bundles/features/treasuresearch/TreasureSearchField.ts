import { type ClippingNode, FadeIn, type Node, type Size } from '#engine';
import {
  ComponentMap,
  type OpenedCell,
  Prefab,
  type Spine,
  type TreasureCell,
  type TreasureKey,
  TreasureSearch,
  vandrel,
  wait,
} from '#game';
import { SURFACE_SECONDS, TreasureSearchCellController } from './cell';
import { CELL, SIDES, type Side } from './measures';
import { after, call, createFish, put } from './parts';
import { TreasureSearchFieldPropertySource } from './TreasureSearchFieldPropertySource';
import type { TreasureSearchView } from './TreasureSearchView';

/** The cells of one stage. It keeps what it needs of the model, which has the next field before this one has left. */
export class TreasureSearchField {
  readonly fieldScroll: ClippingNode;
  readonly field: Node;
  /** The grid, in the units of the cells. */
  readonly fieldNode: Node;
  readonly borderSize: Size;
  /** By row, then by column. */
  readonly cells: TreasureSearchCellController[][] = [];
  /** Those still to be caught, unseen in their places. */
  readonly fieldItems = new Map<TreasureKey, Spine>();

  constructor(treasureSearch: TreasureSearch, parentView: TreasureSearchView) {
    const prefab = vandrel.bundles.treasuresearch!.jsons.treasuresearchfield_prefab_json!;
    this.fieldScroll = Prefab.instantiate(prefab, { treasureSearch, parentView }) as ClippingNode;
    this.borderSize = ComponentMap.get(this.fieldScroll, TreasureSearchFieldPropertySource)!.getBorderSize();
    this.field = this.fieldScroll.getChildByName('field')!;
    this.fieldNode = this.field.getChildByName('grid')!;
    for (const node of this.fieldNode.children) {
      const cell = ComponentMap.get(node, TreasureSearchCellController)!;
      this.cells[cell.row] ??= [];
      this.cells[cell.row]![cell.col] = cell;
    }
    for (const key of TreasureSearch.ITEM_KEYS) {
      if (this.listCellsOf(key)[0]?.hasFishPiece())
        this.layItem(key, treasureSearch.goals[key]!, treasureSearch.shapeRotation[key]);
    }
  }

  private layItem(key: TreasureKey, cells: readonly TreasureCell[], rotation = 0): void {
    const [first, last] = [cells[0]!, cells[cells.length - 1]!];
    const [width, height] = [(last.col - first.col + 1) * CELL, (last.row - first.row + 1) * CELL];
    const item = createFish(key, 'still');
    const [across, along] = rotation ? [height, width] : [width, height];
    item.setScale(Math.min(across / item.width, along / item.height));
    item.setRotation(rotation);
    item.setVisible(false);
    put(this.fieldNode, item, { x: first.col * CELL + width / 2, y: first.row * CELL + height / 2 });
    this.fieldItems.set(key, item);
    for (const cell of this.listCellsOf(key)) cell.placeFish(item);
  }

  private listCellsOf(key: TreasureKey): TreasureSearchCellController[] {
    return this.cells.flat().filter((cell) => cell.key === key);
  }

  /** `onCaught` is called only for the last cell of an item. */
  animateOpen(
    { row, col, openedGoal }: OpenedCell,
    delay: number,
    onCaught: (key: TreasureKey) => void,
  ): void {
    const cell = this.cells[row]![col]!;
    cell.animateOpen(delay, () => {
      vandrel.tutorial.trigger('TreasureSearchOpenAnimationFinished');
      if (openedGoal) this.surface(openedGoal, () => onCaught(openedGoal));
    });
    if (cell.key)
      cell.node.runAction(
        after(
          delay,
          call(() => this.joinNeighbours(cell)),
        ),
      );
  }

  private joinNeighbours({ row, col, key }: TreasureSearchCellController): void {
    for (const [side, offset] of Object.entries(SIDES)) {
      // The one that has this cell on that side.
      const neighbour = this.cells[row - offset.row]?.[col - offset.col];
      if (neighbour && neighbour.key === key) neighbour.behavior.joinFish(side as Side);
    }
  }

  /** The fish swims in its own colours until the lilies have come. */
  private surface(key: TreasureKey, done: () => void): void {
    const item = this.fieldItems.get(key)!;
    item.setAnimation(0, 'idle', true);
    item.setVisible(true);
    item.setOpacity(0);
    item.runAction(new FadeIn(SURFACE_SECONDS));
    const cells = this.listCellsOf(key);
    const oneDone = wait(cells.length, done)!;
    for (const cell of cells) cell.animateFinish(oneDone);
  }
}
