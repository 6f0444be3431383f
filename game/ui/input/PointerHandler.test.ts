import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { director, Node, Scene } from '#engine';
import { EventEmitter } from '../../core/EventEmitter';
import { Timeouts } from '../../core/Timeouts';
import { vandrel } from '../../vandrel';
import { defineUiStyles } from '../styles/styles';
import { InputDispatcher } from './InputDispatcher';
import type { PointerOptions } from './PointerHandler';
import { PointerManager } from './PointerManager';
import { PointerTouch, WheelScroll } from './PointerTouch';

defineUiStyles('Button', { interactiveScale: 6 });

let dispatcher: InputDispatcher;
let scene: Scene;
let log: string[];
let sounds: string[];

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('document', { addEventListener() {} });
  vi.stubGlobal('window', { addEventListener() {} });
  scene = new Scene();
  Object.assign(scene, { movingNode: scene });
  log = [];
  sounds = [];
  Object.assign(vandrel, {
    config: {},
    timeouts: new Timeouts(),
    pointerManager: new PointerManager(),
    gameManager: new EventEmitter(),
    effects: { fire: (name: string) => sounds.push(name) },
    focusManager: Object.assign(new EventEmitter(), {
      checkEventNode: () => true,
      settleFreeFocus() {},
      display() {},
    }),
  });
  dispatcher = new InputDispatcher();
  vandrel.inputDispatcher = dispatcher;
  director.runScene(scene);
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

function addNode(options: PointerOptions, parent: Node = scene, size = 200): Node {
  const node = new Node();
  node.setContentSize(size, size);
  parent.addChild(node);
  vandrel.pointerManager.create(node, options);
  return node;
}

const note = (name: string) => () => {
  log.push(name);
  return true;
};

/** Frames run while time passes. */
function pass(ms: number): void {
  vandrel.timeouts.update(ms / 1000);
  vandrel.timeouts.update(0);
  vi.advanceTimersByTime(ms);
}

class Finger {
  static last = 0;
  readonly touch: PointerTouch;

  constructor(x: number, y: number) {
    this.touch = new PointerTouch(this.sample(x, y, ++Finger.last));
    dispatcher.dispatchTouchBegan(this.touch);
  }
  private sample(x: number, y: number, pointerId = 0) {
    return { pointerId, location: { x, y }, clientX: 0, clientY: 0, timestamp: 0, button: 0 };
  }
  moveTo(x: number, y: number): this {
    this.touch.update(this.sample(x, y));
    dispatcher.dispatchTouchMoved(this.touch);
    return this;
  }
  lift(): void {
    dispatcher.dispatchTouchEnded(this.touch);
  }
  cancel(): void {
    dispatcher.dispatchTouchCancelled(this.touch);
  }
}

const clicks = {
  onClick: note('click'),
  onLongClick: note('long'),
  onStatePressed: note('pressed'),
  onStateReleased: note('released'),
};

const ONE_FINGER: [name: string, options: PointerOptions, play: () => void, heard: string[]][] = [
  ['a tap', clicks, () => new Finger(50, 50).lift(), ['pressed', 'released', 'click']],
  [
    'a finger that trembles',
    { onClick: note('click') },
    () => new Finger(50, 50).moveTo(69, 50).lift(),
    ['click'],
  ],
  ['a finger that slips off', { onClick: note('click') }, () => new Finger(50, 50).moveTo(70, 50).lift(), []],
  [
    'a held button',
    clicks,
    () => {
      const finger = new Finger(50, 50);
      pass(400);
      finger.lift();
    },
    ['pressed', 'released', 'long'],
  ],
  [
    'a cancelled touch',
    { ...clicks, onDoubleClick: note('double') },
    () => {
      new Finger(50, 50).cancel();
      const held = new Finger(50, 50);
      pass(500);
      held.cancel();
      pass(500);
    },
    ['pressed', 'released', 'pressed', 'released'],
  ],
  [
    'a double click',
    { onClick: note('click'), onDoubleClick: note('double') },
    () => {
      new Finger(50, 50).lift();
      pass(200);
      new Finger(50, 50).lift();
      pass(400);
    },
    ['double'],
  ],
  [
    'two slow clicks where a double one is possible',
    { onClick: note('click'), onDoubleClick: note('double') },
    () => {
      new Finger(50, 50).lift();
      pass(400);
      new Finger(50, 50).lift();
      pass(200);
      log.push('wait');
      pass(200);
    },
    ['click', 'wait', 'click'],
  ],
  [
    'a long press, although the finger wanders',
    { onLongPressStart: note('start'), onLongPressEnd: note('end') },
    () => {
      const finger = new Finger(50, 50).moveTo(100, 50);
      pass(400);
      finger.lift();
    },
    ['start', 'end'],
  ],
  [
    'a drag at once, as on the wheel of letters',
    {
      instantDrag: true,
      onDragStart: note('start'),
      onDragMoveNotThrottled: (touch) => {
        log.push(String(touch.getLocationX()));
      },
      onDragEnd: note('end'),
    },
    () => new Finger(50, 50).moveTo(60, 50).moveTo(90, 50).lift(),
    ['start', '50', '60', '90', 'end'],
  ],
  [
    'a cancelled drag ends',
    { onDragStart: note('start'), onDragEnd: note('end'), onClick: note('click') },
    () => new Finger(50, 50).moveTo(90, 50).cancel(),
    ['start', 'end'],
  ],
  [
    'a drag that must be held first',
    { holdForDrag: true, onDragStart: note('start') },
    () => {
      const finger = new Finger(50, 50).moveTo(90, 50);
      log.push('too early');
      pass(300);
      finger.moveTo(91, 50);
    },
    ['too early', 'start'],
  ],
];

test.each(ONE_FINGER)('%s', (_name, options, play, heard) => {
  addNode(options);
  play();
  expect(log).toEqual(heard);
});

const SOUNDS: [name: string, options: PointerOptions, heard: string[]][] = [
  ['what sinks under the finger', {}, ['ui.button.click']],
  ['what has a sound of its own', { effect: 'select' }, ['select']],
  ['a surface that keeps its size', { interactiveScale: false }, []],
];
test.each(SOUNDS)('%s sounds once, and only when it is clicked', (_name, options, heard) => {
  const card = addNode({ onClick: note('card') });
  addNode({ onClick: note('click'), ...options }, card);
  new Finger(50, 50).moveTo(90, 50).lift();
  new Finger(50, 50).lift();
  expect(sounds).toEqual(heard);
});

test('of nested nodes the inner one is clicked; a drag takes the touch from both', () => {
  const list = addNode({ onDragStart: note('drag'), onDragEnd: note('end') });
  const row = addNode({ onClick: note('row') }, list);
  addNode({ onClick: note('button') }, row, 100);
  new Finger(50, 50).lift();
  new Finger(150, 50).lift();
  new Finger(50, 50).moveTo(50, 69).moveTo(50, 70).moveTo(50, 50).lift();
  expect(log).toEqual(['button', 'row', 'drag', 'end']);
});

test('of two neighbours only the upper one hears of a touch, also when the lower one is asked later', () => {
  addNode({ onClick: note('below') });
  const above = addNode({ onClick: note('above') });
  new Finger(50, 50).lift();
  above.setLocalZOrder(-1);
  new Finger(50, 50).lift();
  expect(log).toEqual(['above', 'below']);
});

test('a lifted node comes before a window above it, and its button before itself', () => {
  const lifted = addNode({ onClick: note('lifted') });
  addNode({ onClick: note('button') }, lifted, 100);
  addNode({ onClick: note('window') });
  lifted._setGlobalZOrder(true);
  new Finger(50, 50).lift();
  new Finger(150, 50).lift();
  expect(log).toEqual(['button', 'lifted']);
});

test('two fingers zoom, and the one that stays goes on dragging', () => {
  const zooms: number[] = [];
  const node = addNode({ onPinchZoom: (delta) => zooms.push(delta) });
  vandrel.pointerManager.create(node, { onDragStart: note('drag'), onDragEnd: note('end') });
  const one = new Finger(20, 100).moveTo(50, 100);
  const other = new Finger(100, 100);
  other.moveTo(102, 100).moveTo(150, 100);
  one.lift();
  other.moveTo(190, 100).lift();
  expect(zooms).toEqual([expect.closeTo(0.0425)]);
  expect(log).toEqual(['drag', 'end', 'drag', 'end']);
});

test('a node that follows the finger is lifted, and comes home when something else takes the screen', () => {
  let focus = '';
  const focusManager = Object.assign(new EventEmitter(), {
    checkEventNode: () => true,
    settleFreeFocus() {},
    setEventNodes() {},
    display(options: { focus: string; action(release: () => void): void }) {
      focus = options.focus;
      options.action(() => {
        log.push('free');
      });
    },
  });
  Object.defineProperty(focusManager, 'focus', { get: () => focus });
  Object.assign(vandrel, { focusManager });

  const board = addNode({});
  board.setPosition(100, 100);
  board.setScale(0.5);
  const tile = addNode({ followPointer: true, onDragEnd: note('end') }, board, 100);
  const finger = new Finger(120, 120).moveTo(140, 130);
  expect(tile.parent).not.toBe(board);
  expect(tile.convertToWorldSpace()).toEqual({ x: 120, y: 110 });

  focus = 'window';
  focusManager.trigger('changeFocus');
  finger.moveTo(300, 300).lift();
  expect(tile.parent).toBe(board);
  expect(tile.getPosition()).toEqual({ x: 40, y: 20 });
  expect(scene.children).toEqual([board]);
  expect(log).toEqual(['free', 'end']);
});

test('a handler that goes while it is held leaves nothing behind', () => {
  const node = addNode({ ...clicks, onDoubleClick: note('double'), onLongPressStart: note('long press') });
  new Finger(50, 50).lift();
  const finger = new Finger(50, 50);
  log = [];
  node.removeFromParent();
  pass(1000);
  finger.lift();
  expect(log).toEqual(['released']);
});

test('a window that is still scaled to nothing takes no taps', () => {
  const window = addNode({});
  addNode(clicks, window);
  window.setScale(0);
  new Finger(50, 50).lift();
  expect(log).toEqual([]);
});

test('a handler that fails keeps the touch from no other', () => {
  addNode({ onOuterTouch: note('outer') }, scene, 10);
  const fail = () => {
    throw new Error('broken view');
  };
  addNode({ onClick: fail, onStatePressed: fail });
  new Finger(50, 50).lift();
  expect(log).toEqual(['outer']);
  expect(() => vi.runAllTimers()).toThrow('broken view');
  vi.clearAllTimers();
});

test('a node that outlives its scene is reported once', () => {
  addNode({ onClick: note('old') }).setLocalZOrder(3);
  vi.spyOn(director, 'getRunningScene').mockReturnValue(new Scene());
  dispatcher.markHandlersDirty();
  new Finger(50, 50).lift();
  const chain = 'Node(z=3,ch=0,running) < Scene(z=0,ch=1,running)<DETACHED_SCENE,ROOT>';
  const report = `node not properly removed from scene | leaf: ${chain} | created: `;
  expect(() => vi.runAllTimers()).toThrow(report);
  dispatcher.markHandlersDirty();
  new Finger(50, 50).lift();
  vi.runAllTimers();
});

test('steps of the wheel', () => {
  const zooms: number[] = [];
  addNode({ onMouseZoom: (delta) => zooms.push(delta) });
  const turn = (...steps: number[]) => {
    for (const step of steps) dispatcher.dispatchMouseScroll(new WheelScroll({ x: 50, y: 50 }, step, 0));
    return zooms.splice(0).map((zoom) => Number(zoom.toFixed(3)));
  };
  expect(turn(5, 20, 60, 0)).toEqual([0.05, 0.1, 0.09]);
  // A worn wheel jumps back; only a fifth notch in a row means it.
  expect(turn(-400, -400, -400, -400)).toEqual([]);
  expect(turn(-400)).toEqual([-0.1]);
});
