import { beforeEach, expect, test, vi } from 'vitest';
import { TYPES } from '../../player/store/storageKeys';
import { collectErrors } from '../../testing/startGame';
import { levels, vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';
import type { AvailabilityRule } from './availability';
import { Level } from './Level';
import type { SyncedUser } from './User';

let player: Player;
beforeEach(() => {
  player = new Player();
});

const HERE = { gold: 70, soft: 5, channel: 'ads', registered: 1000 };
const copies: [name: string, copy: object, place: string, gold: number][] = [
  ['the whole', { episode: 1, level: 4, progress: 0, gold: 100 }, '1.4.0', 100],
  ['half a position', { episode: 1 }, '1.7.0', 70],
  ['nothing', {}, '0.7.0', 70],
  ['texts for numbers', { episode: '1', level: null, gold: '100' }, '0.7.0', 70],
  ['a level that no episode has', { level: 15, gold: -1 }, '0.7.0', 70],
  ['names of operations', { save: 1, getLevel: 1, updateInfo: 1, bindings: 1 }, '0.7.0', 70],
];
test.each(copies)('the server sends %s', (_name, copy, place, gold) => {
  const { user } = levels;
  player.isAt(0, 7);
  Object.assign(user, HERE);
  user.updateInfo(copy as SyncedUser);
  expect(player.place).toBe(place);
  expect(user).toMatchObject({ ...HERE, gold });
  user.incPhysicalLevel();
  vandrel.dataLoader.processSaveQueue();
  player.restarts();
  expect([levels.user.gold, levels.user.getHumanReadableNumber()]).toEqual([
    gold,
    user.getHumanReadableNumber(),
  ]);
});

const records: [name: string, record: object, place: string][] = [
  ['whole', { episode: 1, level: 4 }, '1.4.0'],
  ['without a level', { episode: 1 }, '1.0.0'],
  ['damaged', { episode: 'x', level: -3, progress: null }, '0.0.0'],
];
test.each(records)(
  'a record on the device that is %s gives a level that can be played',
  (_name, record, place) => {
    vandrel.dataLoader.save(TYPES.ID, { id: 'player', ...record });
    vandrel.dataLoader.processSaveQueue();
    collectErrors(() => player.restarts());
    expect(player.place).toBe(place);
    player.opens();
  },
);

const WEEK = 7 * 86400000;
const rules: [name: string, rule: AvailabilityRule, isOpen: boolean][] = [
  ['no rule', {}, true],
  ['the level before', { actualLevel: 23 }, true],
  ['the next level', { actualLevel: 24 }, false],
  ['exactly this level', { actualLevelEqual: 23 }, true],
  ['halves of an episode: the last level before a step', { level: 3 }, false],
  ['halves of an episode: the step before', { level: 2.9 }, true],
  ['switched off', { disabled: true, actualLevel: 0 }, false],
  ['too soon after the first start', { registered: '8 days' }, false],
  ['long enough after the first start', { registered: '6 days' }, true],
  ['only for newer players', { registeredDate: '2026-06-01' }, false],
  ['another game', { types: ['match3'] }, false],
  ['one of several products', { projectName: ['other', 'quillery'] }, true],
  ['a feature that is missing', { feature: 'lives' }, false],
  ['another language', { language: 'de' }, false],
  ['its own rule on this platform', { actualLevel: 1, android: { disabled: true } }, false],
  ['its own rule for the product on it', { disabled: true, 'quillery-android': { actualLevel: 2 } }, true],
];
test.each(rules)('a feature opens by rule: %s', (_name, rule, isOpen) => {
  player.isAt(1, 7);
  levels.user.registered = Date.now() - WEEK;
  expect(levels.user.checkAvailable(rule)).toBe(isOpen);
});

test('every number stands for a level that exists, always the same one', () => {
  player.isAt(1, 0);
  for (const number of [0, 14, 15, 29, 30, 31, 500]) {
    const { episodeNo, levelNo } = Level.CreateByNumber(number);
    expect(Level.CreateByNumber(number)).toMatchObject({ episodeNo, levelNo });
    expect(episodeNo).toBeLessThan(2);
    if (number < 30) expect(15 * Number(episodeNo) + levelNo).toBe(number);
  }
  expect(levels.user.getRandomLevel({ tag: 'hard', seed: 3 }).isHard()).toBe(true);
});

test('a copy of a level needs no pack, which the language chosen since may lack', () => {
  const level = new Level(1, 3, { type: 'dailycup' });
  level.setMissionTag('race');
  Object.assign(vandrel.settings, { language: 'ko' });
  expect(level.clone()).toEqual(level);
});

test.each([
  [0, [0, 1]],
  [4, [1, 4]],
  [5, [2, 5]],
  [6, [3, 6]],
  [8, [5, 8]],
  [30, [5, 30]],
  [100, [5, 100]],
])('in episode %i only earlier ones give repeated levels: from %j', (episode, [first, last]) => {
  vi.spyOn(levels.user, 'getEpisodesAmount').mockReturnValue(100);
  player.isAt(episode, 3);
  expect(levels.user.getFakeLevelsRange()).toEqual({ first, last });
});

test('a game of blocks repeats levels from its second episode on', () => {
  vi.spyOn(levels.user, 'getEpisodesAmount').mockReturnValue(100);
  vandrel.config.type = 'blocks';
  player.isAt(4, 3);
  expect(levels.user.getFakeLevelsRange()).toEqual({ first: 1, last: 4 });
});

test('a finished episode is reported with its number, and on the first days by a name of its own', () => {
  vi.spyOn(connector.metrics, 'getDaysSinceRegistration').mockReturnValue(3);
  const trackEvent = vi.spyOn(connector.conversions, 'trackEvent');
  player.isAt(0, 14);
  levels.user.incPhysicalLevel();
  const names = trackEvent.mock.calls.map(([name]) => name);
  expect([player.place, names]).toEqual(['1.0.0', ['levelup', 'levelreach1', 'd3r_level_1']]);
});

test('a start is new unless it is the last one again', () => {
  const { user } = levels;
  const starts = [user.isUniqueStart(3, 4, 1), user.isUniqueStart(3, 4, 1)];
  expect([...starts, user.isUniqueStart(3, 5, 1), user.isUniqueStart(3, 4, 1)]).toEqual([
    true,
    false,
    true,
    true,
  ]);
});

test('levels that a mission hands out leave the map where it is', () => {
  player.isAt(0, 7);
  const ofMission = new Level(1, 3);
  const mission = { logic: { getCurrentLevel: () => ofMission } };
  const spy = vi.spyOn(vandrel.missionManager, 'getRunningMissions').mockReturnValue([mission] as never);
  expect(levels.user.getCurrentLevel()).toBe(ofMission);
  levels.user.incPhysicalLevel();
  spy.mockRestore();
  expect(player.place).toBe('0.7.1');
});
