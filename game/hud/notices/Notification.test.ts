import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { director, Node, Scene } from '#engine';
import { EventEmitter } from '../../core/EventEmitter';
import { vandrel } from '../../vandrel';
import type { WordGame } from '../../words/WordGame';
import type { CountDown } from '../timers/CountDown';
import { splitLineToBlocks, splitTextToLines } from './exclamationText';
import { Notification, type NotificationOptions } from './Notification';

let shown: [string, NotificationOptions][];
let isReady: boolean;
let window: object | undefined;

vi.mock('./NotificationView', () => ({
  NotificationView: function Banner(_model: Notification, msg: string, options: NotificationOptions) {
    return Object.assign(new Node(), { ticket: { msg }, show: () => shown.push([msg, options]) });
  },
}));

beforeEach(() => {
  shown = [];
  isReady = true;
  window = undefined;
  director.runScene(Object.assign(new Scene(), { sceneComponent: { isSceneReady: () => isReady } }));
  Object.assign(vandrel, {
    allInitialized: true,
    gameModes: {},
    environment: { isLoaderScene: () => false },
    eventBus: new EventEmitter(),
    focusManager: { currentWindow: () => window },
    Game: {},
  });
});

/** Lets every banner leave in its turn. */
function waitOut(notification: Notification): string[] {
  while (notification.current) {
    notification.reset();
    notification.processQueue();
  }
  return shown.map(([msg]) => msg);
}

describe('banners', () => {
  const cases: [name: string, sent: string[], seen: string[]][] = [
    ['the oldest of four that wait is dropped', ['a', 'b', 'c', 'd', 'e'], ['a', 'c', 'd', 'e']],
    ['one that shows or waits is not repeated', ['a', 'b', 'a', 'b'], ['a', 'b']],
    ['an empty one is ignored', ['', 'a'], ['a']],
  ];
  it.each(cases)('%s', (_, sent, seen) => {
    const notification = new Notification();
    for (const msg of sent) notification.create(msg);
    expect(waitOut(notification)).toEqual(seen);
  });

  it('wait while deferred or while the scene changes, but an error does not', () => {
    const notification = new Notification();
    notification.create('later', { defer: true });
    isReady = false;
    notification.create('changing');
    expect(shown).toEqual([]);
    isReady = true;
    notification.processQueue();
    expect(waitOut(notification)).toEqual(['later', 'changing']);
    isReady = false;
    notification.create('error', { debugInfo: 'stack' });
    expect(notification.current?.msg).toBe('error');
  });

  it('take the newest progress, on the screen and while they wait', () => {
    const notification = new Notification();
    notification.create('a', { progress: { amount: 1, total: 5 } });
    notification.onUpdateProgress = vi.fn();
    notification.create('a', { progress: { amount: 1, total: 6, newAmount: 3 } });
    expect(notification.onUpdateProgress).toHaveBeenCalledWith(3, 6);
    notification.create('b', { progress: { amount: 1, total: 5, newAmount: 2 } });
    notification.create('b', { progress: { amount: 2, total: 5, newAmount: 4 } });
    waitOut(notification);
    expect(shown[1]).toEqual(['b', { progress: { amount: 1, total: 5, newAmount: 4 } }]);
  });
});

const games: [name: string, currentGame: Partial<WordGame> | undefined, seen: string[]][] = [
  ['on the map', undefined, ['goal']],
  ['in a level', {}, ['goal']],
  ['beside the clock of a bonus level', { bonusTimer: {} as CountDown }, []],
  ['over a won level', { outcome: 1 }, []],
];
test.each(games)('news %s comes, at the latest with the next scene', (_, currentGame, seen) => {
  Object.assign(vandrel.Game, { currentGame });
  const notification = new Notification();
  notification.create('goal', { isNews: true });
  expect(waitOut(notification)).toEqual(seen);
  notification.create('no coins');
  notification.forgetWaiting();
  notification.clear();
  vandrel.Game.currentGame = undefined;
  notification.processQueue();
  expect(waitOut(notification).filter((msg) => msg === 'goal')).toEqual(['goal']);
});

test('news of a finished goal comes when the last window has closed', () => {
  const notification = new Notification();
  window = {};
  notification.create('goal', { isNews: true });
  notification.create('no floats');
  expect(waitOut(notification)).toEqual(['no floats']);
  window = undefined;
  vandrel.eventBus.trigger('closeWindows');
  expect(waitOut(notification)).toEqual(['no floats', 'goal']);
});

describe('a word of praise', () => {
  const cases: [name: string, text: string, lines: string[][]][] = [
    ['is loose letters when short', 'Super!', [[...'Super!']]],
    ['has a solid middle when long', 'Congratulations', [['C', 'o', 'n', 'gratulati', 'o', 'n', 's']]],
    ['keeps a blank beside its middle', 'Ben fatto!', [['B', 'e', 'n', ' ', ' fat', 't', 'o', '!']]],
    [
      'breaks at the last blank that fits',
      'So very well done',
      [['S', 'o', ' ', 'very w', 'e', 'l', 'l'], [...'done']],
    ],
    [
      'breaks at a late blank when none fits',
      'abcdefghijklmnopqr s',
      [['a', 'b', 'c', 'defghijklmno', 'p', 'q', 'r'], ['s']],
    ],
  ];
  it.each(cases)('%s', (_, text, lines) => {
    expect(splitTextToLines(text).map(splitLineToBlocks)).toEqual(lines);
  });
});
