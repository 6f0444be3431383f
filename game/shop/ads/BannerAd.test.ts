import { expect, test, vi } from 'vitest';
import { BANNER_HEIGHT, LATE_LOAD_MS } from '../../../local/host/plugins/ads';
import { type App, pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { MINUTE, startWithAds } from './testing/watch';

const hasStrip = (app: App) => app.phone.sheets.open.some(({ sheet }) => sheet.look === 'strip');
const findFreeRoom = () =>
  Math.max(...Object.values(vandrel.resolution.paddings).map(({ bottom }) => bottom));

function check(): void {
  vandrel.bannerAd.check();
  pass(500);
}

test.each(['US', 'RU'])('in %s the game keeps clear of the banner, and takes the room back', (country) => {
  const app = startWithAds({}, { 'country.code': country });
  check();
  expect([hasStrip(app), findFreeRoom()]).toEqual([true, BANNER_HEIGHT]);
  vandrel.noAds!.enable();
  pass(500);
  expect([hasStrip(app), findFreeRoom()]).toEqual([false, 0]);
});

test('a banner that would not go keeps its room, and is closed at the next check', () => {
  const app = startWithAds({}, { 'ads.hiding': 'fails' });
  check();
  vandrel.noAds!.enable();
  pass(500);
  vandrel.resolution.checkResize();
  pass(500);
  expect([hasStrip(app), findFreeRoom()]).toEqual([true, BANNER_HEIGHT]);
  app.phone.plugins.ads.controls.hiding.set('works');
  pass(MINUTE);
  expect([hasStrip(app), findFreeRoom()]).toEqual([false, 0]);
});

test('so is one that came after it was called off', () => {
  const app = startWithAds({}, { 'ads.loading': 'late', 'ads.hiding': 'fails' });
  check();
  vandrel.noAds!.enable();
  pass(LATE_LOAD_MS);
  expect(hasStrip(app)).toBe(true);
  app.phone.plugins.ads.controls.hiding.set('works');
  pass(MINUTE);
  expect(hasStrip(app)).toBe(false);
});

test('a network that is replaced takes its banner along', () => {
  const app = startWithAds();
  check();
  app.phone.plugins.ads.controls.loading.set('no fill');
  connector._countryManager.setIpCode('RU');
  pass(1000);
  expect([connector.ads.getName(), hasStrip(app), findFreeRoom()]).toEqual(['yandex_app_ads', false, 0]);
});

test('a phone on its side has none, and turned back it waits half a minute', () => {
  const app = startWithAds();
  connector.info.isMobile = true;
  check();
  const isLandscape = vi.spyOn(vandrel.resolution, 'isLandscapeOrientation').mockReturnValue(true);
  check();
  isLandscape.mockReturnValue(false);
  check();
  expect(hasStrip(app)).toBe(false);
  pass(30_000);
  expect(hasStrip(app)).toBe(true);
});

test('after a failure the banner stays away for five minutes', () => {
  const app = startWithAds({ hasAds: false });
  check();
  app.phone.plugins.ads.controls.loading.set('at once');
  pass(4.9 * MINUTE);
  expect(hasStrip(app)).toBe(false);
  pass(1.2 * MINUTE);
  expect(hasStrip(app)).toBe(true);
});

test('the test platform keeps the room with and without a banner, until it is paid away', () => {
  startWithAds();
  const { bannerAd } = vandrel;
  Object.assign(bannerAd, { stableMode: true });
  vi.spyOn(connector.ads, 'getStickySize').mockReturnValue({ width: 320, height: 50 });
  bannerAd.updateStablePadding();
  pass(500);
  expect(findFreeRoom()).toBe(50);
  vandrel.noAds!.enable();
  pass(500);
  expect(findFreeRoom()).toBe(0);
});
