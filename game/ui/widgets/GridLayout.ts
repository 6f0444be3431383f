import { type FrameHandle, Node, Sprite } from '#engine';

export interface GridOptions<Separator = GridSeparator> {
  columns?: number | 'auto';
  reverseRows?: boolean;
  margin?: { x?: number; y?: number };
  padding?: { left?: number; right?: number; top?: number; bottom?: number; x?: number; y?: number };
  align?: { x?: number; y?: number };
  /** The same size for every cell. */
  cell?: { width?: number; height?: number };
  separator?: { horizontal?: Separator };
  /** Lower rows lie above upper ones. */
  ascZOrder?: boolean;
  fitToBox?: { width: number; height: number };
  centerLastRow?: boolean;
}

export interface GridSeparator {
  icon: FrameHandle;
  x?: unknown;
  y?: unknown;
}

interface GridItem extends Node {
  skipSeparator?: boolean;
}

type Normalised<Separator> = Required<
  Omit<GridOptions, 'cell' | 'separator' | 'fitToBox' | 'margin' | 'padding' | 'align'>
> &
  Pick<GridOptions<Separator>, 'cell' | 'separator' | 'fitToBox'> & {
    columns: number | 'auto';
    margin: { x: number; y: number };
    padding: { left: number; right: number; top: number; bottom: number };
    align: { x: number; y: number };
  };

const MOST_AUTOMATIC_ROWS = 5;

/** Rows of a fixed number of columns; all cells of a column are equally wide, all of a row equally high. */
export class GridLayout<Separator = GridSeparator> extends Node {
  static ALIGN_CENTER = 0;
  static ALIGN_START = 1;
  static ALIGN_END = 2;

  items: Node[];
  options: Normalised<Separator>;
  /** The bottom row first. */
  rows: Node[][] = [];
  columnsWidth: number[] = [];
  rowsHeight: number[] = [];
  private readonly hasAutomaticColumns: boolean;

  constructor(items: readonly Node[] = [], options: GridOptions<Separator> = {}) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.items = items.slice();
    this.options = this.prepareOptions(options);
    this.hasAutomaticColumns = this.options.columns === 'auto';
    this.arrange();
  }

  /** For another box than before. */
  arrangeInBox(box: { width: number; height: number }): void {
    this.options.fitToBox = box;
    this.arrange();
  }

  private arrange(): void {
    if (this.options.fitToBox && this.hasAutomaticColumns) this.autoColumns();
    this.reshape();
  }

  setItems(items: readonly Node[]): void {
    this.items = items.slice();
    this.reshape(false);
  }

  reshape(cleanup?: boolean): void {
    this.removeAllChildren(cleanup);
    this.splitItemsInRows();
    this.calcCellsSize();
    this.setContentSize(this.calcContentSize());
    const { margin, padding } = this.options;
    let y = padding.bottom;
    this.rows.forEach((row, rowIndex) => {
      let x = padding.left + this.calcRowCenterOffset(row);
      row.forEach((item: GridItem, column) => {
        this.insertChild(item, x, y, column, rowIndex);
        if (column < row.length - 1 && !item.skipSeparator) this.addSeparator(x, y, column, rowIndex);
        x += this.columnsWidth[column]! + margin.x;
      });
      y += this.rowsHeight[rowIndex]! + margin.y;
    });
  }

  /** Takes the number of columns with which the grid fills the box best. */
  autoColumns(): void {
    const box = this.options.fitToBox!;
    let bestFit = 0;
    let bestColumns = 1;
    for (let rows = 1; rows <= Math.min(this.items.length, MOST_AUTOMATIC_ROWS); rows++) {
      const columns = Math.ceil(this.items.length / rows);
      this.options.columns = columns;
      this.splitItemsInRows();
      this.calcCellsSize();
      const { width, height } = this.calcContentSize();
      const fit = Math.min(box.width / width, box.height / height);
      if (fit <= bestFit) continue;
      bestFit = fit;
      bestColumns = columns;
    }
    this.options.columns = bestColumns;
  }

  prepareOptions(options: GridOptions<Separator>): Normalised<Separator> {
    const { margin, padding = {}, align } = options;
    return {
      ...options,
      columns: options.columns || 1,
      reverseRows: Boolean(options.reverseRows),
      ascZOrder: Boolean(options.ascZOrder),
      centerLastRow: Boolean(options.centerLastRow),
      margin: { x: margin?.x || 0, y: margin?.y || 0 },
      padding: {
        left: padding.left ?? padding.x ?? 0,
        right: padding.right ?? padding.x ?? 0,
        top: padding.top ?? padding.y ?? 0,
        bottom: padding.bottom ?? padding.y ?? 0,
      },
      align: { x: align?.x || GridLayout.ALIGN_CENTER, y: align?.y || GridLayout.ALIGN_CENTER },
    };
  }

  splitItemsInRows(): void {
    const columns = this.columnCount;
    this.rows = [];
    for (let start = 0; start < this.items.length; start += columns) {
      this.rows.push(this.items.slice(start, start + columns));
    }
    if (!this.options.reverseRows) this.rows.reverse();
  }

  calcCellsSize(): void {
    const { cell } = this.options;
    if (cell) {
      this.columnsWidth = new Array<number>(this.columnCount).fill(cell.width || 0);
      this.rowsHeight = this.rows.map(() => cell.height || 0);
      return;
    }
    this.columnsWidth = new Array<number>(this.columnCount).fill(0);
    this.rowsHeight = this.rows.map((row) => {
      let highest = 0;
      row.forEach((item, column) => {
        highest = Math.max(highest, item.height * Math.abs(item.scaleY));
        this.columnsWidth[column] = Math.max(this.columnsWidth[column]!, item.width * Math.abs(item.scaleX));
      });
      return highest;
    });
  }

  calcContentSize(): { width: number; height: number } {
    const { margin, padding } = this.options;
    return {
      width: length(this.columnsWidth, margin.x) + padding.left + padding.right,
      height: length(this.rowsHeight, margin.y) + padding.top + padding.bottom,
    };
  }

  calcRowCenterOffset(row: readonly Node[]): number {
    if (!this.options.centerLastRow || row.length >= this.columnsWidth.length) return 0;
    const { x } = this.options.margin;
    return (length(this.columnsWidth, x) - length(this.columnsWidth.slice(0, row.length), x)) / 2;
  }

  insertChild(item: Node, x: number, y: number, column: number, row: number): void {
    const { align, ascZOrder } = this.options;
    const anchorX = anchorOf(align.x);
    const anchorY = anchorOf(align.y);
    this.addChild(item);
    item.setAnchorPoint(anchorX, anchorY);
    item.setAlignment(x + this.columnsWidth[column]! * anchorX, y + this.rowsHeight[row]! * anchorY);
    if (ascZOrder) item.setLocalZOrder(this.rows.length - row);
  }

  addSeparator(x: number, y: number, column: number, row: number): void {
    const separator = this.options.separator?.horizontal as GridSeparator | undefined;
    if (!separator) return;
    const sprite = new Sprite(separator.icon);
    this.addChild(sprite);
    const gap = this.options.margin.x;
    const height = this.rowsHeight[row]!;
    sprite.setPosition(
      x + this.columnsWidth[column]! + (separator.x ? sprite.calculateAxis(separator.x, 'x', gap) : gap / 2),
      y + (separator.y ? sprite.calculateAxis(separator.y, 'y', height) : height / 2),
    );
  }

  protected get columnCount(): number {
    const { columns } = this.options;
    return columns === 'auto' ? 1 : columns;
  }
}

function length(sizes: readonly number[], margin: number): number {
  return sizes.reduce((sum, size) => sum + size, 0) + margin * Math.max(0, sizes.length - 1);
}

function anchorOf(align: number): number {
  if (align === GridLayout.ALIGN_START) return 0;
  return align === GridLayout.ALIGN_END ? 1 : 0.5;
}
