import { expect } from 'vitest';
import { play } from '../../../tests/game';

play(
  'a purchase holds the screen until the store answers, and its coins reach the counter',
  { level: 20, user: { gold: 100 } },
  async (player) => {
    const { page } = player;
    await player.isFree();
    await page.evaluate(() => {
      const { outcome, answer } = phone.plugins.purchases.controls;
      outcome.set('pay');
      answer.set('never');
      vandrel.Product.CreateById('gold500')!.buy();
    });
    await player.sees('Waiting for the store...');
    await player.turns('wide');
    const uncovered = await page.evaluate(() => {
      const { x, y, width, height } = vandrel.paymentsLogic.overlay!.getBoundingBox();
      const screen = vandrel.resolution.getBgRect();
      return Math.hypot(x - screen.x, y - screen.y, width - screen.width, height - screen.height);
    });
    expect(uncovered).toBeLessThan(1);

    // The minute of waiting has a test without a browser.
    await page.evaluate(() => {
      const { closeText } = vandrel.paymentsLogic.overlay!;
      closeText.setVisible(true);
      closeText.setOpacity(255);
    });
    await player.taps('Tap to stop waiting');
    await player.sees('Stopped waiting');
    await player.taps('OK');
    await page.evaluate(() => connector.payments.restore());
    await player.sees('Purchase restored');
    // The thanks do not stay until somebody looks.
    await Promise.all([player.sees('Coins bought: 500. Thank you!'), player.taps('Tap to claim')]);
    await player.isFree();
    expect(await player.readsCoins()).toBe(600);
  },
);
