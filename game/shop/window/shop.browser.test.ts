import { expect } from 'vitest';
import { type Player, play } from '../../../tests/game';
import { goesTo } from '../../../tests/goesTo';
import type { ScrollView } from '../../ui';

const readGold = ({ page }: Player) => page.evaluate(() => vandrel.user.gold);
const showsWindow = (player: Player, name: string) =>
  player.waitFor(
    `waits for ${name}`,
    (wanted) => vandrel.focusManager.currentWindow()?.name === wanted,
    name,
  );
const paysAtOnce = ({ page }: Player) =>
  page.evaluate(() => phone.plugins.purchases.controls.outcome.set('pay'));

play(
  'a booster that is too dear leads to the shop, and the level goes on',
  { level: 8, user: { gold: 0 } },
  async (player) => {
    await goesTo(player, 8);
    const [word] = await player.waitFor('waits for the wheel', () => eyes.listNextWords(), null);
    await player.joins(word!);
    await player.isFree();
    const left = await player.page.evaluate(() => eyes.listNextWords());
    const before = await readGold(player);
    await paysAtOnce(player);
    await player.taps('hint_3');
    await showsWindow(player, 'shopwindow_tab0');
    await player.taps('gold500');
    await player.taps('Tap to claim');
    await player.isFree();
    expect(await readGold(player)).toBe(before + 500);
    expect(await player.page.evaluate(() => eyes.listNextWords())).toEqual(left);
  },
);

play(
  'three videos give coins, then the tile counts down',
  { level: 25, user: { gold: 0 }, hasAds: true },
  async (player) => {
    const { page } = player;
    await player.isFree();
    // The phone's own video ends by itself, on a busy machine before the test has found its button.
    await page.evaluate(() => phone.plugins.ads.controls.video.set('finish'));
    await player.taps('plusButton');
    for (const left of [3, 2, 1]) {
      await player.sees(`${left} left`);
      await page.evaluate(() => {
        // Spares the test the network's rest after a video.
        const unit = connector._adsManager.getAdUnit(connector.ads.getPlugin()!, 'rewarded');
        unit.finishTime = undefined;
        unit.cache();
      });
      await player.waitFor('waits for an ad', () => connector.ads.isRewardedAvailable, null);
      const before = await readGold(player);
      await player.taps('hardForVideo');
      await player.taps('Tap to claim');
      await showsWindow(player, 'shopwindow_tab0');
      const gain = (await readGold(player)) - before;
      expect(gain >= 15 && gain <= 35).toBe(true);
    }
    const tile = await page.evaluate(() => {
      const find = vandrel.ComponentUtils.findChildByName;
      const node = find(vandrel.focusManager.currentWindow()!, 'hardForVideo')!;
      return [Boolean(find(node, 'limitCountdown')), Reflect.get(find(node, 'button')!, 'disabled')];
    });
    expect(tile).toEqual([true, true]);
    await player.pressesBack();
  },
);

play(
  'the subscription is bought from its tile, and points to its next reward',
  { level: 50, user: { gold: 0 }, layout: 'wide' },
  async (player) => {
    await paysAtOnce(player);
    await player.taps('plusButton');
    await player.taps('Details');
    await player.taps('Try for free');
    await player.taps('Tap to claim');
    await player.isFree();
    expect(await readGold(player)).toBe(300);
    await player.page.evaluate(() => {
      vandrel.subscription.rewardTime = 0;
      vandrel.Placements.ENTRIES.subscriptionReward!.action();
    });
    await player.waitFor('waits for the hand', () => Boolean(vandrel.FingerView.currentFinger), null);
    await player.taps('Claim');
    await player.taps('Tap to claim');
    await player.isFree();
    expect(await readGold(player)).toBe(600);
  },
);

play(
  'a shop that was turned and turned back begins at its first tile again',
  { level: 50 },
  async (player) => {
    const isAtStart = () => {
      const scroll = vandrel.ComponentUtils.findChildByName(
        vandrel.focusManager.currentWindow()!,
        'shopScroll',
      ) as ScrollView;
      return scroll.max.y > 0 && scroll.getContainerPosition().y === scroll.max.y;
    };
    await player.taps('plusButton');
    await showsWindow(player, 'shopwindow_tab0');
    for (const layout of ['wide', 'upright'] as const) await player.turns(layout);
    await player.waitFor('sees the first tile', isAtStart, null);
    await player.taps('closeButton');
  },
);

play(
  'offers are sold once from their tiles',
  { level: 50, user: { gold: 0 }, hasAds: true },
  async (player) => {
    const { page } = player;
    await player.isFree();
    await paysAtOnce(player);
    await page.evaluate(() => {
      const { offerManager, Offers } = vandrel;
      offerManager.shownOfferTypes.add(Offers.TYPES.PACK);
      offerManager.updateInfo({ ...offerManager.getInfo(), [Offers.TYPES.PACK]: {} });
    });
    for (const itemId of ['noAds', 'starterPack0']) {
      await player.taps('plusButton');
      await player.taps(itemId);
      await player.taps('Tap to claim');
      await player.isFree();
    }
    const after = await page.evaluate(() => [
      vandrel.noAds!.getState(),
      vandrel.offerManager.getShopProducts(),
    ]);
    expect([await readGold(player), ...after]).toEqual([250 + 250, 1, []]);
  },
);

play(
  'open windows follow the store and other devices: new prices come in, and what was bought elsewhere goes',
  { level: 50, layout: 'wide', hasAds: true },
  async (player) => {
    const { page } = player;
    const loadPrices = (currency: 'JPY' | 'EUR') =>
      page.evaluate((code) => {
        phone.plugins.purchases.controls.currency.set(code);
        const manager = connector._paymentsManager;
        Object.assign(manager.getPlugin()!, { productsLoaded: false, subscriptionsLoaded: false });
        manager.tryLoadProducts();
      }, currency);
    const switchNoAds = (on: boolean) =>
      page.evaluate((on) => (on ? vandrel.noAds!.enable() : vandrel.noAds!.reset()), on);
    await player.taps('plusButton');
    await player.sees('$2.99');
    await loadPrices('JPY');
    await player.sees('￥479');
    await player.waitFor('sees the tile', () => eyes.findControl('noAds'), null);
    await switchNoAds(true);
    await player.waitFor('sees the tile go', () => !eyes.findControl('noAds'), null);
    await player.taps('closeButton');
    await player.isFree();

    await switchNoAds(false);
    await page.evaluate(() => vandrel.offerManager.showOfferWindow({ type: 162 }));
    await showsWindow(player, 'NoAdsWindow');
    await player.sees('￥639');
    await loadPrices('EUR');
    await player.sees('3,65');
    await switchNoAds(true);
    await player.isFree();
  },
);
