/*
 * Checks how nodes behave in a tree and on the stage: the order of life-cycle calls, clean-up,
 * scene changes, transforms, alignment and inherited colour. The tests share one director, and
 * each begins with a new running scene, so a node added to that scene enters at once. Frames are
 * advanced by hand through `mainLoop`. What nodes tell the outside is watched by spies on the
 * shared `hooks` object, which are taken off after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DelayTime } from '../actions';
import { hooks } from '../hooks';
import { director } from './Director';
import { Node } from './Node';
import { Scene } from './Scene';

let scene: Scene;
beforeEach(() => {
  scene = new Scene();
  // This also takes the last test's scene off the stage and cleans it up.
  director.runScene(scene);
});
afterEach(() => {
  vi.restoreAllMocks();
});

function add(parent: Node, name: string): Node {
  const node = new Node();
  parent.addChild(node, 0, name);
  return node;
}

/** R with C1 (with G) and C2. */
function tree(): { root: Node; seen: string[]; see: (node: Node) => void } {
  const root = new Node();
  root.name = 'R';
  add(add(root, 'C1'), 'G');
  add(root, 'C2');
  const seen: string[] = [];
  return { root, seen, see: (node) => seen.push(node.name) };
}

test('life-cycle callbacks reach deeper levels first and the last sibling first', () => {
  const { root, seen } = tree();
  const other = new Node();
  other.name = 'B';
  for (const node of [root, other, ...root.children, root.children[0]!.children[0]!]) {
    // Replaces the method without calling the original: these nodes never entered a scene, and
    // only the order counts here.
    node.onExit = () => seen.push(node.name);
  }
  Node._performRecursive(root, Node._stateCallbackType.onExit);
  // The order by levels, R, C1, C2, G, read backwards. `splice(0)` hands over the list and empties
  // it for the next walk.
  expect(seen.splice(0)).toEqual(['G', 'C2', 'C1', 'R']);
  Node._performRecursive([root, other], Node._stateCallbackType.onExit);
  expect(seen.splice(0)).toEqual(['G', 'C2', 'C1', 'B', 'R']);
  // A walk inside a walk must not touch the outer one's nodes.
  root.children[1]!.onExit = () => Node._performRecursive([other], Node._stateCallbackType.onExit);
  // C2 now starts a walk over B instead of noting its own name, so B stands in C2's place and the
  // outer walk goes on with C1.
  Node._performRecursive(root, Node._stateCallbackType.onExit);
  expect(seen).toEqual(['G', 'B', 'C1', 'R']);
  expect(Node._performing).toBe(0);
});

test('subtree visits go from the root or from the leaves', () => {
  const { root, seen, see } = tree();
  Node.PerformRecursive(root, see);
  // Each parent comes before its children and the last child first; the walk from the leaves is
  // the exact reverse.
  expect(seen.splice(0)).toEqual(['R', 'C2', 'C1', 'G']);
  Node.PerformRecursiveFromLeaves(root, see);
  expect(seen.splice(0)).toEqual(['G', 'C1', 'C2', 'R']);
  // Refusing C1 leaves out its whole subtree: G would pass the test itself but is not reached.
  Node.PerformRecursiveFromLeaves(root, see, (node) => node.name !== 'C1');
  expect(seen).toEqual(['C2', 'R']);
});

test('a node that enters or leaves with its parent already on stage hears of both steps', () => {
  const calls: string[] = [];
  class Spy extends Node {
    override onEnter() {
      super.onEnter();
      calls.push('enter');
      // The new child has another name, so it adds no child of its own and the building stops
      // there.
      if (this.children.length === 0 && this.name === 'builder') this.addChild(new Spy());
    }
    override onEnterTransitionDidFinish() {
      super.onEnterTransitionDidFinish();
      calls.push('entered');
    }
    override onExitTransitionDidStart() {
      super.onExitTransitionDidStart();
      calls.push('leave');
    }
    override onExit() {
      super.onExit();
      calls.push('left');
    }
  }
  const node = new Spy();
  scene.addChild(node);
  expect(calls.splice(0)).toEqual(['enter', 'entered']);
  node.removeFromParent(false);
  expect(calls.splice(0)).toEqual(['leave', 'left']);
  // A child that is made while its parent enters must not hear of the second step twice.
  node.name = 'builder';
  scene.addChild(node);
  // Two nodes, two steps each. A third 'entered' would mean that the child heard of the second
  // step both when it was added and with its parent.
  expect(calls.splice(0)).toEqual(['enter', 'enter', 'entered', 'entered']);
  director.runScene(new Scene());
  // The director walks the whole tree once for each step, so both nodes start to leave before
  // either has left.
  expect(calls).toEqual(['leave', 'leave', 'left', 'left']);
});

test('callbacks may add and remove nodes while a tree enters', () => {
  const entered: string[] = [];
  vi.spyOn(hooks, 'entered').mockImplementation(({ name }) => void entered.push(name));
  const window = new Node();
  window.name = 'window';
  const button = add(window, 'button');
  const shy = add(window, 'shy');
  shy.onEnter = () => {
    // The method set on the node hides the one of the class, which is therefore called through the
    // prototype.
    Node.prototype.onEnter.call(shy);
    shy.removeFromParent();
  };
  button.onEnterTransitionDidFinish = () => {
    Node.prototype.onEnterTransitionDidFinish.call(button);
    add(window, 'hint');
  };
  scene.addChild(window);
  // `shy` is gone before the second step and so is not told of. `hint` joins while `button`
  // finishes, yet comes after its parent `window`.
  expect(entered).toEqual(['button', 'window', 'hint']);
});

test('a view that fails on its way out holds up neither its own clean-up nor the next scene', () => {
  const reportError = vi.spyOn(hooks, 'reportError').mockImplementation(() => {});
  const node = add(scene, 'node');
  const fail = () => {
    throw new Error('broken view');
  };
  const cleaned = vi.fn();
  node.onExit = fail;
  node.addCleaner(fail);
  node.addCleaner(cleaned);
  const next = new Scene();
  director.runScene(next);
  // Two reports: one from `onExit`, one from the first cleaner. The second cleaner still runs, and
  // the next scene is on stage.
  expect([cleaned.mock.calls.length, next.running, reportError.mock.calls.length]).toEqual([1, true, 2]);
});

test.each(['onEnter', 'onExit'] as const)('a scene that asks for another one in its %s', (step) => {
  const [first, asked] = [new Scene(), new Scene()];
  first[step] = () => {
    Node.prototype[step].call(first);
    director.runScene(asked);
  };
  director.runScene(first);
  // Leaving `first` asks for `asked` in the middle of the change to `scene`. The director only
  // notes the wish, lets `scene` enter, and then replaces it with `asked`. In the 'onEnter' case
  // the wish already came up while `first` was entering.
  if (step === 'onExit') director.runScene(scene);
  expect(director.getRunningScene()).toBe(asked);
  expect([first, scene, asked].map(({ running, stopListeners }) => [running, stopListeners])).toEqual([
    [false, true],
    [false, true],
    [true, false],
  ]);
});

test('listeners sleep off the stage, wake up with the node and die with its clean-up', () => {
  const node = add(scene, 'node');
  const calls: number[] = [];
  const listener = node.createListener((value: number) => calls.push(value));
  const cleaned = vi.fn();
  node.addCleaner(cleaned);
  listener(1);
  node.removeTemporarily(false);
  listener(2);
  expect(cleaned).not.toHaveBeenCalled();
  scene.addChild(node);
  listener(3);
  node.removeFromParent();
  scene.addChild(node);
  listener(4);
  // 2 came while the node was off the stage and is not made up for later. 4 came after the
  // clean-up, which ended the listener for good although the node is back.
  expect(calls).toEqual([1, 3]);
  expect(cleaned).toHaveBeenCalledTimes(1);
});

test('removal with clean-up ends actions and schedules; without it both wait', () => {
  const node = add(scene, 'node');
  const finished = vi.fn();
  const update = vi.fn();
  node.runAction(new DelayTime(1).setFinalize(finished));
  node.schedule(update);
  node.removeFromParent(false);
  // Twice the length of the action, so it would have finished if it had not been waiting. A direct
  // call is not cut to the frame loop's longest step.
  director.mainLoop(2);
  expect([finished.mock.calls.length, update.mock.calls.length]).toEqual([0, 0]);
  scene.addChild(node);
  director.mainLoop(0.1);
  expect(update).toHaveBeenCalledTimes(1);
  node.removeFromParent();
  // The action has had only 0.1 of its 1 second: it is the clean-up that finalizes it.
  expect(finished).toHaveBeenCalledTimes(1);
  scene.addChild(node);
  director.mainLoop(0.1);
  expect(update).toHaveBeenCalledTimes(1);
});

test('a node keeps its place, size and turn under another parent', () => {
  const half = add(scene, 'half');
  half.setPosition(100, 50);
  half.setScale(0.5);
  half.setRotation(90);
  const other = add(scene, 'other');
  other.setPosition(-30, 7);
  const node = add(half, 'node');
  node.setContentSize(10, 20);
  node.setPosition(12, 34);
  node.setScale(2);
  const before = node.getGlobalBoundingBox();
  node.replaceParentSamePlace(other, { keepScale: true, keepRotation: true });
  // The new parent neither scales nor turns, so the node takes over what the old one did: 2 * 0.5
  // = 1, and 0 + 90 = 90.
  expect([node.scaleX, node.rotation]).toEqual([1, 90]);
  const after = node.getGlobalBoundingBox();
  for (const side of ['x', 'y', 'width', 'height'] as const) expect(after[side]).toBeCloseTo(before[side], 9);
});

test('transforms follow every ancestor, also when they are asked for between two moves', () => {
  const parent = add(scene, 'parent');
  const child = add(parent, 'child');
  child.setPosition(10, 0);
  expect(child.convertToWorldSpace()).toEqual({ x: 10, y: 0 });
  parent.setRotation(90);
  // Reading the parent's own matrix between the turn and the child's question must not hide the
  // turn from the child.
  parent.getNodeToParentTransform();
  const turned = child.convertToWorldSpace();
  expect(turned.x).toBeCloseTo(0, 9);
  // Clockwise, with y up.
  expect(turned.y).toBeCloseTo(-10, 9);
  const back = child.convertToNodeSpace(turned);
  expect(Math.hypot(back.x, back.y)).toBeCloseTo(0, 9);
});

test('hidden children keep their old transform until they are shown; protected ones do not', () => {
  const hidden = add(scene, 'hidden');
  const part = new Node();
  scene.addProtectedChild(part);
  Node.transformChildTree(scene);
  hidden.visible = false;
  part.visible = false;
  hidden.x = 5;
  part.x = 5;
  Node.transformChildTree(scene);
  // The stored matrices are compared, as the last pass over the tree left them: the hidden child
  // still has its old 0, the protected one has moved to 5.
  expect([hidden.worldTransform.tx, part.worldTransform.tx]).toEqual([0, 5]);
});

test('no touch hits a node that is scaled to nothing', () => {
  const window = add(scene, 'window');
  const button = add(window, 'button');
  button.setContentSize(100, 100);
  const touch = { getLocation: () => ({ x: 50, y: 50 }) };
  expect(button.hasTouch(touch)).toBe(true);
  // The parent is flattened, not the button. Every point would then convert to the button's 0, 0,
  // which lies inside its box, so the flat case needs its own answer.
  window.setScale(0);
  expect(button.hasTouch(touch)).toBe(false);
});

test('alignment places edges or the anchor itself', () => {
  const parent = new Node();
  parent.setContentSize(500, 300);
  const node = add(parent, 'node');
  node.setContentSize(100, 40);
  node.setAnchorPoint(0.5, 0.5);
  const place = (...rule: Parameters<Node['positionFromAlignment']>) => node.positionFromAlignment(...rule);
  // The right edge goes to 500 - 10 = 490, and the anchor lies half the width of 100 further left,
  // at 440. Without `anchor`, y is the parent's top itself.
  expect(place({ x: { align: 'right', dx: -10 }, y: { align: 'top', anchor: false } })).toEqual({
    x: 440,
    y: 300,
  });
  // An axis with no rule is centred, 500 / 2 = 250, and a plain number loses its fraction.
  expect(place({}, 7.9)).toEqual({ x: 250, y: 7 });
  const box = { x: 100, y: 100, width: 200, height: 100 };
  // Measured from the given box in place of the parent: 100 + 50 = 150 and 100 + 20 = 120.
  expect(place({ align: 'left' }, { align: 'bottom' }, { box })).toEqual({ x: 150, y: 120 });
  // From here on the layout mode is 1, which picks the second entry of a list.
  vi.spyOn(hooks, 'layoutMode').mockReturnValue(1);
  expect(
    place([
      { x: 1, y: 1 },
      { x: 2, y: 3 },
    ]),
  ).toEqual({ x: 2, y: 3 });
  expect(place({ align: 'left', anchor: 0 }, 0)).toEqual({ x: 0, y: 0 });
  // A number as `anchor` is also set on the node, so asking for a position can change it.
  expect(node.getAnchorPoint()).toEqual({ x: 0, y: 0.5 });
  const rule = { x: { align: 'left' as const }, y: 0 };
  // Without a parent there is nothing to measure against, and the rule comes back as it is.
  expect(new Node().positionFromAlignment(rule)).toMatchObject(rule);
});

test('a pulse leaves the bounding box alone', () => {
  const node = add(scene, 'node');
  node.setContentSize(100, 100);
  node.baseScale = 1;
  node.setScale(1.2);
  expect(node.getBoundingBox()).toEqual({ x: 0, y: 0, width: 100, height: 100 });
  // `getBoundingBox` sets the rest scale for a moment to measure with it, and has to put the
  // running one back.
  expect(node.scaleX).toBe(1.2);
});

test('only a real change of size is told, and a wrong position is reported but kept', () => {
  const sizeChanged = vi.spyOn(hooks, 'sizeChanged');
  const reportError = vi.spyOn(hooks, 'reportError').mockImplementation(() => {});
  const node = add(scene, 'node');
  node.setContentSize(10, 10);
  node.setContentSize({ width: 10, height: 10 });
  // The first call changes the size from 0; the second gives the same size in another form and is
  // not told.
  expect(sizeChanged).toHaveBeenCalledTimes(1);
  node.setPosition(Number.NaN, 3);
  expect(String(reportError.mock.calls[0]![0])).toContain('x = NaN, y = 3');
  expect(node.y).toBe(3);
});

test('opacity and colour reach below only the nodes that pass theirs on', () => {
  const parent = add(scene, 'parent');
  const child = add(parent, 'child');
  parent.opacity = 51;
  parent.color = { r: 255, g: 0, b: 0 };
  // Passing on is off at first, so the child shows its own full values.
  expect([child.displayedOpacity, child.displayedColor.g]).toEqual([255, 255]);
  parent.setCascadeOpacityEnabledRecursively();
  parent.setRecCascadeColorEnabled();
  child.opacity = 127.5;
  // 127.5 * 51 / 255 = 25.5, and the parent's green of 0 wipes out the child's.
  expect([child.displayedOpacity, child.displayedColor.g]).toEqual([25.5, 0]);
  child.removeFromParent(false);
  expect(child.displayedOpacity).toBe(127.5);
  // An easing that swings beyond its end would turn over in a vertex's byte.
  child.opacity = 280;
  expect(child.displayedOpacity).toBe(255);
});

test('packed bundles stand for themselves in the list of preferred ones', () => {
  vi.spyOn(hooks, 'findBundle').mockImplementation((name) =>
    name === 'icons' ? { injectTo: ['ui', 'main'], isLoaded: () => true } : undefined,
  );
  const child = add(scene, 'child');
  expect(child.getPreferredBundles()).toBe(false);
  scene.bundles = ['map', 'icons', 'dev_resources'];
  scene.preferredBundles = undefined;
  child.preferredBundles = undefined;
  // The child names no bundles, so the scene's count. 'icons' gives way to the two it is packed
  // into, 'map' is unknown to `findBundle` and stays, and 'dev_resources' is dropped.
  expect(child.getPreferredBundles()).toEqual(['map', 'ui', 'main']);
});
