/** A debug build reports what the others pass over: an action on a node that has left, a place that is no number. */
import { expect } from 'vitest';
import { play } from './game';
import { goesTo } from './goesTo';

const LEVELS = 20;
const LAYOUTS = ['upright', 'wide', 'square'] as const;

const options = { server: { isDebug: true }, pace: 6, timeout: 30 * 60_000 };

play(`a debug build plays ${LEVELS} levels without a report`, options, async (player) => {
  expect(await player.page.evaluate(() => vandrel.hooks.debugMode())).toBe(true);
  for (let level = 1; level <= LEVELS; level++) {
    await goesTo(player, level);
    if (level % 4 === 0) await player.turns(LAYOUTS[(level / 4) % LAYOUTS.length]!);
    await player.solves();
    expect(player.errors, `up to level ${level}`).toEqual([]);
  }
  await goesTo(player, LEVELS + 1);
});
