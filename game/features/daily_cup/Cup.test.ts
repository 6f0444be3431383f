import { expect, test, vi } from 'vitest';
import { Level, LevelTypes } from '../../levels/model/Level';
import { TYPES } from '../../player/store/storageKeys';
import { signInAs, startSignedIn, userId } from '../../system/progress/testing/phones';
import { type App, type GameStart, pass, START_TIME, skip, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';
import { Cup } from './Cup';
import { listLeaderRows } from './DailyCupLeadersWindow';

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

const VETERAN = { level: 75, user: { registered: START_TIME - 8 * DAY_MS } };

const cup = () => vandrel.dailyCup!;
const listScores = () => Object.fromEntries(cup().participants.map(({ id, score }) => [id, score]));
const listPrizes = (app: App) => app.events.filter(([name]) => name.startsWith('cup_reward_'));

function join(options: GameStart = {}): App {
  const app = startGame({ ...VETERAN, ...options });
  pass(1000);
  return app;
}

function exchange(): void {
  cup().reload(true);
  pass(2000);
}

function earn(points: number): void {
  cup().addAmount(points);
  exchange();
}

function restart(app: App): void {
  app.restart();
  pass(2000);
}

function finishWith(points: number): App {
  const app = join();
  earn(points);
  // On a free screen the prize would be handed over at once.
  vandrel.focusManager.display({ focus: 'busy', action: () => {} });
  skip(3 * HOUR_MS);
  exchange();
  return app;
}

test.each([
  [75, 8, true],
  [74, 8, false],
  [75, 6, false],
  // First started on a clock that was ahead.
  [75, -30, true],
])('level %i after %i days joins a cup: %s', (level, days, isIn) => {
  join({ level, user: { registered: START_TIME - days * DAY_MS } });
  expect(cup().isRunning()).toBe(isIn);
});

test("two phones in one cup see each other's points", () => {
  const app = join();
  earn(12);
  join({ name: 'anna', servers: app.servers });
  earn(30);
  const listBest = () => cup().participants.map(({ score }) => score);
  expect(listBest()[0]).toBe(12);
  restart(app);
  expect(listBest().slice(0, 2)).toEqual([30, 12]);
});

test('points earned offline arrive after a restart, once', () => {
  const app = join();
  app.isOnline = false;
  earn(12);
  app.isOnline = true;
  restart(app);
  restart(app);
  expect([listScores()[cup().participantId], cup().score, cup().delta]).toEqual([12, 12, 0]);
});

test.each([
  ['is killed', true],
  ['goes on', false],
])('points count once when the answer to their post is lost and the app %s', (_name, isKilled) => {
  const app = join();
  const { cups } = connector.multi;
  const post = cups.postScore.bind(cups);
  vi.spyOn(cups, 'postScore').mockImplementationOnce((id, user, delta, callback) =>
    post(id, user, delta, () => isKilled || callback(false)),
  );
  earn(12);
  if (isKilled) restart(app);
  earn(5);
  exchange();
  expect([listScores()[cup().participantId], cup().score, cup().delta]).toEqual([17, 17, 0]);
});

test('a cup that the server has forgotten pays the prize of the place reached, once', () => {
  const app = finishWith(240);
  const countOwned = () =>
    JSON.stringify([vandrel.user.gold, ...[3, 24].map((id) => vandrel.boosters.getAmount(id))]);
  const before = countOwned();
  app.servers.services.cups.controls.forget.run({});
  exchange();
  expect(cup().getReward()).toBe(cup().listRewards()[2]);
  restart(app);
  app.showMap();
  pass(5000);
  expect(listPrizes(app).map(([name]) => name)).toEqual([`cup_reward_daily_${cup().start}_3`]);
  const after = countOwned();
  expect(after).not.toBe(before);
  restart(app);
  expect([cup().getReward(), countOwned()]).toEqual([undefined, after]);
});

test('older answers of the server bring back no cup whose prize was paid', () => {
  finishWith(240);
  const { id, start, participants } = cup();
  cup().receiveReward(() => {});
  const listStates = () => [cup().state, cup().getReward()];
  cup().updateCup({ time: 60_000, score: 240, participants });
  cup().updateCup({ time: 0, score: 240, participants });
  expect(listStates()).toEqual([Cup.STATE_RECEIVED, undefined]);
  vi.spyOn(connector.multi.cups, 'join').mockImplementationOnce((_name, _country, _body, callback) =>
    callback({ cupId: id, start }),
  );
  cup().next();
  exchange();
  expect(listStates()).toEqual([Cup.STATE_PENDING, undefined]);
  exchange();
  expect([cup().isRunning(), cup().id === id]).toEqual([true, false]);
});

test('a prize that was taken on another phone is not due on this one', () => {
  finishWith(240);
  const ofOtherPhone = vandrel.dataLoader.load<object>(`${TYPES.CUP}daily`);
  cup().receiveReward(() => {});
  vandrel.dataLoader.save(`${TYPES.CUP}daily`, ofOtherPhone);
  cup().load();
  expect([cup().state, cup().getReward()]).toEqual([Cup.STATE_FINISHED, undefined]);
  cup().next();
  exchange();
  expect(cup().isRunning()).toBe(true);
});

test.each([
  ['the account that has won it', true],
  ['the account of a guest who has won it', false],
])('a prize waits for %s while another one plays in a cup of its own', (_name, hasAccount) => {
  const app = hasAccount ? startSignedIn(VETERAN) : join();
  if (hasAccount) signInAs(app, 'bob');
  exchange();
  earn(200);
  if (!hasAccount) signInAs(app, 'bob');
  earn(40);
  exchange();
  expect(listScores()[cup().participantId]).toBe(240);
  vandrel.focusManager.display({ focus: 'busy', action: () => {} });
  skip(3 * HOUR_MS);
  exchange();
  const prize = cup().getReward();
  signInAs(app, 'anna');
  exchange();
  expect([cup().isRunning(), cup().score, cup().participantId]).toEqual([true, 0, userId()]);
  signInAs(app, 'bob');
  exchange();
  expect([prize, cup().getReward()]).toEqual([expect.anything(), prize]);
});

test('nobody plays in the cup that the former account was still joining', () => {
  const app = startSignedIn(VETERAN);
  cup().next();
  app.servers.faults.add({ kind: 'stall', ms: 1000, path: '/cup/join' });
  cup().reload(true);
  signInAs(app, 'anna');
  exchange();
  expect([cup().isRunning(), cup().participantId]).toEqual([true, userId()]);
});

test('the table promises the player a present only with the first point', () => {
  join();
  const findOwnPrize = () =>
    cup()
      .cupDataSource.getData()
      .find(({ data }) => data.player)!.data.prizeRewards;
  expect(findOwnPrize()).toBeUndefined();
  cup().addAmount(1);
  expect(findOwnPrize()).toBe(cup().listRewards()[cup().calcPlace()!]);
});

test('a level of the cup leaves the half-played one of the map alone, and goes on where it was left', () => {
  const player = new Player({ level: 8, user: { registered: START_TIME - 8 * DAY_MS } });
  const found = () => player.game.board.countDiscoveredWords();
  const ofCup = () => new Level(0, 7, { type: LevelTypes.DAILYCUP });
  player.opens();
  player.joins('turn');
  player.opens(ofCup());
  expect(found()).toBe(0);
  player.joins('not', 'run');
  pass(2000);
  player.restarts();
  player.opens(ofCup());
  expect(found()).toBe(2);
  player.solves();
  player.opens();
  expect([player.place, found()]).toEqual(['0.7.0', 1]);
});

test.each([0, 1, 2])('an app that is killed after %i writes of the prize pays it once', (writes) => {
  const app = finishWith(240);
  const before = vandrel.boosters.getAmount(24);
  app.dieAfterWrites(writes);
  cup().receiveReward(() => {});
  pass(2000);
  restart(app);
  app.showMap();
  pass(5000);
  expect([cup().state, vandrel.boosters.getAmount(24) - before]).toEqual([Cup.STATE_RECEIVED, 1]);
});

test.each([0, 1])('%i points win nothing, and the next cup waits for the player', (points) => {
  const app = finishWith(points);
  const { id } = cup();
  cup().addAmount(5);
  restart(app);
  expect([cup().state, cup().score]).toEqual([Cup.STATE_RECEIVED, points]);
  cup().next();
  exchange();
  expect([cup().isRunning(), cup().id === id, cup().score]).toEqual([true, false, 0]);
});

test('odd participants spoil no row, and an equal score listed earlier stays ahead', () => {
  join();
  const id = cup().participantId;
  const participants = [
    { id: 7, score: 9, name: 'W'.repeat(5000), avatar: '#game/board_png' },
    null,
    { id: 7, score: 8 },
    { id: 'b', score: 5, name: { first: 'x' }, avatar: 12 },
    { id, score: 5 },
    { id: 'c', score: 'many' },
  ];
  cup().updateCup({ time: 1000, score: 5, participants });
  const rows = cup().cupDataSource.getData();
  expect(rows.map((row) => [row.id, row.score])).toEqual([
    ['7', 9],
    ['b', 5],
    [id, 5],
    ['c', 0],
  ]);
  expect(rows.slice(0, 2).map(({ data }) => [data.name?.length, data.avatar])).toEqual([
    [100, undefined],
    [undefined, undefined],
  ]);
  expect(cup().calcPlace()).toBe(2);
});

/** What the player would be given now. */
function drawLevel(): Level {
  const play = vi.spyOn(Level, 'WantsToPlay').mockImplementation(() => {});
  cup().wantsToPlay(() => {});
  const [, wish] = play.mock.lastCall!;
  play.mockRestore();
  return wish!.level!;
}

test('at the first level of the cup its levels are real ones, move on with the score, and are no bonus levels', () => {
  join();
  const chosen = Array.from({ length: 60 }, () => {
    cup().addAmount(1);
    return drawLevel();
  });
  expect(
    chosen.every((level) => level.isDailyCup() && !level.isBonus() && Number(level.episodeNo) >= 0),
  ).toBe(true);
  expect(new Set(chosen.map((level) => level.getHumanReadableNumber())).size).toBeGreaterThan(8);
});

test('a board that was won in a cup does not come again before the next one', () => {
  const player = new Player(VETERAN);
  pass(1000);
  const won = Array.from({ length: 12 }, (_, turn) => {
    const level = drawLevel();
    player.opens(level);
    player.solves();
    if (turn === 6) restart(player.app);
    return level.getHumanReadableNumber();
  });
  expect(new Set(won).size).toBe(won.length);
  cup().startNewCup({ cupId: 'next', start: cup().start, userId: cup().participantId });
  expect(drawLevel().getHumanReadableNumber()).toBe(won[0]);
});

test('without an answer the leaders are the player alone, with dashes', () => {
  join();
  expect(listLeaderRows(undefined)).toMatchObject([
    { data: { player: true, notInTop: true, firstPlace: '-' } },
  ]);
});
