import { beforeEach, describe, expect, it, vi } from 'vitest';
import { director, Node, Scene, type SpriteFrame, Texture } from '#engine';
import { VERTICAL } from '../ui/layout/fitting';
import { vandrel } from '../vandrel';
import { type ProgressBarOptions, ScaledProgressBar } from './bars/ScaledProgressBar';
import { ScaledProgressBarProgressTo } from './bars/ScaledProgressBarProgressTo';
import { Chest } from './Chest';
import { Path } from './Path';

beforeEach(() => {
  vandrel.resolutionScale = 1;
  director.runScene(new Scene());
});

function frame(width: number, height: number): { getSpriteFrame(): SpriteFrame } {
  const rect = { x: 0, y: 0, width, height };
  const record = { texture: Texture.empty(width, height), rect, offset: { x: 0, y: 0 }, originalSize: rect };
  return { getSpriteFrame: () => ({ ...record, rotated: false }) };
}

/** Lets actions run for so many seconds. */
function pass(seconds: number): void {
  for (let step = 0; step < 10; step++) director.actionManager.update(seconds / 10);
}

function makeBar(options: ProgressBarOptions): ScaledProgressBar {
  const bar = new ScaledProgressBar({ background: frame(200, 40), progress: frame(30, 40), ...options });
  director.getRunningScene()!.addChild(bar);
  return bar;
}

describe('a progress bar', () => {
  const fills: [name: string, from: number, width: number][] = [
    ['nothing at 0', 0, 0],
    ['round ends at a tiny value', 1, 30],
    ['its share', 50, 100],
  ];
  it.each(fills)('shows %s', (_, from, width) => {
    const { progress } = makeBar({ from });
    expect([progress.width, progress.visible]).toEqual([width, width > 0]);
  });

  it('stretches along its new direction when it is turned', () => {
    const turned = makeBar({});
    turned.setLayout(VERTICAL);
    const upright = makeBar({ layout: VERTICAL });
    const listInsets = (bar: ScaledProgressBar) =>
      [bar.background!, bar.progress].map((part) => part.getCapInsets());
    expect(listInsets(turned)).toEqual(listInsets(upright));
  });

  it('changes colour at its thresholds', () => {
    const [red, orange, blue] = [frame(30, 40), frame(30, 40), frame(30, 40)];
    const bar = makeBar({ progressFrames: { 0: red, 30: orange, 70: blue } });
    const seen = [29, 30, 70, 100].map((value) => {
      bar.setPercentage(value);
      return [red, orange, blue].indexOf(bar.currentFrame as typeof red);
    });
    expect(seen).toEqual([0, 1, 2, 2]);
  });

  it('counts sectors, with marks up to the last one reached', () => {
    const skin = { progressFull: frame(180, 40), progressCut: frame(180, 40), delimiter: frame(6, 30) };
    const bar = makeBar({ ...skin, from: 2, to: 5 });
    expect([bar.progress.x, bar.progress.width]).toEqual([10, 72]);
    expect(bar.delimiters.map(({ x }) => x)).toEqual([46, 82]);
    bar.setPercentage(5);
    const full = makeBar({ ...skin, from: 5, to: 5 });
    expect(bar.progress.getCapInsets()).toEqual(full.progress.getCapInsets());
  });

  it('starts a new change from where the last one was stopped', () => {
    const bar = makeBar({ from: 0 });
    const done = vi.fn();
    bar.setPercentage(100, { animated: true, time: 1, easing: false, callback: done });
    pass(0.5);
    bar.setPercentage(0, { animated: true, time: 1, easing: false });
    expect([Math.round(bar.from), done.mock.calls.length]).toEqual([50, 1]);
    pass(0.5);
    expect(bar.from).toBeCloseTo(25);
  });

  it('ends where the latest call asks, also when the change that it cuts short goes on with another', () => {
    const bar = makeBar({});
    const calls: string[] = [];
    const goOn = () => {
      calls.push('first');
      bar.setPercentage(80, { animated: true, time: 2, callback: () => calls.push('second') });
    };
    bar.setPercentage(50, { animated: true, callback: goOn });
    pass(0.3);
    bar.setPercentage(20, { animated: true });
    expect(bar.getNumberOfRunningActions()).toBe(1);
    pass(3);
    expect([bar.from, calls]).toEqual([20, ['first', 'second']]);
  });

  it('says what the action is for', () => {
    expect(() => new ScaledProgressBarProgressTo(1, 2).startWithTarget(new Node())).toThrow(
      'ScaledProgressBar only',
    );
  });
});

describe('the path over the letters', () => {
  const shown = (path: Path) => path.segments.filter(({ visible }) => visible).length;
  const points = [0, 100, 200].map((x) => ({ x, y: 0 }));

  it('joins the letters and goes on to the finger', () => {
    const path = new Path({ r: 1, g: 2, b: 3 });
    const counts = points.map((point) => {
      path.push(point);
      return shown(path);
    });
    path.draw({ x: 250, y: 40 });
    counts.push(shown(path));
    path.pop();
    path.pop();
    expect([...counts, shown(path)]).toEqual([0, 1, 2, 3, 0]);
  });

  it('starts anew when a letter is joined while the last word fades', () => {
    const path = new Path({ r: 1, g: 2, b: 3 });
    director.getRunningScene()!.addChild(path);
    for (const point of points) path.push(point);
    path.animateFadeOut(1);
    pass(0.5);
    expect(path.opacity).toBeLessThan(255);
    path.push(points[1]!);
    expect([path.path, path.opacity]).toEqual([[points[1]], 255]);
  });
});

it('a chest is saved when it is new, and sent only when it has a task', () => {
  const stored = new Map<string, unknown>();
  const addSendTask = vi.fn();
  vi.stubGlobal('connector', { synchronizer: { addSendTask } });
  Object.assign(vandrel, {
    dataLoader: {
      load: (key: string) => stored.get(key),
      save: (key: string, value: unknown) => stored.set(key, value),
    },
  });
  const chest = new Chest({ storage: 'chest', serverTaskName: 'users' });
  chest.open();
  expect([stored.get('chest'), addSendTask.mock.calls.length]).toEqual([false, 1]);
  chest.save(false);
  expect([new Chest({ storage: 'chest' }).locked, addSendTask.mock.calls.length]).toEqual([true, 1]);
});
