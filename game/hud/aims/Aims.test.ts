/*
 * Runs Aims on a real scene 100 wide, with a focus manager that only logs its calls into `shown`.
 * Before each test the scene, the timers and Aims are made anew, and time moves on by hand through
 * the scheduler. Covered are the choice of a target, how long its control stays shown, who is told
 * afterwards, and how quick changes merge into one text.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { director, Node, Scene } from '#engine';
import { Timeouts } from '../../core/Timeouts';
import { vandrel } from '../../vandrel';
import { type AimOptions, Aims, type TargetNode } from './Aims';

// The texts themselves need a page; what counts here is which number they show.
vi.mock('./deltaText', () => ({ createDeltaText: (text: string) => addNode(0, text) }));

let scene: Scene;
let aims: Aims;
let shown: string[];
/**
 * Goes in steps of a tenth of a second, so that a timer started by another timer gets its turn
 * too: `pass(0.8)` makes 8 updates.
 */
const pass = (seconds: number) => {
  for (let i = 0; i < seconds * 10; i++) director.scheduler.update(0.1);
};

beforeEach(() => {
  shown = [];
  scene = new Scene();
  scene.setContentSize(100, 100);
  director.runScene(scene);
  Object.assign(vandrel, {
    timeouts: new Timeouts(),
    focusManager: {
      showControlsTemporary: (name: string) => shown.push(name),
      hideControlsTemporary: (name: string) => shown.push(`no ${name}`),
    },
  });
  aims = new Aims();
});
afterEach(() => vi.useRealTimers());

function addNode(x = 0, name = ''): TargetNode {
  const node = new Node();
  node.name = name;
  node.setContentSize(10, 10);
  node.setPosition(x, 0);
  scene.addChild(node);
  return node;
}

const FAR = 500;

test.each<[name: string, targets: [x: number, options?: AimOptions][], chosen: number | 'bag']>([
  [
    'the higher priority',
    [
      [0, { priority: 2 }],
      [0, { priority: 1 }],
    ],
    0,
  ],
  ['the later one of equals', [[0], [0]], 1],
  ['one whose filter agrees', [[0], [0, { filter: () => false }]], 0],
  ['one in view', [[0], [FAR]], 0],
  ['one that can be brought into view', [[0], [FAR, { controls: 'MenuBarGoldItem' }]], 1],
  ['the treasure bag when there is none in view', [[FAR]], 'bag'],
])('a reward flies to %s', (_name, targets, chosen) => {
  const nodes = targets.map(([x, options]) => {
    const node = addNode(x);
    aims.registerTarget('hard', node, options);
    return node;
  });
  // A treasure bag is usable even out of view, but `default` is tried only after `soft` and
  // `hard`.
  const bag = addNode(FAR);
  aims.registerTarget('default', bag, { treasureBag: true });
  expect(aims.getTarget(['soft', 'hard'])).toBe(chosen === 'bag' ? bag : nodes[chosen]);
});

test('a counter stays shown until the last landing is over, and then whoever waits is told', () => {
  const counter = addNode();
  const told = vi.fn();
  aims.registerTarget('hard', counter, { controls: 'MenuBarGoldItem' });
  for (let i = 0; i < 3; i++) {
    aims.showTarget(counter);
    pass(1);
  }
  aims.whenAllHidden(told);
  expect(shown).toEqual(['MenuBarGoldItem', 'MenuBarGoldItem', 'MenuBarGoldItem']);
  // The last landing came at second 2 and holds for 1.6, so the control hides at about 3.6; this
  // stops at 3.8.
  pass(0.8);
  expect(shown.at(-1)).toBe('no MenuBarGoldItem');
  expect(told).not.toHaveBeenCalled();
  // The hide has started a further timer of 200 ms for the callback.
  pass(0.3);
  expect(told).toHaveBeenCalledOnce();
});

test('a counter that goes while it is shown leaves nobody waiting', () => {
  const counter = addNode();
  const told = vi.fn();
  aims.registerTarget('hard', counter, { controls: 'MenuBarGoldItem' });
  aims.showTarget(counter);
  aims.whenAllHidden(told);
  // Removal runs the cleaner, which cancels the pending hide, hides the control at once and starts
  // the callback's wait of 200 ms.
  counter.removeFromParent();
  pass(0.3);
  expect([shown, told.mock.calls.length]).toEqual([['MenuBarGoldItem', 'no MenuBarGoldItem'], 1]);
  expect(aims.getTarget('hard')).toBe(undefined);
});

test('a second registration is reported and changes nothing', () => {
  // The error is thrown from a timer, so it surfaces in `runAllTimers` and not in
  // `registerTarget`.
  vi.useFakeTimers();
  const counter = addNode();
  aims.registerTarget('hard', counter);
  aims.registerTarget('soft', counter);
  expect(() => vi.runAllTimers()).toThrow('target already registered as an aim');
  expect([aims.getTarget('hard'), aims.getTarget('soft')]).toEqual([counter, undefined]);
});

test.each<[name: string, deltas: Parameters<Aims['showDelta']>[0][], text: string]>([
  ['add up', [3, 5], '+8'],
  ['add up when written out', [3, '-5'], '-2'],
  ['of words replace each other', [3, 'New!'], 'New!'],
])('two quick changes %s', (_name, deltas, text) => {
  const counter = addNode();
  // The second call finds the first text still rising: `+3` is read back as 3, and `-5` counts as
  // a whole number, which gives -2.
  for (const delta of deltas) aims.showDelta(delta, counter);
  const texts = () => scene.children.filter(({ name }) => name).map(({ name }) => name);
  expect(texts()).toEqual([text]);
  pass(1);
  expect(texts()).toEqual([]);
});
