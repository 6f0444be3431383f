import type { Rect, Size } from '#engine';
import { BOARD_STYLE, BoardGrid } from './BoardGrid';

/** Rows of the board that stand below each other, by their index. */
type Group = readonly number[];

/** Every word has a row of its own. The rows stand in as many columns as fill the free area best. */
export class WordPerlineGrid extends BoardGrid {
  /** The number of columns was given, and stays. */
  manualUpdateGrid = false;
  private readonly placeholderSize: Size;

  constructor(field: readonly string[]) {
    super(field);
    this.placeholderSize = this.placeholders[0]?.[0]?.getContentSize() ?? { width: 0, height: 0 };
  }

  override updateGrid(area: Rect): void {
    if (this.manualUpdateGrid) return;
    const groups = this.calculateColumns(area);
    if (groups) this.updatePlaceholders(groups);
  }

  override setColumnsAmount(amount: number): void {
    this.manualUpdateGrid = true;
    this.updatePlaceholders(this.divideByColumn(Math.min(amount, this.field.length)));
  }

  /** Of two splits that fit equally well, the one with fewer columns. */
  private calculateColumns({ width, height }: Rect): Group[] | undefined {
    let bestFit = 0;
    let best: Group[] | undefined;
    for (let columns = 1; columns <= this.field.length; columns++) {
      const groups = this.divideByColumn(columns);
      const size = this.calcColumnsSize(groups);
      const fit = Math.min(width / size.width, height / size.height);
      if (fit <= bestFit) continue;
      bestFit = fit;
      best = groups;
    }
    return best;
  }

  /** The first columns are longer by one where the rows don't come out even. */
  private divideByColumn(columns: number): Group[] {
    const rows = this.field.length;
    const groups: Group[] = [];
    for (let start = 0, column = 0; column < columns; column++) {
      const length = Math.floor(rows / columns) + (column < rows % columns ? 1 : 0);
      groups.push(Array.from({ length }, (_, index) => start + index));
      start += length;
    }
    return groups;
  }

  private calcGroupWidth(group: Group): number {
    const longest = Math.max(...group.map((row) => this.field[row]!.length));
    return longest * (this.placeholderSize.width + BOARD_STYLE.Letter.offset) - BOARD_STYLE.Letter.offset;
  }

  private calcColumnsSize(groups: readonly Group[]): Size {
    const { minSpaceX, minSpaceY } = BOARD_STYLE;
    const width = groups.reduce((sum, group) => sum + this.calcGroupWidth(group) + minSpaceX, -minSpaceX);
    const rows = Math.max(...groups.map(({ length }) => length));
    return { width, height: rows * (this.placeholderSize.height + minSpaceY) - minSpaceY };
  }

  private updatePlaceholders(groups: readonly Group[]): void {
    const { width, height } = this.placeholderSize;
    const { minSpaceX, minSpaceY, Letter } = BOARD_STYLE;
    const size = this.calcColumnsSize(groups);
    let left = 0;
    for (const group of groups) {
      for (const [place, row] of group.entries()) {
        const y = size.height - place * (height + minSpaceY) - height / 2;
        for (let column = 0; column < this.field[row]!.length; column++) {
          this.placeCell(row, column, left + column * (width + Letter.offset) + width / 2, y);
        }
      }
      left += this.calcGroupWidth(group) + minSpaceX;
    }
    this.setContentSize(size);
  }
}
