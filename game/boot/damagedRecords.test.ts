import { expect, test } from 'vitest';
import { collectErrors, pass, startGame } from '../testing/startGame';
import { levels, vandrel } from '../vandrel';
import type { HoseLocation } from '../words/map/HoseLocation';
import { Player } from '../words/testing/Player';

const USER = 'quillery';
const TASKS = 'pc_quillery_sync_transport';

/** What the player below has, as `look` tells it. */
const SOUND = { level: 18, map: '1.2', coins: 150, hints: 7, letters: 4, cookies: 5, nickname: 'Ann' };
const PLAYER = {
  level: SOUND.level,
  coins: SOUND.coins,
  stored: {
    quillery_boosters_counter: { 3: SOUND.hints, 24: SOUND.letters },
    quillery_cookie_jar: SOUND.cookies,
    quillery_settings: { nickname: SOUND.nickname },
  },
};

function look() {
  const { user, meta, boosters, settings } = vandrel;
  const map = meta.getSelectedLocation<HoseLocation>()!;
  return {
    level: user.getHumanReadableNumber(),
    map: `${map.stage}.${map.progress}`,
    coins: user.gold,
    hints: boosters.getAmount(3),
    letters: boosters.getAmount(24),
    cookies: levels.cookieJar.getCounterValue(),
    nickname: settings.nickname,
  };
}

/** The new text of a record, or how it comes from the old one. Undefined removes it. */
type Damage = string | ((text: string) => string | undefined);
const fields = (changed: object) => (text: string) => JSON.stringify({ ...JSON.parse(text), ...changed });
const removed = () => undefined;

interface Outcome extends Partial<typeof SOUND> {
  /** Nothing tells that the record is damaged. */
  isSilent?: true;
}

const cases: [name: string, key: string, damage: Damage, outcome?: Outcome][] = [
  ['the user record without its last character', USER, (text) => text.slice(0, -1)],
  ['the user record cut before the position', USER, (text) => text.slice(0, text.indexOf('"episode"'))],
  ['a list for the user record', USER, '[1]', { coins: 0 }],
  ['no user record', USER, removed, { coins: 0, isSilent: true }],
  ['numbers for version, id and channel', USER, fields({ version: 1, id: 5, channel: 5 })],
  ['a position that is none', USER, fields({ episode: 'x', level: -1 })],
  ['coins below 0', USER, fields({ gold: -7 }), { coins: 0 }],
  ['endless coins', USER, fields({ gold: '1e999' }), { coins: 0 }],
  ['no page of the map', 'quillery_location_stage', removed, { isSilent: true }],
  ['a page far beyond the last', 'quillery_location_stage', '9999', { isSilent: true }],
  ['a page before the first', 'quillery_location_stage', '-3'],
  ['no progress on the page', 'quillery_location_progress', removed, { isSilent: true }],
  ['a text for an amount of boosters', 'quillery_boosters_counter', fields({ 3: 'NaN' }), { hints: 0 }],
  ['a list for the offers', 'quillery_offers_data', '[28]'],
  ['a list for the chat', 'quillery_chat', '[1]'],
  ['a text for the date of the other games’ mark', 'quillery_crosspromo', '{"shownMarkDate":"x"}'],
  ['texts for the stage and the start of an offer', 'quillery_offers_data', '{"28":{"st":"x","s":"y"}}'],
  ['a record for the forces that were shown', 'quillery_forces', '{"3":true}'],
  ['cookies below 0', 'quillery_cookie_jar', '-7', { cookies: 0 }],
  ['a number for the avatar', 'quillery_settings', fields({ avatar: 3 })],
  ['a main location of a newer app', 'quillery_meta', '{"main":5}', { isSilent: true }],
  ['locations that are no record', 'quillery_meta', '{"locations":7,"extra":null}'],
  ['server flags that are no list', 'quillery_server_flags', '{"a":1}'],
  ['a number for the starts of placements', 'quillery_placements', '{"lastStarts":5}'],
  ['payments that are no lists', 'quillery_my_payments', '{"ids":5,"time":"x"}'],
  ['a subscription that is none', 'quillery_subscription', '{"android":{"tokens":5,"rewardTime":"x"}}'],
  ['a number for the country', 'quillery_country', '{"country":5}'],
  ['a text for the counters of the day', 'quillery_play_session', '"x"'],
  ['a friend who is no record', 'quillery_friends', '{"data":{"anna":5},"when":"x"}'],
  ['friend requests that are no list', 'quillery_friend_requests', '{"notProcessed":{},"processedIds":3}'],
  ['a text for a window of ads', 'quillery_ads_limits_data', '{"booster_1":"x","hard":{"watchCount":-1}}'],
  ['a record for the count of ads', 'quillery_adviews', '{}'],
  ['a batch of events that is a number', 'quillery_metrics', '{"batches":[5],"events":7}'],
  ['a text for the time of registration', 'pc_quillery_metrics', '{"registered":"x"}'],
  ['a text for the older events', 'quillery_metrics_backlog', '"x"'],
  ['a text for the connector’s older events', 'pc_quillery_metrics_backlog', '"x"'],
  ['a list for the logged predictions', 'pc_quillery_multiple_predictions_info', '[]'],
  ['a list for the channels', 'quillery_kpi_logger', '{"channels":[1]}'],
  ['a text for the earlier ids', 'quillery_ids_history', '{"ids":"x","diff":[1]}'],
  ['days of points that are no list', 'quillery_personal_best', '{"kingscup":5,"lightning":[7]}'],
  ['a text for the hits of a detector', 'quillery_fraud_detector', '{"blockedads":"x"}'],
  ['a list for the groups of tests', 'quillery_abtest', '[1]'],
  ['a score that is none', 'quillery_scoring', '{"scores":{"1d":5}}'],
  ['a text for the missions', 'quillery_missions', '"x"'],
  ['opponents that are no records', 'quillery_competition_players', '[5,{"id":{},"name":7}]'],
  ['a text for the seconds of a word', 'quillery_competition_statistics', '{"brd_l5":"x"}'],
  ['a number for the last version', 'quillery_version_checker', '{"lastVersion":5}'],
  ['a number for the frozen ad', 'quillery_ad_frozen', '5'],
  ['a list for the no-ads state', 'quillery_noads', '[]'],
  ['a list for the planned pushes', 'pc_quillery_local_pushes', '[1]'],
  ['tasks that are no list', TASKS, '{"sendTasks":5}'],
  ['old tasks that are no list', 'pc_quillery_sync', '{"sendTasks":{"users":true}}'],
  ['a number for the user id', 'pc_quillery_user_id', '123', { isSilent: true }],
  ['a record for the user id', 'pc_quillery_user_id', '{}'],
  ['a number for the session', 'pc_quillery_sync_session', '{"session":5}'],
  ['half a character in the session', 'pc_quillery_sync_session', '{"session":"a\\ud83d"}'],
  ['half a character in the user id', 'pc_quillery_user_id', '"a\\ud83d"'],
];

function startDamaged(key: string, damage: Damage) {
  const app = startGame(PLAYER);
  pass(2000);
  const { appStore } = app.phone;
  const text = typeof damage === 'string' ? damage : damage(appStore.get(key)!);
  if (text === undefined) appStore.delete(key);
  else appStore.set(key, text);
  return { app, reports: collectErrors(() => app.restart()) };
}

test.each(cases)('%s: the game starts, reports once and keeps the rest', (_, key, damage, outcome = {}) => {
  const { isSilent, ...lost } = outcome;
  const { app, reports } = startDamaged(key, damage);
  expect(reports).toEqual(isSilent ? [] : [expect.stringContaining(`broken value for key ${key}`)]);
  expect(look()).toEqual({ ...SOUND, ...lost });
  pass(2000);
  collectErrors(() => app.restart());
  expect(look()).toEqual({ ...SOUND, ...lost });
});

test('after damaged tasks everything is sent, since nobody knows which they were', () => {
  const { app } = startDamaged(TASKS, '{"sendTasks":5}');
  pass(1000);
  expect(app.requests.filter(({ body }) => body?.includes('"syncout":true'))).toHaveLength(1);
});

test("the server's copy is read as warily, and a newer app's main location goes back to it", () => {
  const app = startGame(PLAYER);
  vandrel.settings.updateInfo({ avatar: 3, nickname: 'Bea' });
  vandrel.meta.updateInfo({ main: 5, locations: null, extra: 7 });
  pass(2000);
  app.restart();
  expect([look(), vandrel.meta.getData()]).toEqual([{ ...SOUND, nickname: 'Bea' }, { main: 5 }]);
});

test('a configuration whose testers are no lists stops no start', () => {
  const app = startGame(PLAYER);
  const body = JSON.stringify({ ...connector.config, testers: { android: { ids: 5, deviceIds: {} } } });
  app.servers.faults.add({ kind: 'lie', path: '/quillery/config.json', body });
  pass(2000);
  app.restart();
  expect([look(), connector.config.testers?.android?.ids]).toEqual([SOUND, 5]);
});

test("a text among the coins of a level's save does not spoil the victory", () => {
  const player = new Player({ level: 2, coins: 100, isOnline: false });
  const { basicReward } = player.opens();
  player.joins('car');
  pass(2000);
  const { appStore } = player.app.phone;
  const key = 'quillery_game_save';
  appStore.set(key, appStore.get(key)!.replace(/(hard\\":)\d+/, '$1\\"NaN\\"'));
  player.restarts();
  expect(collectErrors(() => player.opens())).toEqual([expect.stringContaining('broken reward: hard')]);
  player.solves();
  expect(vandrel.user.gold).toBe(100 + basicReward);
});
