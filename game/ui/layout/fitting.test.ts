/*
 * Checks the layout helpers with real nodes on a running scene of 700 by 1300. The `vandrel`
 * fields that they read are replaced before each test by fixed values. Most expected numbers
 * follow from sizes, anchors and scales, with a node's base scale taking the place of its current
 * one.
 */
import { beforeEach, expect, test } from 'vitest';
import { director, Node, type Rect, Scene } from '#engine';
import { vandrel } from '../../vandrel';
import {
  arrangeWithMargins,
  type Box,
  fitToBox,
  HORIZONTAL,
  VERTICAL,
  wrap,
  wrapWithPadding,
} from './fitting';
import { calcBoundaries, findPosition, inflateToBoundaries } from './placement';

function node(width: number, height: number, x = 0, y = 0): Node {
  const made = new Node();
  made.setContentSize(width, height);
  made.setPosition(x, y);
  return made;
}

let scene: Scene;

beforeEach(() => {
  scene = new Scene();
  director.runScene(scene);
  scene.setContentSize(700, 1300);
  Object.assign(vandrel, {
    config: { debugMode: true },
    resolution: {
      mode: 0,
      getSceneSize: () => ({ width: 700, height: 1300 }),
      getBgSize: () => ({ width: 720, height: 1320 }),
      getSafePadding: () => ({ top: 20, right: 20, bottom: 0, left: 0 }),
    },
  });
});

/**
 * The node is 200 by 100. Into 100 by 100 the ratios are 0.5 and 1, and the smaller wins. A floor
 * of 0.8 overrides that, though the node then sticks out. A side of 0 gives a ratio of 0, which
 * falls back to the largest scale.
 */
const FITS: [name: string, box: Box, scaleX: number, scaleY: number, flipped?: boolean][] = [
  ['the tighter side decides', { width: 100, height: 100 }, 0.5, 0.5],
  ['nothing grows by itself', { width: 400, height: 400 }, 1, 1],
  ['growth is allowed', { width: 400, height: 400, maxScale: 3 }, 2, 2],
  ['a floor', { width: 100, height: 100, minScale: 0.8 }, 0.8, 0.8],
  ['a side of 0 is no limit', { width: 0, height: 50 }, 0.5, 0.5],
  ['a flipped node stays flipped', { width: 100 }, -0.5, 0.5, true],
  ['stretched', { width: 100, height: 100, stretch: true }, 0.5, 1],
];

test.each(FITS)('into a box: %s', (_name, box, scaleX, scaleY, flipped) => {
  const fitted = node(200, 100);
  if (flipped) fitted.setScale(-1, 1);
  fitToBox(fitted, box);
  expect([fitted.scaleX, fitted.scaleY]).toEqual([scaleX, scaleY]);
});

test('a column has its first node on top, a row on the left', () => {
  const nodes = [10, 10, 10].map((size) => node(size, size));
  for (const item of nodes) item.setAnchorPoint(0.5, 0.5);
  expect(arrangeWithMargins(nodes, { direction: VERTICAL, margin: 5 })).toBe(40);
  // A column is filled from below, starting with the last node: middles at 5, 20 and 35. The
  // length is 3 × 10 plus two gaps of 5, with no gap after the end.
  expect(nodes.map(({ y }) => y)).toEqual([35, 20, 5]);
  // The gap is 1 here, and the result includes the offset: 100 + 30 + 2 = 132.
  expect(arrangeWithMargins(nodes, { direction: HORIZONTAL, margin: [1, 2, 3], offset: 100 })).toBe(132);
  expect(nodes.map(({ x }) => x)).toEqual([105, 116, 127]);
  expect(arrangeWithMargins([], { margin: 5 })).toBe(0);
});

test('a node wraps what it holds, measured at rest', () => {
  const holder = node(0, 0);
  const flipped = node(100, 50, 30, 10);
  flipped.setScale(-1, 1);
  const pulsing = node(10, 10, 200, 100);
  // The base scale is what counts: at 1.2 the node would be 12 wide and the holder 182.
  pulsing.baseScale = 1;
  pulsing.setScale(1.2);
  holder.addChild(flipped);
  holder.addChild(pulsing);
  wrap(holder);
  expect(holder.getContentSize()).toEqual({ width: 180, height: 100 });
  // Both move by (-30, -10), which brings the lower left corner of the content to the origin.
  expect([flipped.x, flipped.y, pulsing.x, pulsing.y]).toEqual([0, 0, 170, 90]);
  const padded = wrapWithPadding(holder, { x: 10, top: 5 });
  expect(padded.getContentSize()).toEqual({ width: 200, height: 105 });
  // The bottom has no padding, so the holder moves only to the right.
  expect(holder.getPosition()).toEqual({ x: 10, y: 0 });
});

test('the free area: all the height first, then the width, even on both sides', () => {
  expect(calcBoundaries([])).toEqual({ x: 0, y: 0, width: 700, height: 1300 });
  const bars = [node(700, 100, 0, 1200), node(100, 300, 0, 500), node(700, 50)];
  // The bars above and below leave 50 to 1200. The one on the left takes 100 from the width, and
  // the same is given up on the right, so the area stays centred.
  const free = { x: 100, y: 50, width: 500, height: 1150 };
  expect(calcBoundaries(bars)).toEqual(free);

  const view = node(100, 100);
  view.setAnchorPoint(0.5, 0.5);
  scene.addChild(view);
  inflateToBoundaries(view, bars, { padding: 50 });
  // A padding of 50 leaves 400 by 1050. The width decides the scale of 4, and the middle of the
  // area is (350, 625).
  expect([view.x, view.y, view.scale]).toEqual([350, 625, 4]);
  expect(() => calcBoundaries([node(700, 1300)])).toThrow('Incorrect center point');
});

test('a hint stands where it likes best, else beside what it must not cover', () => {
  const obstacle = node(200, 200, 200, 200);
  const hint = node(100, 100);
  scene.addChild(obstacle);
  scene.addChild(hint);
  const place = (...preferredPositions: Rect[]) =>
    findPosition(hint, { preferredPositions, avoidNodes: [obstacle], offset: { x: 10, y: 10 } });
  const taken = { x: 250, y: 250 } as Rect;
  const free = { x: 600, y: 0 } as Rect;
  // The first wish lies on the obstacle, so the second is taken and returned as `preferred`.
  expect(place(taken, free)).toEqual({ x: 600, y: 0, preferred: free });
  // Left of the obstacle: 200 less the offset of 10 and the hint's width of 100 gives 90.
  const beside = { x: 90, y: 250, preferred: undefined };
  expect(place(taken)).toEqual(beside);
  obstacle.baseScale = 1;
  // Drawn at a tenth, the obstacle would be only 20 wide; its base scale keeps the full 200
  // reserved.
  obstacle.setScale(0.1);
  expect(place(taken), 'an obstacle that is still growing into view').toEqual(beside);
});
