/*
 * Tests the treasure search on a started game with stored missions: how a seed lays the field,
 * what opening cells costs, and how chests are paid. Several tests restart the app, or stop it
 * between writes, to check that spending and rewards stay in step. The rest cover when a search
 * starts, how shovels are won and how the week ends.
 */
import { expect, test, vi } from 'vitest';
import { PseudoRandom } from '../../core/PseudoRandom';
import { Boosters } from '../../levels/boosters/Boosters';
import { Mission } from '../../missions';
import { type App, collectErrors, pass, skip, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';
import { placeItems } from './placeItems';
import { FIELD_SIZE_BY_STAGES, ITEM_KEYS, ITEMS_BY_STAGE, listCells } from './stages';
import { TreasureSearch } from './TreasureSearch';
import { TreasureSearchLastChanceWindow } from './TreasureSearchLastChanceWindow';
import { TreasureSearchWindow } from './TreasureSearchWindow';

const type = Mission.TYPE_TREASURE_SEARCH;
const DAY_MS = 86_400_000;
/**
 * Local midnight; the month is counted from zero.
 */
const MONDAY = new Date(2026, 5, 1).getTime();
const FIRST_CHEST_HINTS = 2;

/**
 * Found anew each time, since a restart or an update puts another object in its place.
 */
const mission = () => vandrel.missionManager.findByType(type)!;
const hints = () => vandrel.boosters.getAmount(Boosters.TYPE_HINT);
const listItemCells = (search: TreasureSearch) => Object.values(search.goals).flat();

/**
 * The fields of `record` come last and override the defaults.
 */
function having(record: object) {
  const stored = { quillery_missions: [{ type, started: MONDAY, result: 0, ...record }] };
  return { level: 40, coins: 0, stored };
}

function start(record: object): App {
  const app = startGame(having(record));
  pass(1000);
  return app;
}

/**
 * Opens only the cells with items, the cheapest way to finish a stage.
 */
function clearField(search: TreasureSearch): void {
  for (const { col, row } of listItemCells(search)) search.open(col, row);
}

// Row 0 first.
test.each([
  [1000, 0, '.kkk gkkk ..jj hhjj', { k: 90, j: -90, h: 90, g: -90 }],
  [1000, 1, 'jj... jj... ..k.. ...g. ..hh.', { j: 90, h: -90, k: 90, g: -90 }],
  [1024, 0, 'jj.g jjhh .kkk .kkk', { k: 90, h: 90 }],
])('the seed %i lays stage %i as on every other device', (seed, result, rows, rotations) => {
  start({ result, details: { seed, opened: 1 } });
  const search = new TreasureSearch(mission());
  // Reads the field row by row, with a dot for a cell without an item; the spaces in the expected
  // text only part the rows.
  const keys = listCells(search.getFieldSize()).map(({ col, row }) => search.getGoalType(col, row) ?? '.');
  expect(keys.join('')).toBe(rows.replaceAll(' ', ''));
  expect(search.shapeRotation).toEqual(rotations);
  expect(search.getInfo()).toEqual({ seed, opened: 1 });
});

test('a field of any moment holds all its items, and one that is too small is reported', () => {
  start({});
  for (const [stage, size] of FIELD_SIZE_BY_STAGES.entries()) {
    // Seeds are moments in milliseconds, so 200 of them are tried, each 7919 after the last.
    for (let seed = MONDAY; seed < MONDAY + 200 * 7919; seed += 7919) {
      expect(Object.keys(placeItems(size, ITEMS_BY_STAGE[stage]!, seed).goals)).toHaveLength(
        ITEM_KEYS.length,
      );
    }
  }
  // The items of the first stage take 13 cells, and this field has nine. The short wait is inside
  // the collector to catch an error that is reported late.
  const errors = collectErrors(() => {
    placeItems({ width: 3, height: 3 }, ITEMS_BY_STAGE[0]!, 1);
    pass(100);
  });
  expect(errors.join()).toContain('Field size: 3x3');
});

test.each([
  [39, 0, true],
  [38, 0, false],
  [39, 4, false],
])('level %i, %i days after Monday, starts a search: %s', (level, days, isStarted) => {
  startGame({ level, stored: { quillery_missions: [] } });
  // Noon keeps the check well away from the change of day.
  skip((days + 0.5) * DAY_MS);
  expect(vandrel.missionManager.canCreateTypes().missions.includes(type)).toBe(isStarted);
});

test('each new cell costs one shovel, and never more than there are', () => {
  start({ currency: 2, result: 1 });
  const search = new TreasureSearch(mission());
  const refused = vi.fn();
  search.on('notEnoughCurrency', refused);
  // The second tap on row 0 is free, row 1 takes the last shovel, and rows 2 and 3 are refused.
  // `opened` has a bit for each cell: on a field five wide, rows 0 and 1 of the first column are
  // bits 0 and 5, 1 + 32 = 33.
  for (const row of [0, 0, 1, 2, 3]) search.open(0, row);
  expect([mission().currency, mission().details.opened, refused.mock.calls.length]).toEqual([0, 33, 2]);
});

test('a field that was left half-way comes back, and its chest is paid once', () => {
  const app = start({ currency: 20 });
  const before = hints();
  const first = new TreasureSearch(mission());
  // Six of the 13 item cells are opened before the restart. `clearField` then pays for the other
  // seven only, which leaves 20 - 13 = 7 shovels.
  for (const { col, row } of listItemCells(first).slice(0, 6)) first.open(col, row);
  pass(2000);
  app.restart();
  const second = new TreasureSearch(mission());
  expect([second.goals, second.fieldState]).toEqual([first.goals, first.fieldState]);
  clearField(second);
  pass(2000);
  // Another restart shows that what was paid is stored and is not paid again.
  app.restart();
  expect([mission().result, mission().currency, mission().details, hints()]).toEqual([
    1,
    7,
    {},
    before + FIRST_CHEST_HINTS,
  ]);
});

test.each([0, 1, 2, 3])(
  'killed after %i writes, the last cell leaves the stage either open or paid',
  (writes) => {
    const app = start({ currency: 20 });
    const before = hints();
    const search = new TreasureSearch(mission());
    // Twelve of the 13 item cells are opened, so 8 shovels are left and one cell decides the
    // stage.
    for (const { col, row } of listItemCells(search).slice(1)) search.open(col, row);
    pass(2000);
    app.dieAfterWrites(writes);
    clearField(search);
    pass(2000);
    app.restart();
    const { result, currency } = mission();
    // Either nothing of the last tap was kept, with no hints and 8 shovels, or all of it was, with
    // 2 hints and 7 shovels.
    expect([hints() - before, currency]).toEqual([result * FIRST_CHEST_HINTS, 8 - result]);
  },
);

test('the fifth chest ends the search, and nothing more can be opened', () => {
  start({ currency: 9, result: 4 });
  const search = new TreasureSearch(mission());
  clearField(search);
  // The field is finished, so this tap must cost nothing: 9 shovels less the five item cells leave
  // 4.
  search.open(0, 0);
  expect([search.running, search.getStage(), mission().isCompleted(), mission().currency]).toEqual([
    false,
    4,
    true,
    4,
  ]);
});

test("a field whose mission the server's copy has replaced pays nothing", () => {
  start({ currency: 20 });
  const before = hints();
  const search = new TreasureSearch(mission());
  // The data are the same, but the search still holds the mission from before the update.
  vandrel.missionManager.updateInfo(vandrel.missionManager.getInfo(), true);
  clearField(search);
  expect([hints(), mission().currency]).toEqual([before, 20]);
});

// The first stage has 16 cells, bits 0 to 15. Bit 40 lies outside it, and 2 ** 16 - 1 sets all 16,
// which leaves nothing to tap.
test.each<[string, object]>([
  ['cells without a seed', { opened: 33 }],
  ['a seed that is no number', { seed: 'x', opened: 33 }],
  ['cells beyond the field', { seed: 5, opened: 2 ** 40 }],
  ['no cell left to tap', { seed: 5, opened: 2 ** 16 - 1 }],
])('a record with %s gives a covered field', (_, details) => {
  start({ currency: 1, details });
  expect(new TreasureSearch(mission()).fieldState.opened).toEqual({});
});

test.each([
  [0, 2],
  [0.99, 1],
])('a won level with the chance %d brings %i shovels', (chance, shovels) => {
  const player = new Player(having({ currency: 0 }));
  const game = player.opens();
  const random = vi.spyOn(PseudoRandom, 'mathRandom').mockReturnValue(chance);
  // Played but not yet won: no shovels, whatever the draw.
  mission().gamePlayed(game, game.level);
  expect(game.getMissionRewardAmount(type)).toBe(0);
  random.mockRestore();
  const { gamePlayed } = mission().logic;
  // The draw is fixed only while the mission's own handler runs, so the rest of the game keeps its
  // usual random numbers. `call` restores the `this` that the detached method lost.
  vi.spyOn(mission().logic, 'gamePlayed').mockImplementation((played) => {
    const draw = vi.spyOn(PseudoRandom, 'mathRandom').mockReturnValue(chance);
    gamePlayed.call(mission().logic, played);
    draw.mockRestore();
  });
  player.solves();
  pass(20_000);
  expect(mission().currency).toBe(shovels);
});

test.each([
  ['enough for every covered cell', 3, [TreasureSearchWindow, TreasureSearchLastChanceWindow]],
  ['one too few', 2, []],
  ['none', 0, []],
])('the week ends with shovels: %s', (_, currency, windows) => {
  // 2 ** 13 - 1 opens the first 13 of 16 cells. Three stay covered, so three shovels are just
  // enough for the windows to come, and two are not.
  const app = start({ currency, details: { seed: 1000, opened: 2 ** 13 - 1 } });
  skip(4 * DAY_MS);
  vandrel.focusManager.display({ focus: 'end', action: (next) => mission().displayCompleted(next) });
  for (const Window of windows) {
    expect(vandrel.focusManager.currentWindow()).toBeInstanceOf(Window);
    app.closeWindow();
    pass(500);
  }
  // Whether windows were shown or not, the mission is gone at the end.
  expect(mission()).toBeUndefined();
});
