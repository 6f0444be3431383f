import { afterEach, beforeEach, expect, test } from 'vitest';
import { hooks } from '../hooks';
import { director } from '../scene/Director';
import { Node } from '../scene/Node';
import { Scene } from '../scene/Scene';
import {
  type Action,
  ActionInterval,
  ActionManager,
  AnimateDelta,
  BezierBy,
  BezierTo,
  CallFunc,
  DelayTime,
  easeBackIn,
  easeBackInOut,
  easeBackOut,
  easeBounceOut,
  easeCubicActionOut,
  easeElasticOut,
  easeIn,
  easeInOut,
  easeOut,
  easeQuadraticActionOut,
  easeSineIn,
  easeSineInOut,
  easeSineOut,
  FadeOut,
  FadeTo,
  Hide,
  JumpBy,
  JumpTo,
  MoveBy,
  MoveTo,
  RemoveSelf,
  Repeat,
  RepeatForever,
  RotateBy,
  RotateTo,
  ScaleTo,
  Sequence,
  Spawn,
  TintTo,
} from '.';

const manager = director.actionManager;
let scene: Scene;
let node: Node;
let errors: unknown[];
const original = { ...hooks };

beforeEach(() => {
  errors = [];
  hooks.reportError = (error) => errors.push(error);
  scene = new Scene();
  director.runScene(scene);
  node = addNode(scene);
});
afterEach(() => {
  Object.assign(hooks, original);
  ActionManager.ENABLE_STACKABLE_ACTIONS = true;
  expect(errors).toEqual([]);
});

function addNode(parent: Node): Node {
  const added = new Node();
  parent.addChild(added);
  return added;
}

function place({ x, y }: Node): number[] {
  return [x, y].map((value) => Math.round(value * 1000) / 1000);
}

const looks: [name: string, action: () => Action, look: () => unknown, half: unknown, end: unknown][] = [
  ['MoveBy', () => new MoveBy(1, 100, 40), () => place(node), [60, 40], [110, 60]],
  ['MoveTo', () => new MoveTo(1, { x: 110, y: 20 }), () => place(node), [60, 20], [110, 20]],
  ['MoveTo without a position', () => new MoveTo(1), () => place(node), [5, 10], [0, 0]],
  ['JumpBy', () => new JumpBy(1, { x: 100, y: 0 }, 50, 1), () => place(node), [60, 70], [110, 20]],
  [
    'JumpTo, landing between two jumps',
    () => new JumpTo(1, { x: 0, y: 0 }, 50, 2),
    () => place(node),
    [5, 10],
    [0, 0],
  ],
  [
    'BezierBy',
    () =>
      new BezierBy(1, [
        { x: 0, y: 80 },
        { x: 80, y: 80 },
        { x: 80, y: 0 },
      ]),
    () => place(node),
    [50, 80],
    [90, 20],
  ],
  [
    'BezierTo',
    () =>
      new BezierTo(1, [
        { x: 10, y: 100 },
        { x: 90, y: 100 },
        { x: 90, y: 20 },
      ]),
    () => place(node),
    [50, 80],
    [90, 20],
  ],
  ['ScaleTo', () => new ScaleTo(1, 3, 2), () => [node.scaleX, node.scaleY], [2, 1.5], [3, 2]],
  ['FadeOut', () => new FadeOut(1), () => node.opacity, 100, 0],
  ['TintTo', () => new TintTo(1, 55, 255, 255), () => node.color.r, 155, 55],
  ['RotateBy', () => new RotateBy(1, 720), () => node.rotation, 700, 1060],
  ['RotateTo over the full turn', () => new RotateTo(1, 10), () => node.rotation, -5, 10],
  ['an easing', () => new MoveBy(1, 100, 0).easing(easeIn(2)), () => place(node), [35, 20], [110, 20]],
];

test.each(looks)('%s half-way and at its end', (_name, make, look, half, end) => {
  node.setPosition(10, 20);
  node.setOpacity(200);
  node.setRotation(340);
  const action = node.runAction(make());
  manager.update(0.5);
  expect(look()).toEqual(half);
  manager.update(0.6);
  expect(look()).toEqual(end);
  expect(action.isDone()).toBe(true);
  expect(node.getNumberOfRunningActions()).toBe(0);
});

test.each([
  ['easeIn', easeIn(2), 0.25],
  ['easeOut', easeOut(2), Math.SQRT1_2],
  ['easeInOut', easeInOut(3), 0.5],
  ['easeBackIn', easeBackIn(), -0.0877],
  ['easeBackOut', easeBackOut(), 1.0877],
  ['easeBackInOut', easeBackInOut(), 0.5],
  ['easeElasticOut', easeElasticOut(), 1.01563],
  ['easeBounceOut', easeBounceOut(), 0.76563],
  ['easeSineIn', easeSineIn(), 0.29289],
  ['easeSineOut', easeSineOut(), Math.SQRT1_2],
  ['easeSineInOut', easeSineInOut(), 0.5],
  ['easeCubicActionOut', easeCubicActionOut(), 0.875],
  ['easeQuadraticActionOut', easeQuadraticActionOut(), 0.75],
])('%s starts at 0, ends at 1 and passes its middle', (_name, easing, middle) => {
  expect(easing(0)).toBeCloseTo(0, 10);
  expect(easing(1)).toBeCloseTo(1, 10);
  expect(easing(0.5)).toBeCloseTo(middle, 4);
});

test.each([
  ['add up', true, [107, 50]],
  ['give way to the last move where actions do not stack', false, [0, 50]],
])('two moves and a layout that moves the node %s', (_, isStackable, end) => {
  ActionManager.ENABLE_STACKABLE_ACTIONS = isStackable;
  node.runAction(new MoveBy(1, 100, 0));
  node.runAction(new MoveTo(1, { x: 0, y: 50 }));
  manager.update(0.5);
  node.x += 7;
  manager.update(0.5);
  expect(place(node)).toEqual(end);
});

test('a move that changes hands in flight and meets a resize lands at its end with one finalize call', () => {
  let finalized = 0;
  const layer = addNode(scene);
  layer.setPosition(300, 200);
  const action = node.runAction(new MoveTo(1, { x: 100, y: 80 }).setFinalize(() => finalized++));
  manager.update(0.25);
  node.replaceParentSamePlace(layer);
  manager.update(0.25);
  node.stopAction(action, true);
  manager.update(1);
  expect(node.convertToWorldSpace()).toEqual({ x: 100, y: 80 });
  expect(finalized).toBe(1);
});

/** A look that lasts only as long as the action runs. */
class Lamp extends ActionInterval {
  static lit = 0;
  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    Lamp.lit++;
  }
  override update(): void {}
  override stop(): void {
    if (this.target) Lamp.lit--;
    super.stop();
  }
}

const cuts: [name: string, steps: number[], fastForward?: boolean][] = [
  ['in frames', Array(30).fill(0.1)],
  ['in one long frame', [5]],
  ['with frames that end on the seams', [1, 0, 1, 0.5]],
  ['fast-forwarded before its first frame', [], true],
  ['fast-forwarded in its first move', [0.4], true],
  ['fast-forwarded right after a call', [1.01], true],
  ['fast-forwarded in its last move', [1.6], true],
];

test.each(cuts)('a sequence %s performs every call once and ends in the same place', (_name, steps, cut) => {
  const calls: string[] = [];
  const call = (name: string) => new CallFunc((target) => calls.push(`${name} ${Math.round(target.x)}`));
  const sequence = node
    .runAction(
      new Sequence(
        call('a'),
        new MoveTo(1, { x: 10, y: 0 }),
        new Spawn(call('b'), call('c')),
        new Spawn(new MoveBy(1, 5, 0), new Lamp(0.5), call('d')),
        new RemoveSelf(),
        call('e'),
      ),
    )
    .setFinalize(() => calls.push('end'));
  for (const dt of steps) manager.update(dt);
  if (cut) node.stopAction(sequence, true);
  // The move and the lamp's neighbour begin together; the removal ends the sequence before its last call.
  const order = calls.filter((name) => !/^(d|end)/.test(name));
  expect(order).toEqual(['a 0', 'b 10', 'c 10', 'e 15']);
  expect(calls).toHaveLength(order.length + 2);
  expect(Lamp.lit).toBe(0);
  expect(node.parent).toBeNull();
});

const cutShort: [name: string, end: (running: Action) => void][] = [
  ['stopped', (running) => node.stopAction(running)],
  ['fast-forwarded', (running) => node.stopAction(running, true)],
  ['taken away with its node', () => node.removeFromParent()],
];
const lamps: [name: string, make: () => Action][] = [
  ['sequence', () => new Sequence(new Lamp(1), new Lamp(1), new Lamp(1))],
  ['spawn', () => new Spawn(new Lamp(1), new Sequence(new DelayTime(0.1), new Lamp(2)))],
  ['repeat', () => new Repeat(new Lamp(0.3), 3)],
  ['endless repeat', () => new RepeatForever(new Sequence(new Lamp(0.2), new Lamp(0.2)))],
];
test.each(lamps.flatMap(([name, make]) => cutShort.map(([how, end]) => [name, how, make, end] as const)))(
  'a %s that is %s puts back what its running child had changed, before its callback',
  (_name, _how, make, end) => {
    let lit = -1;
    const running = node.runAction(make()).setFinalize(() => (lit = Lamp.lit));
    manager.update(0.5);
    expect(Lamp.lit).toBeGreaterThan(0);
    end(running);
    expect(lit).toBe(0);
  },
);

test('a call that brings its own sequence to its end does not make the others happen twice', () => {
  const calls: string[] = [];
  const sequence = new Sequence(
    new Sequence(
      new DelayTime(1),
      new CallFunc(() => {
        calls.push('resize');
        node.stopAction(sequence, true);
      }),
    ),
    new CallFunc(() => calls.push('after')),
  );
  node.runAction(sequence.setFinalize(() => calls.push('end')));
  manager.update(1.5);
  manager.update(1.5);
  expect(calls).toEqual(['resize', 'after', 'end']);
});

test('repeats: so many rounds, without end, and at the pace of their action', () => {
  let rounds = 0;
  const round = () => new Sequence(new DelayTime(0.25), new CallFunc(() => rounds++));
  node.runAction(new Repeat(round(), 3));
  for (let i = 0; i < 20; i++) manager.update(0.1);
  expect(rounds).toBe(3);

  rounds = 0;
  const endless = node.runAction(new RepeatForever(round()));
  for (let i = 0; i < 101; i++) manager.update(0.1);
  expect(rounds).toBe(40);
  expect(endless.canFinalize()).toBe(false);
  expect(new Spawn(new FadeOut(1), endless).canFinalize()).toBe(false);
  expect(new Repeat(new FadeOut(1), 2).canFinalize()).toBe(true);
});

test('the fade of a flying amount: in, up, out', () => {
  const layer = addNode(scene);
  hooks.movingNode = () => layer;
  node.setPosition(10, 10);
  node.setVisible(false);
  node.runAction(new AnimateDelta(0.7, 0.2, 0.2, 60));
  const seen: number[][] = [];
  for (let i = 0; i < 9; i++) {
    manager.update(0.1);
    seen.push([Math.round(node.opacity), Math.round(node.y)]);
  }
  expect(seen.map(([opacity]) => opacity)).toEqual([128, 255, 255, 255, 255, 255, 255, 128, 0]);
  expect(seen[6]![1]).toBe(70);
  expect(seen[8]![1]).toBe(70);
  expect([node.parent, node.visible]).toEqual([layer, true]);
});

test('a sequence that starts itself again runs once at a time', () => {
  let rounds = 0;
  const loop: Sequence = new Sequence(
    new DelayTime(0.25),
    new CallFunc(() => {
      rounds++;
      node.runAction(loop);
    }),
  );
  node.runAction(loop);
  for (let i = 0; i < 30; i++) manager.update(0.1);
  // Three frames for the first round and two for the others, which begin in the frame that ends the one before.
  expect([rounds, node.getNumberOfRunningActions()]).toEqual([14, 1]);
  // A frame that is longer than the round must end too.
  manager.update(0.3);
  expect(node.getNumberOfRunningActions()).toBe(1);
});

test('an error ends one action, which still calls back; the others go on', () => {
  const ended: string[] = [];
  const fail = () => {
    throw new Error('broken');
  };
  node.runAction(new CallFunc(fail)).setFinalize(() => ended.push('call'));
  node.runAction(new MoveBy(1, 10, 0)).setFinalize(() => ended.push('move'));
  node.runAction(new DelayTime(0.1)).setFinalize(fail);
  addNode(scene)
    .runAction(new Hide())
    .setFinalize(() => ended.push('neighbour'));
  manager.update(0.5);
  manager.update(0.6);
  expect(ended).toEqual(['call', 'neighbour', 'move']);
  expect(errors.splice(0)).toEqual([new Error('broken'), new Error('broken')]);
});

test('callbacks may run and stop actions while the frame steps them', () => {
  const seen: string[] = [];
  const note = (name: string) => () => seen.push(name);
  node.runAction(new DelayTime(0.1)).setFinalize(() => {
    // In the same list, so in the same frame.
    node.runAction(new CallFunc(note('appended')));
    node.stopAction(victim);
  });
  const victim = node.runAction(new CallFunc(note('never'))).setFinalize(note('victim ends'));
  manager.update(0.2);
  expect(seen).toEqual(['victim ends', 'appended']);

  seen.length = 0;
  node
    .runAction(
      new CallFunc(() => {
        node.stopAllActions();
        node.runAction(new CallFunc(note('next frame')));
      }),
    )
    .setFinalize(note('first'));
  node.runAction(new FadeTo(1, 0)).setFinalize(note('second'));
  manager.update(0.2);
  expect(seen).toEqual(['first', 'second']);
  manager.update(0.2);
  expect(seen).toEqual(['first', 'second', 'next frame']);
});

test('off the scene, an action has its start but waits', () => {
  const loose = new Node();
  loose.setPosition(10, 0);
  loose.runAction(new MoveBy(1, 10, 0)).setTag(7);
  manager.update(0.5);
  expect(loose.x).toBe(10);
  scene.addChild(loose);
  manager.update(0.5);
  expect(loose.x).toBe(15);
  loose.removeTemporarily(false);
  manager.update(0.5);
  expect(loose.x).toBe(15);
  expect(loose.getActionByTag(8)).toBeNull();
  loose.stopActionByTag(7);
  expect(loose.getNumberOfRunningActions()).toBe(0);
});
