import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CallFunc, director, Node, pool, Scene, Sequence, type SkeletonFile } from '#engine';
import { bundles } from '../bundles/catalogue';
import { VirtualJson } from '../bundles/VirtualJson';
import { vandrel } from '../vandrel';
import { SpineAction } from './actions/SpineAction';
import { Spine } from './Spine';

const turn = (time: number) => ({ bones: { wing: { rotate: [{ time: 0 }, { time, angle: 90 }] } } });
const FILE: SkeletonFile = {
  skeleton: { width: 200, height: 100 },
  bones: [
    { name: 'root' },
    { name: 'anchor', parent: 'root', y: -50 },
    { name: 'wing', parent: 'root' },
    { name: 'slot_hat', parent: 'root', x: 20, y: 30, scaleX: 40, scaleY: 10 },
    { name: 'slot_bare', parent: 'root' },
    { name: 'external_rays', parent: 'root' },
  ],
  skins: { default: {}, red: {} },
  animations: { fly: turn(2), land: turn(1), rays: { bones: { external_rays: {} } } },
};

let scene: Scene;
let json: VirtualJson;
const pass = (seconds: number) => {
  for (let i = 0; i < seconds * 10; i++) director.scheduler.update(0.1);
};

beforeEach(() => {
  vi.useFakeTimers();
  json = new VirtualJson('toys', 'bird_json');
  json.setJsonData(FILE);
  bundles.toys = { isLoaded: () => true, atlas: { findRegion: () => undefined } } as never;
  Object.assign(vandrel, { config: {}, resolutionScale: 1, bundleLoader: { isLoaded: () => true } });
  scene = new Scene();
  director.runScene(scene);
});
afterEach(() => {
  vi.runAllTimers();
  vi.useRealTimers();
});

function addBird(): Spine {
  const bird = new Spine(json);
  scene.addChild(bird);
  return bird;
}

test('has the size, anchor and boxes of its file, and is hidden until it plays', () => {
  const bird = addBird();
  expect(bird).toMatchObject({ width: 200, height: 100, anchorX: 0.5, anchorY: 0, visible: false });
  const boxes = Object.values(bird.slots).map(({ x, y, width, height }) => [x, y, width, height]);
  expect(boxes).toEqual([
    [120, 80, 40, 10],
    [100, 50, 0, 0],
  ]);
  const shown = vi.fn();
  bird.setStartVisibleListener(shown);
  bird.setAnimation(0, 'fly');
  bird.setAnimation(0, 'land');
  expect([bird.visible, shown.mock.calls.length]).toEqual([true, 1]);
  expect(new Spine(json).spine.data).toBe(bird.spine.data);
});

test('a bird from the pool has nothing of its last owner', () => {
  const bird = addBird();
  const ended = vi.fn();
  const finalized = vi.fn();
  bird.setAnimation(0, 'fly', true);
  bird.setAnimation(1, 'land');
  bird.setTimeScale(3);
  bird.setSkin('red');
  bird.setOpacity(10);
  bird.setScale(2);
  bird.setCompleteListener(ended);
  bird.getSlot('slot_hat')!.addChild(new Node());
  bird.runAction(new Sequence(new SpineAction(bird, 'land', 5))).setFinalize(finalized);
  pool.putInPool(bird);

  const taken = Spine.GetFromPool(json);
  expect(taken).toBe(bird);
  expect(finalized).toHaveBeenCalledOnce();
  expect(taken).toMatchObject({
    opacity: 255,
    scaleX: 1,
    visible: false,
    parent: null,
    stopListeners: false,
  });
  expect([taken.getTimeScale(), taken.getSkin(), taken.isSaveToRemove()]).toEqual([1, undefined, true]);
  expect([0, 1].map((track) => taken.getCurrentState(track))).toEqual([null, null]);
  expect(taken.slots.slot_hat!.children).toEqual([]);
  scene.addChild(taken);
  taken.setAnimation(0, 'land');
  pass(1.2);
  expect(ended).not.toHaveBeenCalled();
  expect(taken.getTimeLeft()).toBe(0);
});

test('an idle starts once, and again after another animation', () => {
  const bird = addBird();
  bird.setIdle('fly');
  const first = bird.getCurrentState();
  bird.setIdle('fly');
  expect(bird.getCurrentState()).toBe(first);
  bird.setAnimation(0, 'land');
  bird.setIdle('fly');
  expect(bird.getCurrentAnimationName()).toBe('fly');
});

test('plays backwards at its own speed, without saying that it is complete', () => {
  const bird = addBird();
  const ended = vi.fn();
  bird.setCompleteListener(ended);
  bird.setTimeScale(7);
  bird.playReverse(0, 'fly', 2);
  pass(0.5);
  expect(bird.getCurrentState()!.trackTime).toBeCloseTo(1);
  pass(0.6);
  expect(bird.getCurrentState()!.trackTime).toBe(0);
  expect(ended).not.toHaveBeenCalled();
});

test('the standard animation in place of one of its own ends with the next one', () => {
  const light = new Node();
  vandrel.StandartAnimations = {
    rays: (bird: Node) => {
      bird.addChild(light);
      return light;
    },
  } as never;
  const bird = addBird();
  bird.setAnimation(0, 'rays');
  expect([bird.visible, light.parent]).toEqual([true, bird]);
  bird.setAnimation(0, 'fly');
  expect(light.parent).toBe(null);
});

test.each([
  ['in its wanted time, then at its own speed again', 'fly', 1, 1],
  ['after its wanted time when the skeleton lacks the animation', 'dive', 1, 1],
  ['at once when nobody wanted a time for a missing one', 'dive', undefined, 0.1],
])('a played animation ends %s', (_name, animation, wanted, seconds) => {
  const bird = addBird();
  bird.setTimeScale(0.5);
  const ended = vi.fn();
  bird.runAction(bird.createAction(animation, wanted, ended));
  let passed = 0;
  for (; passed < 3 && !ended.mock.calls.length; passed += 0.1) pass(0.1);
  expect(Math.abs(passed - seconds)).toBeLessThan(0.15);
  pass(1);
  expect(ended).toHaveBeenCalledOnce();
  expect([bird.getTimeScale(), bird.getNumberOfRunningActions()]).toEqual([0.5, 0]);
  if (animation === 'dive') {
    expect(() => vi.runAllTimers()).toThrow("no animation 'dive' for json 'toys[bird_json]'");
  }
});

test('a listener for the next end alone is gone after it, with whatever it has set', () => {
  const bird = addBird();
  const later = vi.fn();
  bird.setAnimation(0, 'land', true);
  bird.setCompleteListenerOnce(() => bird.setCompleteListener(later));
  expect(bird.isSaveToRemove()).toBe(false);
  pass(3);
  expect(later).not.toHaveBeenCalled();
  bird.setCompleteListenerRemove();
  expect(bird.isSaveToRemove()).toBe(true);
  pass(1.2);
  expect(bird.parent).toBe(null);
});

test('tells which bundle is missing', () => {
  const bundleLoader = { isLoaded: () => false, deleteStack: {} };
  Object.assign(vandrel, { bundleLoader });
  expect(() => new Spine(json)).toThrow('Json toys[bird_json] bundle toys not loaded');
  expect(() => new Spine('bird.json')).toThrow("Can't find bundle for json - bird.json in bundles cache ");
});

test('a call in a sequence comes when the skeleton has had its share of the time', () => {
  const bird = addBird();
  const called = vi.fn();
  bird.runAction(new Sequence(new SpineAction(bird, 'land'), new CallFunc(called)));
  pass(0.9);
  expect(called).not.toHaveBeenCalled();
  pass(0.2);
  expect(called).toHaveBeenCalledOnce();
});
