import { beforeEach, describe, expect, it, vi } from 'vitest';
import { director, Node, Scene } from '#engine';
import { vandrel } from '../../vandrel';
import type { PointerOptions } from '../input/PointerOptions';
import { PointerTouch } from '../input/PointerTouch';
import { ScrollAction } from './ScrollAction';
import { ScrollView, type ScrollViewOptions } from './ScrollView';
import type { ScrolledItem } from './VisibilityHandler';

const { UPPER_LEFT, LOWER_RIGHT } = ScrollView.SCROLLS;
let handlers: PointerOptions[] = [];

beforeEach(() => {
  handlers = [];
  Object.assign(vandrel, {
    pointerManager: { create: (_: Node, options: PointerOptions) => handlers.push(options) },
  });
  director.runScene(new Scene());
});

function makeView(
  content: [width: number, height: number],
  size: [width: number, height: number],
  options: ScrollViewOptions = {},
): ScrollView {
  const node = new Node();
  node.setContentSize(...content);
  const view = new ScrollView(node, { scrollBarEnabled: false, ...options });
  director.getRunningScene()!.addChild(view);
  view.setContentSize(...size);
  return view;
}

/** A finger in steps of 16 ms; gives the view's place after each of them. */
function drag(view: ScrollView, steps: readonly number[], restMs = 16): number[] {
  const at = (y: number, timestamp: number) => ({
    pointerId: 1,
    location: { x: 10, y },
    clientX: 0,
    clientY: 0,
    timestamp,
    button: 0,
  });
  const { scrollHandler } = view;
  const touch = new PointerTouch(at(100, 1000));
  scrollHandler.onTouchBegan(touch);
  let y = 100;
  let time = 1000;
  const places = steps.map((step) => {
    y += step;
    time += 16;
    touch.update(at(y, time));
    scrollHandler.onTouchMoved(touch);
    return view.getContainerPosition().y;
  });
  touch.update(at(y, time + restMs));
  scrollHandler.onTouchEnded(touch);
  return places;
}

function run(view: ScrollView, seconds: number): void {
  for (let frame = 0; frame < seconds * 60; frame++) view.update(1 / 60);
}

describe('borders', () => {
  const cases: [string, [number, number], [number, number], number[], number][] = [
    ['content wider than the view', [800, 500], [400, 600], [200, 0], ScrollView.DIR_HORIZONTAL],
    ['half a unit counts as one', [401, 100], [400, 100], [1, 0], ScrollView.DIR_HORIZONTAL],
    ['content that just fits', [400, 600], [400, 600], [0, 0], ScrollView.DIR_NONE],
    ['both ways', [800, 1000], [400, 600], [200, 200], ScrollView.DIR_BOTH],
  ];
  it.each(cases)('%s', (_, content, size, max, direction) => {
    const view = makeView(content, size);
    expect([view.max.x, view.max.y, view.min.x, view.min.y]).toEqual([...max, 0 - max[0]!, 0 - max[1]!]);
    expect(view.direction).toBe(direction);
  });
});

describe('the finger', () => {
  it('pulls the content beyond its border at half the speed, and it springs back', () => {
    const view = makeView([400, 1600], [400, 600]);
    view.scrollTo(UPPER_LEFT);
    expect(drag(view, [-40, -40])).toEqual([520, 540]);
    run(view, 1.1);
    expect(view.getContainerPosition().y).toBeCloseTo(500);
  });

  it('stops at the border without bounce', () => {
    const view = makeView([400, 1600], [400, 600], { bounceEnabled: false });
    view.scrollTo(UPPER_LEFT);
    expect(drag(view, [-40])).toEqual([500]);
  });

  const releases: [name: string, restMs: number, way: number][] = [
    ['lifted at once: 1000 units a second run 700 units', 16, 700],
    ['rested before it lifted', 440, 0],
  ];
  it.each(releases)('%s', (_, restMs, way) => {
    const view = makeView([400, 20000], [400, 600]);
    const moved = drag(view, [-20, -20, -20, -20, -20, -20], restMs).pop()!;
    run(view, 4);
    expect(view.getContainerPosition().y - moved).toBeCloseTo(way);
  });

  it('a fling over the border brakes and comes back to it', () => {
    const view = makeView([400, 1000], [400, 600]);
    drag(view, [-20, -20, -20, -20, -20, -20]);
    let farthest = 0;
    for (let frame = 0; frame < 300; frame++) {
      view.update(1 / 60);
      farthest = Math.max(farthest, view.getContainerPosition().y);
    }
    expect(farthest).toBeGreaterThan(200);
    expect(farthest).toBeLessThan(260);
    expect(view.getContainerPosition().y).toBeCloseTo(200);
  });

  it('a list that was switched off in the middle of a drag moves again later', () => {
    const view = makeView([400, 1600], [400, 600]);
    drag(view, []);
    view.scrollHandler.inTouch = true;
    view.touchScrollDisabled = true;
    view.scrollHandler.onTouchEnded(
      new PointerTouch({
        pointerId: 1,
        location: { x: 0, y: 0 },
        clientX: 0,
        clientY: 0,
        timestamp: 1,
        button: 0,
      }),
    );
    expect(view.scrollHandler.isProcessing()).toBe(false);
  });
});

describe('the wheel', () => {
  it('grows faster with each notch, and ignores notches that come too soon', () => {
    const clock = vi.spyOn(Date, 'now').mockReturnValue(10_000);
    const { scrollHandler } = makeView([400, 90_000], [400, 600]);
    const speeds = [0, 50, 120, 300, 1000].map((time) => {
      clock.mockReturnValue(10_000 + time);
      scrollHandler.handleMouseWheel(100);
      return scrollHandler.mouseWheelSpeed;
    });
    expect(speeds).toEqual([500, 500, 700, 900, 500]);
    clock.mockRestore();
  });

  it('a touchpad moves the content directly, never beyond a border', () => {
    const view = makeView([400, 800], [400, 600]);
    view.scrollHandler.handleMouseWheel(64);
    expect(view.getContainerPosition().y).toBe(64);
    view.scrollHandler.handleMouseWheel(64);
    expect(view.getContainerPosition().y).toBe(100);
  });
});

describe('scrolling to a place', () => {
  it('calls back at once without a duration, and when a new scroll ends a running one', () => {
    const view = makeView([400, 1600], [400, 600]);
    const done: string[] = [];
    view.scrollTo(undefined, 1, { callback: () => done.push('no target') });
    view.scrollTo(LOWER_RIGHT, 0, { callback: () => done.push('at once') });
    expect(view.getContainerPosition().y).toBe(-500);
    view.scrollTo(UPPER_LEFT, 1, { callback: () => done.push('cut short') });
    view.scrollTo(LOWER_RIGHT, 1, { callback: () => done.push('last') });
    expect(done).toEqual(['no target', 'at once', 'cut short']);
  });

  it('a scroll follows its easing', () => {
    const view = makeView([400, 2600], [400, 600]);
    view.scrollTo(LOWER_RIGHT);
    view.scrollTo(UPPER_LEFT, 1, { easing: (t) => t * t });
    for (let frame = 0; frame < 30; frame++) director.actionManager.update(1 / 60);
    // A quarter of the way from -1000 to 1000, give or take a frame.
    expect(Math.abs(view.getContainerPosition().y + 500)).toBeLessThan(100);
  });

  it('a jump ends the run of a fling', () => {
    const view = makeView([400, 20_000], [400, 600]);
    drag(view, [-20, -20, -20, -20]);
    view.scrollTo(UPPER_LEFT);
    run(view, 0.5);
    expect(view.getContainerPosition().y).toBe(view.max.y);
  });

  it('a box in the middle moves only as far as needed', () => {
    const view = makeView([400, 1600], [400, 600]);
    const row = new Node();
    row.setContentSize(400, 50);
    row.setPosition(0, 1200);
    view.innerContent.addChild(row);
    const { x, y } = new ScrollAction(row).calcNodeDelta(view, row, {
      visibleBox: { top: 0.4, bottom: 0.4 },
    });
    // Its top is at 450 from the centre, the box ends at 120.
    expect([x, y]).toEqual([0, 330]);
  });

  it('keeps the upper left corner when the content grows', () => {
    const view = makeView([400, 1600], [400, 600]);
    view.scrollTo(UPPER_LEFT);
    view.scrollBy({ x: 0, y: -100 });
    const shift = view.afterContainerSizeChanged({ width: 400, height: 2000 });
    expect([view.max.y - view.getContainerPosition().y, shift]).toEqual([100, { x: 0, y: 400 }]);
  });
});

describe('what is shown', () => {
  /** Ten rows, the first at the bottom; the view shows two and a half. */
  function makeList(): { view: ScrollView; rows: ScrolledItem[] } {
    const content = new Node();
    content.setContentSize(400, 1000);
    const rows = Array.from({ length: 10 }, (_, index) => {
      const row = new Node();
      row.setAnchorPoint(0.5, 0.5);
      row.setContentSize(400, 100);
      row.setPosition(200, 50 + 100 * index);
      content.addChild(row);
      return row;
    });
    const view = new ScrollView(content, { scrollBarEnabled: false });
    view.setContentSize(400, 250);
    return { view, rows };
  }

  it('rows outside the view are hidden and come back', () => {
    const { view, rows } = makeList();
    const shown = () => rows.flatMap(({ visible }, index) => (visible ? [index] : []));
    view.scrollTo(LOWER_RIGHT);
    expect(shown()).toEqual([0, 1, 2]);
    view.scrollTo(UPPER_LEFT);
    expect(shown()).toEqual([7, 8, 9]);
  });

  it.each([0, 0.5, 1])('a row that hangs on its anchor %d stays until its last edge has left', (anchor) => {
    const { view, rows } = makeList();
    const row = rows[5]!;
    row.setAnchorPoint(anchor, anchor);
    row.setContentSize(200, 50);
    row.setScale(2);
    row.setPosition(400 * anchor, 500 + 100 * anchor);
    const shownAt = [374, 376, 724, 726].map((y) => {
      view.scrollTo({ x: 200, y });
      return row.visible;
    });
    expect(shownAt).toEqual([false, true, true, false]);
  });

  it('a row is built once, and only when it is about to be seen', () => {
    const { view, rows } = makeList();
    const built: number[] = [];
    for (const [index, row] of rows.entries()) row.fill = () => void built.push(index);
    view.scrollTo(UPPER_LEFT);
    run(view, 0.1);
    view.scrollBy({ x: 0, y: -200 });
    run(view, 0.1);
    expect(built).toEqual([7, 8, 9, 5, 6]);
  });

  const docks: [name: string, dock: ScrollViewOptions['dock'], y: number][] = [
    ['at the top', true, 100],
    ['at the bottom', { toEnd: true }, -100],
  ];
  it.each(docks)('small content is pinned %s', (_, dock, y) => {
    const view = makeView([400, 300], [400, 500], { dock, direction: ScrollView.DIR_VERTICAL });
    expect(view.innerContent.y).toBe(y);
    view.afterContainerSizeChanged({ width: 400, height: 900 });
    expect(view.max.y).toBe(200);
  });
});
