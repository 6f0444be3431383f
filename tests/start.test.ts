/*
 * Checks where a start leads: into the game for a new player, to the map for one at level 4. The
 * last test joins three words of the first level and leaves a screenshot and a printout of the
 * screen eight seconds later.
 */
import { expect } from 'vitest';
import { play } from './game';

play('a new player begins in the first level', {}, async (player) => {
  await player.isFree();
  expect(await player.page.evaluate(() => vandrel.environment.getScreen())).toBe('game');
});

play('a returning player begins on the map', { level: 4 }, async (player) => {
  await player.isFree();
  expect(await player.page.evaluate(() => vandrel.environment.getScreen())).toBe('main');
});

play('the first level leads to the second', { pace: 4 }, async (player) => {
  await player.joins('tea');
  await player.joins('sea');
  await player.joins('east');
  await player.page.waitForTimeout(8000);
  await player.page.screenshot({ path: '/tmp/shots/boot/after1.png' });
  console.log(
    await player.page.evaluate(() => [eyes.readAll(), vandrel.focusManager.focusHistory, eyes.listUnrest()]),
  );
});
