import { expect, test } from 'vitest';
import { describeKingsCup } from '../../../local/destinations/kingsCup';
import { parseInterval } from '../../core/intervals';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { GuideWindow } from '../../system/prompts/GuideWindow';
import { pass, skip } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';
import { KingsCupButterfly, KingsCupStartWindow, KingsCupWindow } from '.';

const DAY = parseInterval('1 day');
const findCup = () => vandrel.missionManager.findByType(vandrel.Mission.TYPE_KINGSCUP);
const countBoosters = () => Object.values(vandrel.boosters.data).reduce((sum, amount) => sum + amount, 0);

/** On a Monday at noon. With points the player has joined. */
function startInCup(points?: number, changes: object = {}): Player {
  const player = new Player({ level: 26, coins: 500 });
  skip(DAY / 2);
  vandrel.missionManager.updateInfo([{ ...describeKingsCup(points), needStart: false, ...changes }]);
  pass(2000);
  return player;
}

/** Gives the classes of the windows, in their order. */
function closeWindows({ app }: Player): unknown[] {
  const seen: unknown[] = [];
  for (pass(2000); app.window; pass(2000)) {
    seen.push(app.window.constructor);
    app.closeWindow();
  }
  return seen;
}

function listButterflies({ game: { board } }: Player) {
  const code = KingsCupButterfly.KINGSCUP_BUTTERFLY;
  return board.listEmptyPositions().filter(({ row, column }) => board.getCode(row, column) === code);
}

function findButterflyWord({ game: { board } }: Player): string {
  const code = KingsCupButterfly.KINGSCUP_BUTTERFLY;
  return board.words.find((word) =>
    board.listWordIndexes(word).some((cell) => board.getCode(...cell) === code),
  )!;
}

test.each([
  ['at level 25 on a Monday', 25, 0, true],
  ['a level too early', 24, 0, false],
  ['on a Friday', 25, 4, false],
])('the cup invites by itself: %s', (_name, level, days, isInvited) => {
  const player = new Player({ level, stored: { quillery_missions: [] } });
  skip(days * DAY + DAY / 2);
  const seen: unknown[] = [];
  // One mission starts at a time.
  for (let visit = 0; visit < 4; visit++) {
    skip(parseInterval('10 minutes'));
    player.app.showMap();
    seen.push(...closeWindows(player));
  }
  expect(seen.filter((window) => window === KingsCupStartWindow)).toHaveLength(isInvited ? 1 : 0);
});

test('a won level joins the cup, with a present, the rules and the table', () => {
  const player = startInCup();
  player.opens();
  expect(listButterflies(player)).toEqual([]);
  player.solves();
  expect(closeWindows(player).slice(-3)).toEqual([RewardWindow, GuideWindow, KingsCupWindow]);
  const cup = findCup()!;
  expect([cup.isUnlocked(), cup.result]).toEqual([true, 0]);
  expect(cup.runningCompetition!.listBots().length).toBeGreaterThanOrEqual(20);
  // The bots run from the moment of joining, not from midnight.
  pass(5000);
  expect(cup.getSummary().place).toBe(0);
});

test('the present for joining is kept by an app that is killed before its window', () => {
  const player = startInCup();
  const before = countBoosters();
  findCup()!.logic.startCompetition();
  vandrel.dataLoader.processSaveQueue();
  pass(100);
  player.restarts();
  findCup()!.logic.startCompetition();
  expect([findCup()!.isUnlocked(), countBoosters()]).toEqual([true, before + 1]);
});

test('a word catches the butterfly once, and a kill right after it loses no mark', () => {
  const player = startInCup(0);
  player.opens();
  player.swipes(findButterflyWord(player));
  expect([player.game.rewards.kingsCup, listButterflies(player).length]).toEqual([1, 1]);
  vandrel.dataLoader.processSaveQueue();
  pass(100);
  player.restarts();
  player.opens();
  expect([player.game.rewards.kingsCup, listButterflies(player).length]).toEqual([1, 1]);
});

test('a hint catches it too; marks count when the level is won, and only then', () => {
  const player = startInCup(5);
  const game = player.opens();
  const { row, column } = listButterflies(player)[0]!;
  game.board.addHint(row, column);
  pass(1000);
  player.joins(findButterflyWord(player));
  expect(game.rewards.kingsCup).toBeGreaterThanOrEqual(2);
  vandrel.eventBus.trigger('outcome', vandrel.Game.OUTCOME_GAVEUP);
  expect(findCup()!.result).toBe(5);
  player.solves();
  const marks = game.rewards.kingsCup!;
  expect(vandrel.personalBest.getData().kingscup).toMatchObject([{ value: marks }]);
  player.restarts();
  expect(findCup()!.getSummary().points).toBe(5 + marks);
});

test('a butterfly that is caught after the end counts for nothing', () => {
  const player = startInCup(0);
  player.opens();
  skip(4 * DAY);
  player.joins(findButterflyWord(player));
  expect(player.game.rewards.kingsCup).toBeUndefined();
});

test.each([
  ['the first place', 5000, [KingsCupWindow, RewardWindow], 5],
  ['the last place', 0, [KingsCupWindow], 0],
  ['who never joined', undefined, [], 0],
])('Friday ends the cup, and pays once: %s', (_name, points, windows, boosters) => {
  const player = startInCup(points);
  const before = countBoosters();
  player.app.kill();
  skip(3.5 * DAY);
  for (const expected of [windows, []]) {
    player.restarts();
    player.app.showMap();
    const seen = closeWindows(player).filter(
      (window) => window === KingsCupWindow || window === RewardWindow,
    );
    expect([seen, countBoosters() - before, findCup()]).toEqual([expected, boosters, undefined]);
  }
});

test('damaged details are those of a cup that is not joined', () => {
  startInCup(0, { details: { unlocked: 'yes', ready: 3, start: 'noon' } });
  expect(findCup()!.logic.calcStatusInfo()).toMatchObject({ animation: 'inactive', disabled: true });
});
