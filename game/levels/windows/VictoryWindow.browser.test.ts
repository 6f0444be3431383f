import { expect } from 'vitest';
import type { Node } from '#engine';
import { play } from '../../../tests/game';

play('a victory shows its hero once, however the phone is turned', { level: 4 }, async (player) => {
  const { page } = player;
  /** Beside the window or in it. */
  const countHeroes = () =>
    page.evaluate(() => {
      const shown = vandrel.focusManager.currentWindow() as Node & {
        picture?: Node;
        persons?: { visible: boolean };
      };
      return Number(Boolean(shown.picture?.isDisplayed())) + Number(Boolean(shown.persons?.visible));
    });
  await player.turns('wide');
  await player.taps('Level 4');
  await player.isFree();
  await player.solves();
  await player.sees('Tap to continue');
  const coins = await page.evaluate(() => vandrel.user.gold);
  for (const layout of ['upright', 'wide', 'upright'] as const) {
    await player.turns(layout);
    await expect.poll(countHeroes).toBe(1);
  }
  await player.taps('Tap to continue');
  await player.sees(String(coins));
  await player.isFree();
  expect(await page.evaluate(() => vandrel.user.gold)).toBe(coins);
});
