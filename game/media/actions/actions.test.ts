import { beforeEach, expect, test } from 'vitest';
import { director, type Point, Scene, Sprite } from '#engine';
import { Shaders } from '../../ui/shaders/Shaders';
import { vandrel } from '../../vandrel';
import { CollectAnimation, type FlightPath } from './CollectAnimation';
import { Flicker } from './Flicker';
import { Glare } from './Glare';
import { MoveInArc, MoveInCircle } from './paths';

let scene: Scene;
let node: Sprite;
const pass = (seconds: number) => director.scheduler.update(seconds);
const round = ({ x, y }: Point) => [Math.round(x), Math.round(y)];

beforeEach(() => {
  scene = new Scene();
  scene.setContentSize(1000, 1000);
  director.runScene(scene);
  node = new Sprite();
  scene.addChild(node);
});

test.each<[name: string, path: FlightPath, from: Point, to: Point, control: number[]]>([
  ['up first, then across', { jump: true }, { x: 100, y: 100 }, { x: 400, y: 700 }, [100, 700]],
  ['straight', { straight: true }, { x: 100, y: 100 }, { x: 400, y: 700 }, [250, 400]],
  // From the left it bows to the right, by 1.5 of its length.
  ['towards the middle', {}, { x: 100, y: 400 }, { x: 100, y: 600 }, [400, 334]],
  ['not over the edge', {}, { x: 600, y: 100 }, { x: 600, y: 900 }, [0, -164]],
  ['to where it is already', {}, { x: 100, y: 100 }, { x: 100, y: 100 }, [100, 100]],
])('a flight bends %s', (_name, path, from, to, control) => {
  node.setPosition(from);
  const points = CollectAnimation.calc3Points(node, to, path);
  expect(points.map(round)).toEqual([round(from), control, round(to)]);
});

test.each([
  [520, 0.3],
  [1300, 0.5],
  [5200, 1],
])('a way of %d units takes %d s', (length, seconds) => {
  const points = [0, length / 4, length].map((x) => ({ x, y: 0 }));
  expect(CollectAnimation.calcDuration({ points })).toBe(seconds);
});

test('goes round a centre to an angle, or at least half round to a point', () => {
  const center = { x: 100, y: 0 };
  node.setPosition(200, 0);
  node.runAction(new MoveInArc(1, center, Math.PI / 2));
  pass(1.1);
  expect(round(node)).toEqual([100, 100]);
  node.setPosition(200, 0);
  const circle = node.runAction(new MoveInCircle(1, center, { x: 100, y: 50 }));
  expect(circle._toAngle).toBe(2.5 * Math.PI);
  pass(1.1);
  expect(round(node)).toEqual([100, 100]);
});

test('lights give the sprite its own program back, however they end', () => {
  const own = {} as never;
  const program = {} as never;
  vandrel.Shaders = { ...Shaders, getProgram: () => program, getGlareProgram: () => program };
  node.setProgramState(own);
  const flicker = node.runAction(new Flicker(1, [1, 1, 1]));
  const glare = node.runAction(new Glare(0.5).setFinalize(() => {}));
  pass(0.2);
  expect(node.programState?.program).toBe(program);
  expect(node.programState?.uniforms.get('sineTime')).toBeCloseTo(0.2);
  node.stopAction(flicker);
  expect(node.programState).toBe(own);
  node.stopAction(glare);
  node.runAction(new Glare(0.5).setFinalize(() => {}));
  pass(0.6);
  expect(node.programState).toBe(own);
});
