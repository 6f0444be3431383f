import { expect } from 'vitest';
import { LAYOUTS, play } from './game';
import { countCoins, findPlace, goesTo } from './goesTo';

const LEVELS = 20;
/** Steps of the way from the last word to the map at which the app is killed. */
const KILLED_AFTER_MS = [0, 300, 700, 1200, 2000, 3500];

const HOUR_MS = 60 * 60_000;

const purses: number[] = [];

for (const layout of Object.keys(LAYOUTS) as (keyof typeof LAYOUTS)[]) {
  play(`levels 1 to ${LEVELS}, ${layout}`, { layout, pace: 2, timeout: HOUR_MS }, async (player) => {
    const { width, height } = LAYOUTS[layout];
    for (let level = 1; level <= LEVELS; level++) {
      await goesTo(player, level);
      const [word] = await player.page.evaluate(() => vandrel.Game.currentGame!.board.getUndiscoveredWords());
      // Killed after its last word, a level opens complete and wins by itself.
      if (word && level % 4 === 2) {
        // The screen turns while letters fly.
        await player.joins(word);
        await player.page.setViewportSize({ width: height, height: width });
        await player.page.waitForTimeout(500);
        await player.page.setViewportSize({ width, height });
      }
      await player.solves();
      // Each layout is killed in other levels, so that what is counted twice tells them apart.
      if ((level + purses.length) % 3 || level === LEVELS) continue;
      await player.page.waitForTimeout(KILLED_AFTER_MS[level % KILLED_AFTER_MS.length]!);
      await player.opens();
      // Killed before its last word was judged, the level goes on.
      if ((await findPlace(player)) === level) level--;
    }
    await player.sees('Level complete!');
    purses.push(await countCoins(player));
    expect(new Set(purses).size).toBe(1);
    await player.taps('Tap to continue');
    await player.sees(`Level ${LEVELS + 1}`);
  });
}
