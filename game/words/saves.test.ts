import { beforeEach, expect, test, vi } from 'vitest';
import { createAccount } from '../../local/host/settings';
import { TYPES } from '../player/store/storageKeys';
import { acceptConflict, findConflict, SYNC_MS, signInAs } from '../system/progress/testing/phones';
import { pass } from '../testing/startGame';
import { levels, vandrel } from '../vandrel';
import { GameSaver } from './GameSaver';
import { CookieJar } from './jar/CookieJar';
import { Player } from './testing/Player';

let player: Player;
beforeEach(() => {
  player = new Player();
});

const store = (key: string, value: unknown) => {
  vandrel.dataLoader.save(key, value);
  vandrel.dataLoader.processSaveQueue();
  player.restarts();
};

test('the ten levels that were played last are kept', () => {
  for (let level = 0; level < 12; level++) GameSaver.save({ level }, 0, level);
  GameSaver.save({ level: 'again' }, 0, 2);
  GameSaver.save({ level: 12 }, 0, 12);
  pass(2000);
  player.restarts();
  const kept = Array.from({ length: 13 }, (_, level) => GameSaver.load(0, level)).filter(Boolean);
  expect(kept).toHaveLength(10);
  expect(kept.slice(0, 2)).toEqual([{ level: 'again' }, { level: 4 }]);
});

const broken: [name: string, text: string][] = [
  ['cut off', '{"words":["ea'],
  ['no record', '7'],
];
test.each(broken)('a save that is %s is reported, and its level begins anew', (_name, text) => {
  store(TYPES.GAME_SAVE, { '0x0': text });
  player.isAt(0, 0);
  expect(() => player.opens()).toThrow('GameSaver dropped the broken save 0x0');
  pass(2000);
  player.restarts();
  player.opens();
  player.solves();
  expect(player.place).toBe('0.1.0');
});

test('a save with damaged lists still opens its level', () => {
  store(TYPES.GAME_SAVE, { '0x0': '{"words":"tea","hints":[null,[0,1]],"extra":{}}' });
  expect(player.opens().board.calcHints()).toEqual([[0, 1]]);
});

test('the fifteenth cookie pays the jar once, whenever the app ends, and the others stay in it', () => {
  store(TYPES.COOKIE_JAR, 14);
  player.opens();
  player.joins('seat', 'eat', 'eat');
  const { cookieJar } = levels;
  expect([cookieJar.getCounterValue(), cookieJar.isFull()]).toEqual([16, true]);
  const rewards = cookieJar.reset();
  expect([rewards!.received, cookieJar.reset()]).toEqual([true, undefined]);
  pass(2000);
  player.restarts();
  expect([vandrel.user.gold, levels.cookieJar.getCounterValue()]).toEqual([12, 1]);
});

const copies: [name: string, copy: unknown, cookies: number][] = [
  ['a number', 3, 3],
  ['an older record', { counterValue: 4 }, 4],
  ['an empty jar', 0, 0],
  ['nothing', undefined, 9],
  ['an empty record', {}, 9],
  ['something else', 'many', 9],
];
test.each(copies)('the jar of the server: %s', (_name, copy, cookies) => {
  store(TYPES.COOKIE_JAR, 9);
  CookieJar.UpdateInfo(copy as number);
  expect(levels.cookieJar.getCounterValue()).toBe(cookies);
  levels.cookieJar = undefined!;
  expect(CookieJar.GetInfo()).toBe(cookies);
});

test('a player without cookies sees no jar before its introduction', () => {
  vi.spyOn(vandrel.forces, 'isShown').mockReturnValue(false);
  const jar = new CookieJar();
  const onVisible = vi.spyOn(jar, 'onBecomeVisible');
  jar.setShouldRewardInCurrentLevel(true);
  expect(jar.visible).toBe(false);
  jar.incCounter();
  jar.incCounter();
  expect([jar.visible, onVisible.mock.calls.length]).toEqual([true, 1]);
});

const changed: [name: string, level: number, word: string, hints: number, coins: number][] = [
  ['with the letters that hints have opened', 3, 'spark', 2, 0],
  ['with the coins of a bonus level, which are not paid yet', 14, 'tram', 0, 4],
];
test.each(changed)(
  'a level whose puzzle has changed begins anew, %s',
  (_name, number, word, hints, coins) => {
    player.isAt(0, number);
    const { board } = player.opens();
    const hidden = board.listEmptyPositions().filter(({ row, column }) => {
      return !board.listWordIndexes(word).some(([r, c]) => r === row && c === column);
    });
    for (const { row, column } of hidden.slice(0, hints)) board.addHint(row, column);
    player.joins(word);
    const slot = GameSaver.getStoreSlot(0, number);
    const save = GameSaver.load(0, number)!;
    store(TYPES.GAME_SAVE, { [slot]: JSON.stringify({ ...save, hash: 1 }) });
    const game = player.opens();
    expect([game.board.countDiscoveredWords(), game.board.calcHints().length]).toEqual([0, hints]);
    expect(game.bonusLevelCounter?.getCoins() ?? 0).toBe(coins);
  },
);

test('cells that a save opens score no second time', () => {
  player.opens().board.addHint(2, 0);
  player.joins('east');
  const { points } = player.game.score;
  pass(2000);
  player.restarts();
  expect([player.opens().score.points, points > 0]).toEqual([points, true]);
});

test.each([
  ['on the map', true],
  ['in the middle of the level', false],
])(
  'another account that signs in %s begins its own level, and the first one finds its words',
  (_name, isOnMap) => {
    const { progress } = player.app.servers.services;
    const users = { episode: 0, level: 3, progress: 0, progressCompare: 5, gold: 100 };
    for (const name of ['anna', 'bob'])
      progress.plant(`android_${createAccount(name).userId}`, { users, locations: { progress: 3 } });
    const signIn = (name: string) => {
      signInAs(player.app, name);
      pass(SYNC_MS);
      if (findConflict(player.app)) acceptConflict(player.app);
      pass(SYNC_MS);
      return player.opens().board;
    };
    signIn('anna');
    const [first, second] = player.game.board.getUndiscoveredWords();
    player.joins(first!);
    if (isOnMap) player.restarts();
    signInAs(player.app, 'bob');
    if (!isOnMap) player.joins(second!);
    expect(signIn('bob').countDiscoveredWords()).toBe(0);
    expect(signIn('anna').getAllFoundWords()).toEqual([first]);
  },
);
