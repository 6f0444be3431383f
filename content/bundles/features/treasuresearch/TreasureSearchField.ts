import { type ClippingNode, FadeIn, type Node, type Size, Sprite } from '#engine';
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
import { after, call, createFish, frames, isFishing, put } from './parts';
import { TreasureSearchFieldPropertySource } from './TreasureSearchFieldPropertySource';
import type { TreasureSearchView } from './TreasureSearchView';

/** What an item leaves in the ground, if the bundle has such pictures. */
const IMPRINTS = { g: 'bg_gnome_1x1', h: 'bg_gnome_2x1', j: 'bg_gnome_2x2', k: 'bg_gnome_3x2' };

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

  private readonly isFishing: boolean;

  constructor(treasureSearch: TreasureSearch, parentView: TreasureSearchView) {
    this.isFishing = isFishing(treasureSearch);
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
    this.layDirt();
    for (const key of TreasureSearch.ITEM_KEYS) {
      const cells = treasureSearch.goals[key];
      if (cells?.length) this.layItem(key, cells, treasureSearch.shapeRotation[key]);
    }
  }

  /** Below all cells, whose orders go down with their rows. */
  private get groundZOrder(): number {
    return -this.cells.length;
  }

  private layDirt(): void {
    const { cell_dirt } = frames();
    if (!cell_dirt) return;
    for (const { node, row } of this.cells.flat())
      put(this.fieldNode, new Sprite(cell_dirt), node, this.groundZOrder - 1 - row);
  }

  private layItem(key: TreasureKey, cells: readonly TreasureCell[], rotation = 0): void {
    const [first, last] = [cells[0]!, cells[cells.length - 1]!];
    const [width, height] = [(last.col - first.col + 1) * CELL, (last.row - first.row + 1) * CELL];
    const [across, along] = rotation ? [height, width] : [width, height];
    const lay = <T extends Node>(node: T, zOrder: number, measured: Size = node) => {
      node.setScale(Math.min(across / measured.width, along / measured.height));
      node.setRotation(rotation);
      return put(
        this.fieldNode,
        node,
        { x: first.col * CELL + width / 2, y: first.row * CELL + height / 2 },
        zOrder,
      );
    };
    const frame = frames()[IMPRINTS[key]];
    const imprint = frame && lay(new Sprite(frame), this.groundZOrder);
    if (!this.listCellsOf(key)[0]?.hasItem()) return;
    const item = this.isFishing
      ? lay(createFish(key, 'still'), 0, imprint)
      : lay(createFish(key, 'idle'), this.groundZOrder, imprint);
    item.setVisible(!this.isFishing);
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
    if (!this.isFishing) {
      done();
      return;
    }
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
