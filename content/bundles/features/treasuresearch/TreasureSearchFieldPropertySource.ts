/*
 * Computes the sizes, places and scale of a field's prefab from the model's grid and the view's
 * style. The sizes build on each other: the style gives the square field, the border is added to
 * it, and the scroll area is the border less its rim.
 */
import type { Point, Size } from '#engine';
import { PrefabBuilder, ScriptComponent, TreasureSearch } from '#game';
import { CELL, STYLE } from './measures';
import { middleOf } from './parts';
import type { TreasureSearchView } from './TreasureSearchView';

/** The wood around the water. */
const RIM = 18;

export class TreasureSearchFieldPropertySource extends ScriptComponent<{
  treasureSearch: unknown;
  parentView: unknown;
}> {
  private readonly given = PrefabBuilder.resolveOptions<{
    treasureSearch: TreasureSearch;
    parentView: TreasureSearchView;
  }>(this.options, this.context);

  /** In cells. */
  getGridSize(): Size {
    return this.given.treasureSearch.getFieldSize();
  }

  getColumns(): number {
    return this.getGridSize().width;
  }

  getCells(): object[] {
    // Each cell gets the shared options plus its own values, which win where a name occurs twice.
    return TreasureSearch.listCells(this.getGridSize()).map((cell) => ({ ...this.given, ...cell }));
  }

  getGridContentSize(): Size {
    return { width: this.getColumns() * CELL, height: this.getGridSize().height * CELL };
  }

  /**
   * The tighter direction decides, so the whole grid fits. A grid of 4 by 3 cells in a field 6
   * cells wide gets min(6 / 4, 6 / 3) = 1.5.
   */
  getGridScale(): number {
    const [field, grid] = [this.getFieldContentSize(), this.getGridContentSize()];
    return Math.min(field.width / grid.width, field.height / grid.height);
  }

  getGridPosition(): Point {
    return middleOf(this.getFieldContentSize());
  }

  getFieldContentSize(): Size {
    const { side } = this.given.parentView.style.field;
    return { width: side, height: side };
  }

  getFieldPosition(): Point {
    return middleOf(this.getScrollSize());
  }

  getBorderSize(): Size {
    const { width, height } = this.getFieldContentSize();
    const { border } = STYLE.field;
    return { width: width + border.width, height: height + border.height };
  }

  /**
   * The rim is taken off on both sides, 36 in each direction.
   */
  getScrollSize(): Size {
    const { width, height } = this.getBorderSize();
    return { width: width - 2 * RIM, height: height - 2 * RIM };
  }

  getScrollPositions(): Point {
    return this.given.parentView.style.field;
  }
}
