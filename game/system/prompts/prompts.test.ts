/*
 * Plays a simulated app and checks when each prompt appears, by counting windows of a class in
 * `app.windows`. `pass` and `skip` move the time on, and a restart begins a new run while stored
 * data stays. States that a test phone would not have by itself, such as refused storage or a
 * found ad blocker, are set or stubbed directly.
 */
import { expect, test, vi } from 'vitest';
import { DAY, listLogged } from '../../player/stats/testing/events';
import { type App, pass, skip, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';
import { AdBlockWindow } from './AdBlockWindow';
import { LocalStorageDisabledWindow } from './LocalStorageDisabledWindow';
import { RateWindow } from './RateWindow';

const count = (app: App, kind: new () => unknown) => app.windows.filter((one) => one instanceof kind).length;

/**
 * A window left open is closed first, so that the map can get free focus and its placements a
 * chance to act.
 */
function comesToMap(app: App): void {
  if (app.window) app.closeWindow();
  app.showMap();
  pass(3000);
}

/** Up to what follows the victory window. */
function wins(player: Player): void {
  player.opens();
  player.solves();
  player.app.closeWindow();
  pass(5000);
}

test('the rating is asked for from level 18 on, and never again once it was answered', () => {
  // From 16 the first victory leads to level 17, still too early, and the second to 18.
  const player = new Player({ level: 16 });
  const { app } = player;
  wins(player);
  expect(count(app, RateWindow)).toBe(0);
  wins(player);
  const window = app.window as RateWindow;
  expect(window).toBeInstanceOf(RateWindow);
  window.openRateUrl();
  // Called by hand after `openRateUrl`, in the order the button uses. It saves the mark on which
  // the check after the restart relies.
  window.onClose();
  pass(2000);
  expect(app.phone.sheets.top?.title).toMatch(/store asks/);
  expect(listLogged(app, /^rate_|review/).map(([name]) => name)).toEqual([
    'rate_window',
    'rate_send',
    'native_review_0',
  ]);

  player.restarts();
  wins(player);
  expect(count(app, RateWindow)).toBe(0);
});

test('a player whose phone refuses to store is told, once in a run', () => {
  const app = startGame({ level: 5 });
  comesToMap(app);
  expect(count(app, LocalStorageDisabledWindow)).toBe(0);
  vandrel.dataLoader.localStorage.supported = false;
  comesToMap(app);
  // The second visit shows that `alerted` holds: the storage is still refused, but the count stays
  // at 1.
  comesToMap(app);
  expect(count(app, LocalStorageDisabledWindow)).toBe(1);
});

test('what an update has changed is told once, one notice after the other', () => {
  const app = startGame({ level: 5 });
  vandrel.dataVersion.useSingleLocationMigrationNotice = true;
  vandrel.dataVersion.hardConversionData = { hard: 10, soft: 500 };
  // Four visits for two notices, so the spare ones would reveal a repetition.
  for (let visit = 0; visit < 4; visit++) comesToMap(app);
  expect(app.windows.map((window) => window.constructor)).toEqual([
    vandrel.MigrationNoticeWindow,
    vandrel.SoftConversionWindow,
  ]);
});

test('an ad blocker is mentioned every three days, and not to who has paid', () => {
  const app = startGame({ level: 5 });
  const asks = (days: number) => {
    pass(2000);
    skip(days * DAY);
    app.restart();
    // Stubbed after the restart and before the map is shown, so the check made there finds a
    // blocker.
    vi.spyOn(connector.ads, 'checkAdBlockCallback').mockImplementation((answer) => answer(true));
    comesToMap(app);
    return count(app, AdBlockWindow);
  };
  // The second visit, 2.9 days on, is too early and saves no new time. Another 0.2 days make 3.1
  // since the showing, so the third one asks.
  expect([asks(0), asks(2.9), asks(0.2)]).toEqual([1, 0, 1]);
  vandrel.paymentsHistory.addPayment({ itemId: 'gold500', priceUSD: 5 });
  // Four days are longer than the pause, so it is the payment that keeps the window away.
  expect(asks(4)).toBe(0);
});
