import { expect, test } from 'vitest';
import { TYPES } from '../../player/store/storageKeys';
import { pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { TwoTabsWindow } from './TwoTabsWindow';

function startInBrowser(isNative = false) {
  const app = startGame({ level: 20, coins: 100 });
  app.showMap();
  connector.info.isNative = isNative;
  vandrel.playInTwoTabs.resetSession();
  pass(2000);
  return app;
}

const openSecondTab = () => vandrel.dataLoader.localStorage.setItem(TYPES.CLIENT_SESSION, '0');

test('once a second tab is open, the first writes and buys nothing more, and asks once for a reload', () => {
  const app = startInBrowser();
  expect(vandrel.playInTwoTabs.isSessionAlive()).toBe(true);
  openSecondTab();
  const stored = structuredClone(app.phone.appStore.list());
  vandrel.user.spendHard('hint', 40);
  pass(3000);
  app.phone.setForeground(false);
  pass(100);
  expect(app.phone.appStore.list()).toEqual(stored);
  expect(vandrel.playInTwoTabs.isSessionAlive()).toBe(false);
  expect(app.windows.filter((window) => window instanceof TwoTabsWindow)).toHaveLength(1);
});

test('in the app, which runs only once, no number is stored and the session is always alive', () => {
  startInBrowser(true);
  expect(vandrel.dataLoader.hasKey(TYPES.CLIENT_SESSION)).toBe(false);
  openSecondTab();
  expect(vandrel.playInTwoTabs.isSessionAlive()).toBe(true);
});
