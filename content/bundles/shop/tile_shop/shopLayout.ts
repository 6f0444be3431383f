import type { Node, Rect } from '#engine';
import { forMode, type ScrollView, vandrel } from '#game';

export interface GridStyle {
  /** Width of a tile of one column; the wide ones take two. */
  width: number;
  margin: number;
  /** Room for the badges that stick out. */
  padding: { x: number; y: number };
}

const UPRIGHT_COLUMNS = 2;
/** By layout: upright, square, wide. */
const MOST_ROWS = [Number.POSITIVE_INFINITY, 3, 2];
const WIDE_MODE = 2;
const WIDE_PHONE_SCALE = 1.2;
/** The tiles are drawn for an upright screen, whose units are larger. */
const SIDEWAYS_SCALE = [1, 1.1, 1.25];

function splitIntoRows(tiles: readonly Node[], width: number, margin: number): Node[][] {
  const rows: Node[][] = [];
  let room = 0;
  for (const tile of tiles) {
    if (tile.width > room) {
      rows.push([]);
      room = width;
    }
    rows[rows.length - 1]!.push(tile);
    room -= tile.width + margin;
  }
  return rows;
}

/** Rows in the order of reading, with as few columns as the layout allows. */
export function arrangeTiles(
  grid: Node,
  tiles: readonly Node[],
  { width, margin, padding }: GridStyle,
): void {
  let columns = UPRIGHT_COLUMNS;
  const split = () => splitIntoRows(tiles, columns * (width + margin) - margin, margin);
  while (split().length > forMode(MOST_ROWS)) columns++;
  const rows = split();
  const widths = rows.map((row) => row.reduce((sum, tile) => sum + tile.width + margin, -margin));
  const rowHeight = Math.max(0, ...tiles.map((tile) => tile.height));
  const height = Math.max(0, rows.length * (rowHeight + margin) - margin);
  grid.setContentSize(Math.max(0, ...widths) + 2 * padding.x, height + 2 * padding.y);
  for (const [index, row] of rows.entries()) {
    const y = grid.height - padding.y - index * (rowHeight + margin) - rowHeight / 2;
    let x = (grid.width - widths[index]!) / 2;
    for (const tile of row) {
      tile.setPosition(x + tile.width / 2, y);
      x += tile.width + margin;
    }
  }
}

export interface ScrolledParts {
  scroll: ScrollView;
  content: Node;
  grid: Node;
  notice?: Node;
}

/** An upright shop scrolls up and down, the others sideways. `free` is what title and counters leave of the screen. */
export function placeScroll(
  parts: ScrolledParts,
  free: Rect,
  decorHeight: number,
  uprightScale: number,
): void {
  const { scroll, content, grid, notice } = parts;
  const { resolution } = vandrel;
  const screen = resolution.getBgSize();
  const freeTop = free.y + free.height;
  const noticeRoom = 2 * (notice?.height ?? 0);
  if (resolution.isVertical()) {
    const bottom = Math.max(free.y, decorHeight);
    const middle = free.x + free.width / 2;
    grid.setScale(Math.min(1, free.width / grid.width) * uprightScale);
    const height = grid.height * grid.scale;
    content.setContentSize(screen.width, height + noticeRoom + bottom);
    scroll.setContentSize(screen.width, freeTop);
    grid.setPosition(middle, height / 2 + noticeRoom + bottom);
    notice?.setPosition(middle, noticeRoom / 2 + bottom);
  } else {
    const largest = resolution.mode === WIDE_MODE && connector.info.isMobile ? WIDE_PHONE_SCALE : 1;
    grid.setScale(Math.min(largest * forMode(SIDEWAYS_SCALE), (free.height - noticeRoom) / grid.height));
    const width = grid.width * grid.scale;
    const withMargins = width + screen.width - free.width;
    content.setContentSize(Math.max(withMargins, screen.width), screen.height);
    scroll.setContentSize(screen.width, screen.height);
    const x = withMargins >= screen.width ? width / 2 + free.x : content.width / 2;
    const height = grid.height * grid.scale;
    grid.setPosition(x, freeTop - height / 2);
    // Tiles may go on beyond the edge of the screen; what the player must read may not.
    notice?.setPosition(screen.width / 2, freeTop - height - noticeRoom / 2);
  }
  const safe = resolution.getSafePadding();
  scroll.setPosition(screen.width / 2 - safe.left, scroll.height / 2 - safe.bottom);
  scroll.updateInnerContent();
}
