import { expect } from 'vitest';
import { play } from './game';
import { countCoins, goesTo } from './goesTo';

/** The first two levels pay nothing. The third pays, and two coins lie on its board. */
const COINS = 7 + 2;

play('the first levels lead to the map, and are paid and kept once', { isBlind: false }, async (player) => {
  for (let level = 1; level <= 3; level++) {
    await goesTo(player, level);
    await player.solves();
  }
  await player.sees('Level complete!');
  expect(await countCoins(player)).toBe(COINS);

  // The app is killed in front of the victory, and then in the middle of the next level.
  await player.opens();
  await player.sees('Level 4');
  expect(await countCoins(player)).toBe(COINS);
  await goesTo(player, 4);
  await player.joins('hair');
  await player.page.waitForFunction(() => vandrel.Game.currentGame!.board.countDiscoveredWords());
  await player.opens();
  await goesTo(player, 4);
  await player.solves();
  await player.taps('Tap to continue');
  await player.sees('Level 5');
});
