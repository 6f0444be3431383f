import { expect, test } from 'vitest';
import { type App, pass, skip, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { MiniGameToolbarItem } from './MiniGameToolbarItem';
import { MiniGameWindow } from './MiniGameWindow';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

const findItem = () => vandrel.toolbar.items.find((item) => item instanceof MiniGameToolbarItem)!;

function start(level = 8): App {
  const app = startGame({ level, coins: 0, isOnline: false });
  app.showMap();
  pass(2000);
  return app;
}

function openWindow(): MiniGameWindow {
  findItem().onClick();
  return vandrel.focusManager.findWindow(MiniGameWindow) as MiniGameWindow;
}

test('a double tap pays once, and the gift stays locked over a restart until a day has passed', () => {
  const app = start();
  const window = openWindow();
  window.onPressed();
  const { gold } = vandrel.user;
  window.onPressed();
  expect([10, 15, 20, 25]).toContain(gold);
  app.restart();
  app.showMap();
  pass(3000);
  findItem().onClick();
  expect([vandrel.user.gold, findItem().enabled, vandrel.focusManager.currentWindow()]).toEqual([
    gold,
    false,
    undefined,
  ]);
  expect(vandrel.notification.queue).toMatchObject([{ msg: 'MiniGame.ClosedText' }]);
  skip(DAY);
  pass(2000);
  expect([vandrel.miniGame!.isAvailable(), findItem().marked]).toEqual([true, true]);
});

test.each([0, 1, 2, 3])('an app that is killed after %i writes has the coins or the gift', (writes) => {
  const app = start();
  const window = openWindow();
  app.dieAfterWrites(writes);
  window.onPressed();
  pass(2000);
  app.restart();
  pass(2000);
  expect(vandrel.user.gold > 0).toBe(vandrel.miniGame!.locked);
});

test('a gift that another device takes while the boxes are shown lets the player out, and pays nothing', () => {
  start();
  const window = openWindow();
  vandrel.miniGame!.updateInfo({ event: Date.now() + 5 * HOUR });
  window.onPressed();
  pass(2000);
  expect([vandrel.focusManager.isFocused(), vandrel.user.gold]).toEqual([false, 0]);
});

test.each([
  [6, false],
  [7, true],
])('at level %i the button is shown: %s', (level, isShown) => {
  start(level);
  expect(findItem().isVisible()).toBe(isShown);
});

test.each([
  [45, [20]],
  [61, [5, 10, 20]],
])('at level %i the coins, rounded up to fives, are one of %j', (level, amounts) => {
  start(level);
  const drawn = new Set(Array.from({ length: 300 }, () => vandrel.miniGame!.getReward().hard));
  expect(drawn).toEqual(new Set(amounts));
});

test.each([
  ['no time', () => ({}), 0],
  ['a text for the time', () => ({ nextTime: 'soon' }), 0],
  ['a time a week ahead', () => ({ nextTime: Date.now() + 7 * DAY }), 24],
])('a stored record with %s', (_, record, hours) => {
  startGame({ level: 8, stored: { quillery_periodicBonus: record() } });
  pass(2000);
  const { locked, countdown } = vandrel.miniGame!;
  expect([locked, Math.round(countdown.getTimeLeft() / HOUR)]).toEqual([hours > 0, hours]);
});

test('a clock that is set back after the opening makes the wait no longer than a day', () => {
  start();
  vandrel.miniGame!.open();
  skip(-365 * DAY);
  expect(Math.round(vandrel.miniGame!.countdown.getTimeLeft() / HOUR)).toBe(24);
});

test.each([
  ['a later opening', 5 * HOUR, true],
  ['an earlier one', -HOUR, false],
  ['one more than a day ahead', DAY + HOUR, false],
])("the server's copy with %s", (_, ahead, isLocked) => {
  start();
  vandrel.SyncAdapters.bonuses!.updateInfo!({ event: Date.now() + ahead });
  expect([vandrel.miniGame!.locked, findItem().enabled]).toEqual([isLocked, !isLocked]);
});
