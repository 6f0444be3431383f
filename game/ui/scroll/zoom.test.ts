/*
 * Checks zooming by gesture and by action on a real scroll view with a stubbed screen scale and
 * pointer manager. createMap() builds a fresh view for each case and hands out the callbacks that
 * the zoom handler registered, so the tests call gestures directly without input events.
 */
import { expect, test } from 'vitest';
import { director, Node, Scene } from '#engine';
import { vandrel } from '../../vandrel';
import type { PointerOptions } from '../input/PointerOptions';
import { ScrollView } from './ScrollView';
import { ZoomAction, type ZoomParams } from './ZoomAction';
import { ZoomHandler, type ZoomOptions } from './ZoomHandler';

/** A map of 1000 x 1000 in a view of 400 x 400. */
function createMap(zoom: ZoomOptions = {}) {
  const gestures: PointerOptions = {};
  const create = (_: Node, options: PointerOptions) => Object.assign(gestures, options);
  // Has to precede the view: the zoom handler reads the scale and registers its callbacks while it
  // is being constructed.
  Object.assign(vandrel, { resolution: { scale: 1 }, pointerManager: { create } });
  director.runScene(new Scene());
  const content = new Node();
  content.setContentSize(1000, 1000);
  const view = new ScrollView(content, { scrollBarEnabled: false, zoom });
  director.getRunningScene()!.addChild(view);
  view.setContentSize(400, 400);
  return { view, gestures };
}

/**
 * The wheel's step shrinks with the zoom: at 0.45 it is halved, 0.45 + 0.05 = 0.5, and at 0.25 it
 * counts 0.3 times, 0.25 + 0.03 = 0.28.
 */
const steps: [
  name: string,
  from: number,
  gesture: 'onMouseZoom' | 'onPinchZoom',
  step: number,
  to: number,
][] = [
  ['the wheel', 1, 'onMouseZoom', 0.1, 1.1],
  ['the wheel, far out', 0.45, 'onMouseZoom', 0.1, 0.5],
  ['the wheel, very far out', 0.25, 'onMouseZoom', 0.1, 0.28],
  ['a pinch stops at the largest', 1.9, 'onPinchZoom', 0.5, 2],
  ['a pinch stops at the smallest', 0.25, 'onPinchZoom', -0.1, 0.2],
];

test.each(steps)('%s', (_name, from, gesture, step, to) => {
  // The default minimum of 0.8 would lift the starts at 0.45 and 0.25.
  const { view, gestures } = createMap({ minZoom: 0.2 });
  view.zoomHandler!.setZoom(from);
  gestures[gesture]!(step);
  expect(view.centerNode.scale).toBeCloseTo(to);
  view.touchZoomDisabled = true;
  gestures[gesture]!(-step);
  expect(view.zoom).toBeCloseTo(to);
});

test('zooming out at the edge uncovers nothing beside the content', () => {
  const { view, gestures } = createMap();
  view.scrollTo(ScrollView.SCROLLS.LOWER_RIGHT);
  // The zoom stops at the default minimum of 0.8, where the view shows 400 / 0.8 = 500 of the
  // content's 1000. That leaves 250 to either side of the middle.
  gestures.onPinchZoom!(-1);
  view.update(1 / 60);
  expect(view.getContainerPosition()).toEqual({ x: 250, y: -250 });
});

/**
 * The focus at x 700 lies 200 beyond the content's middle at 500, hence the last x.
 */
const actions: [name: string, params: ZoomParams, zoom: number, x: number][] = [
  ['goes beyond the limits of the player', { zoom: 3 }, 3, 0],
  ['keeps its own limit', { zoom: 3, maxZoom: 1.5 }, 1.5, 0],
  [
    'that zooms in only scrolls, where it would zoom out',
    { zoom: 0.5, direction: ZoomHandler.ZOOM_DIRECTION_IN, zoomFocus: { x: 700, y: 500 } },
    1,
    200,
  ],
];

test.each(actions)('an action %s', (_name, params, zoom, x) => {
  const { view } = createMap();
  view.runAction(new ZoomAction(1, params));
  // Two seconds in all for an action of one, so that it has also been stopped and its flag
  // lowered.
  for (let frame = 0; frame < 4; frame++) director.actionManager.update(0.5);
  expect([view.zoom, view.getContainerPosition().x, view.zoomHandler!._zoomRunning]).toEqual([
    zoom,
    x,
    false,
  ]);
});
