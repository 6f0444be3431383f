/*
 * Feeds made-up touches to a strip of pages and reads the position at which its model ends. `drag`
 * plays the finger, and a table gives the moves, the rest before lifting and the expected
 * position. A last test lays the pages on top of each other and checks how pages and coordinates
 * convert.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { PointerTouch } from '../../ui/input/PointerTouch';
import { VERTICAL } from '../../ui/layout/fitting';
import { PagingScroll } from '../map/PagingScroll';
import { PAGING_SCROLL_STYLE, PagingScrollView } from '../map/PagingScrollView';
import { Player } from '../testing/Player';
import { DraggedPagingScrollView } from './DraggedPagingScrollView';

// `vi.mock` is hoisted above the imports, so the factory has to load `Node` itself.
vi.mock('../map/LocationView', async () => {
  const { Node } = await import('#engine');
  class LocationView extends Node {
    isSeen = () => true;
    onShow = () => {};
    onRemove = () => this.removeFromParent();
  }
  return { LocationView, LOCATION_STYLE: {} };
});

const MODEL_PAGES = 2;

beforeEach(() => {
  new Player();
});

/** A finger that moves over the strip by so many pages, with a pause before each move. */
function drag(view: DraggedPagingScrollView, moves: [pages: number, ms: number][], restMs = 0): void {
  let time = 0;
  let x = 0;
  const touch = {
    getLastModified: () => time,
    getLocation: () => ({ x, y: 0 }),
    getPreviousLocation: () => ({ x: before, y: 0 }),
  } as PointerTouch;
  let before = 0;
  view.onTouchBegan(touch);
  for (const [pages, ms] of moves) {
    before = x;
    // The finger goes left to reach later pages; `onTouchMoved` turns the sign back.
    x -= pages * view.pageWidth;
    time += ms;
    view.onTouchMoved(touch);
  }
  time += restMs;
  view.onTouchEnded(touch);
}

/**
 * In the throw, 0.2 pages in 100 ms make 2 pages a second. Over 0.8 seconds of slowing down that
 * adds 2 × 0.8 / 2 = 0.8, so the strip ends at 1.
 */
const drags: [name: string, moves: [number, number][], restMs: number, position: number][] = [
  [
    'trembles',
    [
      [0.004, 16],
      [0.004, 16],
    ],
    0,
    0,
  ],
  [
    'moves slowly and rests',
    [
      [0.3, 300],
      [0.2, 300],
    ],
    200,
    0.5,
  ],
  [
    'throws the strip',
    [
      [0.1, 50],
      [0.1, 50],
    ],
    0,
    1,
  ],
  ['pulls beyond the first page', [[-0.5, 100]], 200, 0],
  ['throws it beyond the last', [[1.5, 100]], 0, 2],
];
test.each(drags)('a finger that %s', (_name, moves, restMs, position) => {
  const model = new PagingScroll(MODEL_PAGES);
  drag(new DraggedPagingScrollView(model), moves, restMs);
  expect(model.getCurrentPosition()).toBeCloseTo(position);
});

test('a strip of pages on top of each other moves up and down, and knows where it is', () => {
  // The style is shared by the views, so the direction is put back as soon as this one is built.
  const before = PAGING_SCROLL_STYLE.direction;
  PAGING_SCROLL_STYLE.direction = VERTICAL;
  const model = new PagingScroll(MODEL_PAGES);
  const view = new PagingScrollView(model);
  PAGING_SCROLL_STYLE.direction = before;
  model.scrollToPosition(0, 1);
  expect(view.container.getPosition()).toEqual({ x: 0, y: -view.pageHeight });
  expect(view.convertToPage({ x: 0, y: -1.5 * view.pageHeight })).toBe(1.5);
});
