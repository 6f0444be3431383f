import { expect } from 'vitest';
import { play } from '../../../tests/game';
import { collectsStickers, countCoins, goesTo } from '../../../tests/goesTo';

const rich = { level: 20, user: { gold: 1000 } };

play('the counter follows what is spent and won, and waits for the coins that fly', rich, async (player) => {
  expect(await player.readsCoins()).toBe(1000);
  await goesTo(player, 20);
  const price = await player.page.evaluate(() => vandrel.Game.currentGame!.hintBooster!.getPrice().amount);
  await player.page.evaluate((amount) => vandrel.user.spendHard('hint', amount), price);
  expect(await player.readsCoins()).toBe(1000 - price);

  await player.solves();
  await player.sees('Level complete!');
  const won = await countCoins(player);
  // What the map's counter begins with.
  await player.page.evaluate(() => {
    const { prototype } = vandrel.MenuBarItemController;
    const { createAmount } = prototype;
    prototype.createAmount = function () {
      const text = createAmount.call(this);
      document.body.dataset.firstShown = text.getString();
      return text;
    };
  });
  await player.taps('Tap to continue');
  await collectsStickers(player);
  await player.sees('Level 21');
  expect(await player.readsCoins()).toBe(won);
  expect(Number(await player.page.getAttribute('body', 'data-first-shown'))).toBe(won - 7);
});

play('the counter leads to the shop only while something can be had there', rich, async (player) => {
  const { page } = player;
  const sells = (monetization: string) =>
    page.evaluate((value) => vandrel.flags.set('monetization', value), monetization);
  const hasPlus = () => page.evaluate(() => Boolean(eyes.findControl('plusButton')));
  await player.isFree();
  await sells('disabled');
  expect(await hasPlus()).toBe(false);

  await sells('regular');
  for (const control of ['plusButton', '1000']) {
    await player.taps(control);
    await page.waitForFunction(() => vandrel.focusManager.getFocus() === 'MenuBarGoldItemWindow');
    expect(await page.evaluate(() => vandrel.focusManager.listWindows().length)).toBe(1);
    await page.waitForFunction(() => vandrel.focusManager.lastControlsVisible.ControlButtonsView === false);
    const isAbove = await page.evaluate(() => {
      const { node } = vandrel.findShownUpMenu()!;
      return node.getLocalZOrder() > vandrel.focusManager.currentWindow()!.getLocalZOrder();
    });
    expect(isAbove).toBe(true);
    await player.taps('closeButton');
    await player.isFree();
  }
  await sells('disabled');
  expect(await hasPlus()).toBe(false);
  expect(await page.evaluate(() => eyes.findControl('1000'))).toBeUndefined();
});
