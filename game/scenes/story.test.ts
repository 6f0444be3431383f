import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventEmitter } from '../core/EventEmitter';
import { vandrel } from '../vandrel';
import { Dialogue } from './Dialogue';
import { LoaderScene } from './loader/LoaderScene';
import { Plot } from './stage/Plot';

beforeEach(() => {
  vi.useFakeTimers();
  let focus = 'story';
  Object.assign(vandrel, {
    persons: { getRole: () => undefined },
    settings: { language: 'pl' },
    focusManager: Object.assign(new EventEmitter(), {
      isFocused: () => true,
      getFocus: () => focus,
      take(name: string) {
        focus = name;
      },
    }),
  });
});
afterEach(() => vi.useRealTimers());

test('a dialogue goes on by itself, waits under a window, and a tap never skips a thought', () => {
  const stages = [{ text: 'one' }, { text: 'two', person: false as const }, { text: 'three' }];
  const dialogue = new Dialogue(stages, { autoClose: true });
  const seen: unknown[] = [];
  dialogue.on('changedStage', ({ text, person }) => seen.push([text, person]));
  dialogue.on('close', (isInstant: boolean) => seen.push(isInstant));
  dialogue.run();
  dialogue.next(3);
  dialogue.next();
  vi.advanceTimersByTime(3000);
  expect(seen).toEqual([
    ['one', 'hero'],
    ['two', false],
  ]);

  const { take } = vandrel.focusManager as unknown as { take(name: string): void };
  take('window');
  dialogue.next();
  take('story');
  dialogue.next(3);
  vi.advanceTimersByTime(3000);
  dialogue.next();
  expect(seen.slice(2)).toEqual([['three', 'hero'], true]);
  const closed = vi.fn();
  dialogue.close(closed);
  dialogue.finishClose();
  expect(closed).not.toHaveBeenCalled();
});

const PROGRESS: [name: string, files: [number, number][], tasks: number[], percent: number][] = [
  ['no other task: all of them are done', [[1, 2]], [], 60],
  ['one of two tasks', [[4, 4]], [1, 0], 90],
  ['nothing to load', [[0, 0]], [0], 80],
  [
    'a new attempt begins anew, the bar does not',
    [
      [3, 4],
      [1, 4],
    ],
    [1],
    80,
  ],
];

test.each(PROGRESS)('loading bar: %s', (_, files, tasks, percent) => {
  for (const name of Object.keys(LoaderScene.progress)) delete LoaderScene.progress[name];
  Object.assign(LoaderScene.progress, tasks);
  const loader: LoaderScene = Object.assign(Object.create(LoaderScene.prototype), { percent: 0 });
  for (const [loaded, count] of files) loader.onProgress(loaded, count);
  expect(loader.percent).toBe(percent);
  expect(LoaderScene.getLoadingText(true)).toBe('Slow connection, still loading...');
});

test('a new player starts in the first level, everybody else on the map', () => {
  const calls: string[] = [];
  const position = { episode: 0, level: 0 };
  class Level {
    static WantsToPlay(done: () => void, { interstitial }: { interstitial: boolean }) {
      calls.push(`play ${interstitial}`);
      done();
    }
    constructor(
      readonly episode: number,
      readonly level: number,
    ) {}
  }
  Object.assign(vandrel, {
    Level,
    GameScene: 'game scene',
    COMICSES: {},
    user: { currentPhysicalLevel: position },
    meta: {
      getMainLocationId: () => 0,
      getLocationMeta: () => ({ locationType: 'hose' }),
      getMainScene: () => 'map scene',
      gotoMainLocation: (done: () => void) => {
        calls.push('map');
        done();
      },
    },
  });
  const compound = (done: () => void, [step]: ((next: () => void) => void)[]) => step!(done);
  Object.assign(vandrel.focusManager, { compound });
  const end = () => void calls.push('end');
  expect(Plot.onStartup(undefined, true)).toEqual({
    scene: 'game scene',
    options: [{ level: new Level(0, 0) }],
  });
  Plot.onStartup(end);
  position.level = 1;
  expect(Plot.onStartup(undefined, true)).toBe('map scene');
  Plot.onStartup(end);
  expect(calls).toEqual(['play false', 'end', 'map', 'end']);
});
