import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { describeKingsCup } from '../../../local/destinations/kingsCup';
import { Boosters } from '../../levels/boosters/Boosters';
import { Level, LevelTypes } from '../../levels/model/Level';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { Buyer } from '../../shop/testing/Buyer';
import { collectErrors, pass, START_TIME, skip, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';
import { calcRewardsLayout } from './calcRewardsLayout';
import { calcDayEvent, calcWeek } from './calendar';
import { generateWeek } from './generateWeek';
import type { StoredGoal } from './goalsRecord';
import { type GoalType, readGoalTypes } from './goalTypes';
import { WeeklyGoal } from './WeeklyGoal';
import { WeeklyGoalsToolbarItem } from './WeeklyGoalsToolbarItem';
import { WeeklyGoalsWindow } from './WeeklyGoalsWindow';

const [LOGIN, PURCHASE, LEVELS, WORDS, LETTER, EXTRA, HINTS, COINS, HARD] = [
  1, 2, 3, 4, 5, 6, 7, 8, 9,
] as const;
const [BUTTERFLIES, STARS, SHOVELS, CUP_LEVELS] = [10, 11, 12, 13] as const;
const DAY_MS = 86_400_000;
const HOUR_MS = 3_600_000;
const WEEK = calcWeek(new Date(START_TIME));
/** 575 points in all: the thresholds are 60, 140, 315, 450 and 575. */
const ALL_LEVELS: StoredGoal[] = Array(35).fill([LEVELS, 1, 0]);

const goals = () => vandrel.weeklyGoals!;
const hints = () => vandrel.boosters.getAmount(Boosters.TYPE_HINT);
const having = (record: object, level = 21) => ({
  level,
  coins: 1000,
  stored: { quillery_weekly_goals: { week: WEEK, goals: ALL_LEVELS, collected: 0, ...record } },
});

afterEach(() => void vi.unstubAllEnvs());

test('weeks run from Monday to Sunday by the local calendar', () => {
  const weeks = [20, 21, 27, 28].map((day) => calcWeek(new Date(2026, 11, day, 23, 30)));
  expect(weeks).toEqual([2973, 2974, 2974, 2975]);
  expect([calcDayEvent(2974, 0), calcDayEvent(2974, 6)]).toEqual([1797854400000, 1798372800000]);
});

test.each([
  ['regular', 1],
  ['ads', 0],
])('every day of a year has five goals, with monetization "%s"', (monetization, purchases) => {
  startGame({ level: 21 });
  vandrel.flags.monetization = monetization;
  for (let week = WEEK; week < WEEK + 52; week++) {
    const { days, onceTasksDays } = generateWeek(readGoalTypes(), week);
    expect(days.map((day) => day.length)).toEqual(Array(7).fill(5));
    expect(days.flat().filter(([type]) => type === PURCHASE)).toHaveLength(purchases);
    expect(days[onceTasksDays[PURCHASE]!]!.filter(([type]) => type === PURCHASE)).toHaveLength(purchases);
    expect(generateWeek(readGoalTypes(), week).days).toEqual(days);
  }
});

test.each<[string, Partial<GoalType>]>([
  ['of a missing feature', { require: 'pets' }],
  ['of a later level', { available: 'SUBSCRIPTION' }],
  ['of another kind of game', { excludeTypes: ['board'] }],
  ['without values in the language', { localizedValues: { ru: ['а'] } }],
])('a type %s is not offered', (_, rule) => {
  startGame({ level: 21 });
  expect(generateWeek([{ id: 1, name: 'ANY', ...rule }], WEEK).days.flat()).toEqual([]);
});

test('winning level 20 starts the week, and its window waits for the map', () => {
  const player = new Player(having({ week: 0, goals: [] }, 20));
  expect(goals().week).toBe(0);
  player.opens();
  player.solves();
  expect([goals().week, goals().calcProgress(LOGIN), goals().needShowStartWindow]).toEqual([WEEK, 1, true]);
  for (let turn = 0; turn < 20 && !(player.app.window instanceof WeeklyGoalsWindow); turn++) {
    if (player.app.window) player.app.closeWindow();
    pass(10_000);
  }
  expect(player.app.window).toBeInstanceOf(WeeklyGoalsWindow);
  expect(goals().needShowStartWindow).toBe(false);
});

test('a new week that the player has opened by hand does not open by itself', () => {
  startGame({ level: 21 }).showMap();
  const wantsToOpen = () => Boolean(vandrel.Placements.ENTRIES.weeklyGoals!.filter!());
  goals().needShowStartWindow = true;
  expect(wantsToOpen()).toBe(true);
  goals().displayWindow();
  expect(wantsToOpen()).toBe(false);
});

test('play moves the goals of levels, words, letters, extra words, hints and coins', () => {
  const counted = [LEVELS, WORDS, EXTRA, HINTS, COINS, HARD];
  const week = [...counted.map((type) => [type, 1, 0]), [LETTER, 1, 0, 'e'], [LETTER, 2, 0, 'e']];
  const player = new Player(having({ goals: week }));
  const announced: string[][] = [];
  vandrel.eventBus.on('discover_word', ({ letters }) => announced.push(letters));
  let levelsWon = 0;
  for (; levelsWon < 15 && !goals().calcProgress(HARD); levelsWon++) {
    const game = player.opens();
    if (!levelsWon) {
      vandrel.boosters.boosters[Boosters.TYPE_HINT]!.onPressed(() => {});
      pass(3000);
    }
    player.joins(...[...game.extra.wordsSet].slice(0, 1));
    player.solves();
    player.app.closeWindow();
  }
  expect(counted.filter((type) => !goals().calcProgress(type))).toEqual([]);
  expect(goals().calcProgress(LETTER, 'e')).toBeGreaterThan(0);
  expect(goals().calcProgress(LEVELS)).toBe(levelsWon);
  expect(goals().calcProgress(WORDS)).toBe(announced.length);
  expect(goals().calcProgress(EXTRA)).toBeLessThanOrEqual(levelsWon);
  expect(goals().calcProgress(LETTER, 'e')).toBe(announced.filter((word) => word.includes('e')).length);
});

test('play moves the goals of butterflies, stars, shovels and cup levels', () => {
  const counted = [BUTTERFLIES, STARS, SHOVELS, CUP_LEVELS];
  const user = { registered: START_TIME - 8 * DAY_MS };
  const player = new Player({ ...having({ goals: counted.map((type) => [type, 1, 0]) }, 77), user });
  const { missionManager, Mission, forces } = vandrel;
  skip(DAY_MS / 2);
  forces.saveForce(vandrel.Forces.LIGHTNING_RUSH);
  missionManager.updateInfo([describeKingsCup(0)]);
  missionManager.trigger('lightningRushStart', missionManager.add(Mission.TYPE_LIGHTNING_RUSH) as never);
  missionManager.add(Mission.TYPE_TREASURE_SEARCH);
  new vandrel.TreasureSearch(missionManager.findByType(Mission.TYPE_TREASURE_SEARCH)!).open(0, 0);
  for (const level of [undefined, Level.CreateByNumber(30, { type: LevelTypes.DAILYCUP })]) {
    for (let left = 10; player.app.window && left; left--) player.app.closeWindow();
    player.opens(level);
    player.solves();
  }
  expect(counted.filter((type) => !goals().calcProgress(type))).toEqual([]);
});

test('the goals of the events are for players who have them, on the days on which they run', () => {
  const listDays = (level: number) => {
    startGame({ level });
    const weeks = Array.from({ length: 52 }, (_, week) => generateWeek(readGoalTypes(), WEEK + week).days);
    const isOfEvent = ([type]: StoredGoal) => type >= BUTTERFLIES && type <= SHOVELS;
    return [0, 1, 2, 3, 4, 5, 6].filter((day) => weeks.some((days) => days[day]!.some(isOfEvent)));
  };
  expect([listDays(24), listDays(39)]).toEqual([[], [0, 1, 2, 3]]);
});

test('the item of the toolbar opens the window', () => {
  const app = startGame(having({}));
  app.showMap();
  new WeeklyGoalsToolbarItem(goals()).onClick();
  expect(app.window).toBeInstanceOf(WeeklyGoalsWindow);
});

test('the item of the toolbar counts down to the end of the week where the phone has come to', () => {
  vi.stubEnv('TZ', 'Europe/Berlin');
  const app = startGame(having({}));
  const item = vandrel.toolbar.items.find((one) => one instanceof WeeklyGoalsToolbarItem)!;
  app.phone.handset.setVisible(false);
  vi.stubEnv('TZ', 'Asia/Tokyo');
  app.phone.handset.setVisible(true);
  expect(item.countdown.getTimeLeft()).toBe(goals().calcTimeLeft());
});

test.each([
  ['a known action on the main location', 'showLevel', true, true],
  ['a known action elsewhere', 'showLevel', false, false],
  ['an unknown action', 'showPets', true, false],
  ['no action', undefined, true, false],
])('the hint of a type that names %s', (_, hint, isMain, hasHint) => {
  startGame(having({}));
  const shown: WeeklyGoal[] = [];
  WeeklyGoal.HINTS.set('showLevel', (goal) => shown.push(goal));
  onTestFinished(() => WeeklyGoal.HINTS.clear());
  goals().config[LEVELS] = { ...goals().config[LEVELS]!, hint };
  if (!isMain) vi.spyOn(vandrel.meta, 'getMainLocationId').mockReturnValue('elsewhere');
  const goal = goals().goals[0]![0]!;
  goal.showHint();
  expect([goal.hasHint(), shown.length]).toEqual([hasHint, Number(hasHint)]);
});

test.each([
  ['two keep their size', 2, 0, { icon: 50, gap: 10, x: 100 }],
  ['four shrink to the box', 4, 0, { icon: 37, gap: 10, x: 100 }],
  ['amounts that stand out get room', 3, 8, { icon: 42, gap: 18, x: 96 }],
  ['amounts that stand in get none', 3, -8, { icon: 50, gap: 10, x: 100 }],
])('rewards in a grid: %s', (_, count, dx, expected) => {
  const style = {
    grid: true,
    iconWrap: { width: 50, height: 50 },
    margin: { x: 10 },
    boxHeight: 80,
    offsetY: 0,
    textPosition: { x: { dx } },
  };
  const { options, position } = calcRewardsLayout(style, { width: 200, height: 90 }, count);
  expect({ icon: options.iconWrap.width, gap: options.margin.x, x: position.x }).toEqual(expected);
});

test('a purchase counts', () => {
  const buyer = new Buyer('app store', having({}));
  buyer.buys();
  buyer.waits(5000);
  expect(goals().calcProgress(PURCHASE)).toBe(1);
});

test('a letter that was drawn in another language counts as its counterpart', () => {
  startGame(having({ goals: [[LETTER, 3, 0, 'о']] }));
  vandrel.eventBus.trigger('discover_word', { letters: ['t', 'a'], long: false });
  expect([goals().goals[0]![0]!.getIconText(), goals().calcProgress(LETTER, 'о')]).toEqual(['A', 1]);
});

test('a claim that reaches a threshold is paid once, though the app is killed at once', () => {
  const app = startGame(having({ points: 55, progress: { [LEVELS]: 1 } }));
  const before = hints();
  goals().goals[0]![0]!.givePrize();
  const paid = hints();
  expect(paid).toBeGreaterThan(before);
  vandrel.dataLoader.processSaveQueue();
  pass(100);
  app.restart();
  goals().goals[0]![0]!.givePrize();
  expect([goals().points, goals().collected, hints(), vandrel.user.gold]).toEqual([65, 1, paid, 1005]);
});

test('one addition across two thresholds pays both; the final prize waits for its window', () => {
  const app = startGame(having({ points: 40 }));
  const before = hints();
  goals().addPoints(100);
  expect([goals().collected, hints() - before]).toEqual([0b11, 2]);
  goals().addPoints(500);
  expect(goals().collected).toBe(0b1111);
  app.showMap();
  goals().giveFinalPrize();
  goals().giveFinalPrize();
  expect(goals().collected).toBe(0b11111);
  expect(app.windows.filter((window) => window instanceof RewardWindow)).toHaveLength(1);
});

test.each([
  ['reached and unpaid are paid', { points: 140, collected: 0 }, 0b11, 2],
  ['the final one too', { points: 575, collected: 0b1111 }, 0b11111, 2],
  ['an old record has had them', { points: 140, collected: undefined }, 0b11, 0],
  ['unreached ones are not kept as paid', { points: 60, collected: 0b111 }, 0b1, 0],
])('thresholds at the start: %s', (_, record, collected, gain) => {
  startGame(having(record));
  expect([goals().collected, hints()]).toEqual([collected, gain]);
});

test("the server's copy pays what it owes once, and leaves the final prize in its chest", () => {
  startGame(having({}));
  const copy = { ...goals().getInfo(), points: 575, collected: 0b111 };
  goals().updateInfo(copy);
  goals().afterUpdate();
  goals().afterUpdate();
  expect([goals().collected, hints(), goals().isFinalPrizeWaiting()]).toEqual([0b1111, 1, true]);
});

test('an unknown or damaged goal leaves the others on their days, also after a save', () => {
  const stored: unknown[] = ALL_LEVELS.map((_, place) => [LEVELS, 1 + Math.floor(place / 5), 0]);
  stored.splice(1, 2, [99, 1, 0], 'x');
  const app = startGame(having({ goals: stored }));
  pass(2000);
  app.restart();
  const targets = goals().goals.map((day) => day.map(({ target }) => target).join(''));
  expect(targets).toEqual(['111', '22222', '33333', '44444', '55555', '66666', '77777']);
});

test('a damaged record costs no start', () => {
  collectErrors(() => startGame(having({ goals: 5, progress: [], points: 'x' })));
  expect([goals().goals.flat().length, goals().collected]).toEqual([35, 0]);
});

test.each([
  ['Monday', 0, [1, 2, 3, 5]],
  ['Saturday', 5, [1, 2, 2, 2]],
])('who meets the goals on a %s can still play on all the days that they ask for', (_, day, targets) => {
  vi.useFakeTimers({ now: START_TIME + day * DAY_MS });
  startGame(having({ week: 0, goals: [] }));
  const ofLogins = goals()
    .goals.flat()
    .filter(({ type }) => type === LOGIN);
  expect(ofLogins.map(({ target }) => target)).toEqual(targets);
});

test('midnight counts a day, and Monday begins anew: a goal of the old week pays nothing', () => {
  startGame(having({ progress: { [LEVELS]: 1 }, points: 20 }));
  const old = goals().goals[0]![0]!;
  const wait = (ms: number) => {
    vi.setSystemTime(Date.now() + ms);
    pass(2000);
  };
  wait(goals().calcTimeLeftToNextDay());
  expect(goals().calcProgress(LOGIN)).toBe(2);
  wait(goals().calcTimeLeft());
  old.givePrize();
  expect(goals().getInfo()).toMatchObject({ week: WEEK + 1, points: 0, progress: { [LOGIN]: 1 } });
});

test.each([
  ['an hour into Monday, back into Sunday', 7 * DAY_MS + HOUR_MS, 5 * HOUR_MS, 1, 7 * DAY_MS + 4 * HOUR_MS],
  ['to the Monday before', 9 * DAY_MS, 9 * DAY_MS, 3, 14 * DAY_MS],
  ['back over a midnight of the week', 2 * DAY_MS + HOUR_MS, 5 * HOUR_MS, 3, 5 * DAY_MS + 4 * HOUR_MS],
])('a clock that goes back wipes and pays nothing: %s', (_, aheadMs, backMs, days, timeLeft) => {
  const app = startGame(having({}));
  for (let left = aheadMs; left > 0; left -= DAY_MS) skip(Math.min(left, DAY_MS));
  goals().addPoints(150);
  const paid = { ...goals().getInfo(), hints: hints() };
  pass(1500);
  skip(-backMs);
  app.restart();
  goals().addPoints(0);
  expect({ ...goals().getInfo(), hints: hints() }).toEqual(paid);
  expect(goals().calcProgress(LOGIN)).toBe(days);
  expect(Math.abs(goals().calcTimeLeft() - timeLeft)).toBeLessThan(HOUR_MS / 2);
  // The days go on where they were.
  skip(backMs + DAY_MS);
  app.restart();
  expect([goals().points, goals().calcProgress(LOGIN)]).toEqual([150, days + 1]);
});

test('a clock that was weeks ahead holds no later week back', () => {
  startGame(having({ week: WEEK + 2, points: 150 }));
  expect([goals().week, goals().points]).toEqual([WEEK, 0]);
});
