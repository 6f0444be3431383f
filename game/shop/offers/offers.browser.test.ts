import { expect } from 'vitest';
import { play } from '../../../tests/game';
import type { Player } from '../../../tests/Player';
import type { ChainSaleLogic } from '../../features';

/** As a server's copy in which only this offer is due. */
async function meet(player: Player, type: number, record: object = {}): Promise<void> {
  await player.isFree();
  await player.page.evaluate(
    ([type, record]) => {
      const { offerManager } = vandrel;
      offerManager.shownOfferTypes.add(type);
      offerManager.updateInfo({ ...offerManager.getInfo(), [type]: record });
      offerManager.showOfferWindow({ type });
    },
    [type, record] as const,
  );
}

async function pays(player: Player, price: string): Promise<void> {
  await player.page.evaluate(() => phone.plugins.purchases.controls.outcome.set('pay'));
  await player.taps(price);
}

play(
  'the sales show what they have given, and the counter follows',
  { level: 50, user: { gold: 0 } },
  async (player) => {
    await meet(player, 21, { stage: 2 });
    await pays(player, '$2.99');
    // The lot that comes in.
    await player.sees('$9.99');
    // A window that the server's copy has overtaken closes.
    await player.page.evaluate(() =>
      vandrel.offerManager.updateInfo({ ...vandrel.offerManager.getInfo(), 21: { st: 7 } }),
    );
    await meet(player, 21, { stage: 7 });
    await player.taps('Free');

    await meet(player, 22);
    await player.taps('lastDay');
    await player.sees('960');
    await pays(player, '$9.99');
    await player.seesNoMore('Supply boat');
    await meet(player, 22, { started: 1, stage: 2, lastRewardTime: 1 });
    // Closed in the middle of the opening, the window frees the screen all the same.
    const overtake = () => {
      const { focusManager, offerManager } = vandrel;
      if (focusManager.focus !== 'suppliesReceiveRewards') return false;
      offerManager.updateInfo({ ...offerManager.getInfo(), 22: { s: 1, st: 4, l: Date.now() } });
      return true;
    };
    await player.waitFor('sees the parcel open', overtake, null);
    await player.isFree();
    expect(await player.readsCoins()).toBe(290);

    await meet(player, 23);
    await player.sees('Market day');
    // The stall is built anew, and its new tiles show the purchase.
    await player.turns('wide');
    await pays(player, '$9.99');
    await player.seesNoMore('Market day');
    await meet(player, 23, { started: Date.now(), stage: 1 });
    await player.sees('Sold out');
    await player.taps('closeButton');

    await meet(player, 28);
    await pays(player, 'buyButton');
    await player.taps('Tap to claim');
    await player.isFree();
    expect(await player.readsCoins()).toBe(1500);
  },
);

play('the lots of the chain stay on the screen when the phone is turned', { level: 50 }, async (player) => {
  await meet(player, 21);
  const areInColumn = () => {
    const [free] = eyes.atRest(eyes.findControl('Free')) ?? [];
    return free && Math.abs(free.x - innerWidth / 2) < 2;
  };
  await player.waitFor('sees the lots in a column', areInColumn, null);
  // What would only come in after a while does not come now.
  await player.page.evaluate(() => engineLibrary.director.scheduler.setTimeScale(0));
  await player.turns('wide');
  const areInRow = () => {
    const [free, paid] = [eyes.findControl('Free'), eyes.findControl('$2.99')];
    return free && paid && Math.abs(free.y - paid.y) < 1;
  };
  await player.waitFor('sees the lots in a row', areInRow, null);
  await player.page.evaluate(() => engineLibrary.director.scheduler.setTimeScale(4));
  await player.taps('closeButton');
});

play('a lot of the chain may be taken in the moment in which it opens', { level: 50 }, async (player) => {
  await meet(player, 21, { stage: 0 });
  await player.sees('$2.99');
  await player.page.evaluate(() => {
    const { ComponentUtils, focusManager } = vandrel;
    const lot = ComponentUtils.findComponentByName(focusManager.currentWindow()!, 'ChainSaleLotController');
    const prototype = Object.getPrototypeOf(lot);
    const { open } = prototype;
    prototype.open = function (done: () => void) {
      prototype.open = open;
      open.call(this, done);
      this.source.onButtonClicked();
    };
  });
  await player.page.evaluate(() =>
    vandrel.offerManager.findOffer<ChainSaleLogic>({ type: 21 })!.logic.buyLot(0),
  );
  await player.waitFor(
    'sees the third lot open',
    () => eyes.atRest(eyes.findControl('$2.99')) && vandrel.offerManager.offers[21]!.stage === 2,
    null,
  );
  await player.taps('closeButton');
});
