import { expect, test, vi } from 'vitest';
import { builtInProducts } from '../../../connector/payments/tables/products';
import { RewardsList } from '../../player/rewards/RewardsList';
import { RewardTypes } from '../../player/rewards/RewardTypes';
import { SyncAdapters } from '../../player/sync/SyncAdapters';
import { type GameStart, pass, START_TIME } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { askForVideo, MINUTE, paid, startWithAds } from '../ads/testing/watch';
import { Product } from '../products/Product';
import { NoAdsWindow } from './NoAdsWindow';

const buyers: [name: string, player: GameStart, canBuy: boolean][] = [
  ['who sees interstitials', { level: 10 }, true],
  ['who sees none yet', { level: 9 }, false],
  ['who is spared them as a payer', { stored: paid(10, START_TIME) }, false],
  ['who has bought it', { stored: { quillery_noads: 1 } }, false],
];

test.each(buyers)('it is for sale or not to a player %s', (_name, player, canBuy) => {
  startWithAds(player);
  expect(vandrel.noAds!.canBuy()).toBe(canBuy);
});

test('its icon takes the price of the store as soon as that is known', () => {
  startWithAds({
    prepare({ phone }) {
      phone.plugins.purchases.controls.currency.set('EUR');
      phone.react('PurchasesPlugin.loadProducts', { code: 1, times: 1 });
    },
  });
  const readPrice = () => vandrel.sideBar.findOfferIcon(vandrel.noAds!.findOffer()!.type)!.title;
  expect(readPrice()).toMatch('$');
  pass(MINUTE);
  expect(readPrice()).toMatch('€');
});

test('its reward ends interstitials for good, and leaves rewarded videos', () => {
  const app = startWithAds({}, { 'ads.video': 'finish' });
  new RewardsList(Product.CreateById('noAds')!.reward!, { event: 'purchase' }).receiveRewards();
  expect(app.sendTasks).toContain('noAds');
  pass(2000);
  app.restart();
  app.showMap();
  pass(1000);
  vandrel.rewardedAdsManager.showInterstitial('interstitial');
  pass(100);
  expect(app.phone.plugins.ads.controls.impressions.entries).toEqual([]);
  expect(askForVideo()).toEqual(['reward']);
});

test('it is worth its price in coins without the coins that come with it', () => {
  startWithAds();
  expect(RewardTypes.noAds!.getPrice(1)).toBeCloseTo(3.99 / 0.0044 - 250);
});

test('the server can switch it on and never off', () => {
  const app = startWithAds();
  app.sendTasks = [];
  SyncAdapters.noAds!.updateInfo!(1);
  expect([vandrel.noAds!.getState(), app.sendTasks.includes('noAds')]).toEqual([1, false]);
  SyncAdapters.noAds!.updateInfo!(0);
  expect(vandrel.noAds!.getState()).toBe(1);
});

test.each([
  ['another device has bought it', () => SyncAdapters.noAds!.updateInfo!(1)],
  [
    'the store sells it no more',
    () => {
      const { noAds: _, ...others } = builtInProducts;
      connector._paymentsManager.getPlugin()!.createProducts(others);
      connector._paymentsManager.trigger('productsLoaded');
    },
  ],
])('an open window of it closes when %s', (_name, end) => {
  startWithAds();
  const close = vi.fn();
  vandrel.noAds!.findOffer()!.on('outdated', close);
  end();
  expect([close.mock.calls.length, vandrel.noAds!.findOffer()]).toEqual([1, undefined]);
});

test('its window follows an interstitial at first, and the game waits for it', () => {
  const app = startWithAds({ stored: { quillery_noads_nudge_time: 0 } }, { 'ads.video': 'finish' });
  const done = vi.fn();
  vandrel.rewardedAdsManager.showInterstitial('interstitial', done);
  pass(500);
  expect([app.window instanceof NoAdsWindow, done.mock.calls.length]).toEqual([true, 0]);
  app.closeWindow();
  expect(done).toHaveBeenCalledOnce();
});
