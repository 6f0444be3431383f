/**
 * Whole-game tests: the real page on a phone, with all servers, played by touch. They read like play:
 *
 *   play('the first level leads to the second', {}, async (player) => {
 *     await player.joins('tea');
 *     await player.sees('Level 2');
 *   });
 */
import { test } from 'vitest';
import { PATIENCE_MS, Player, type PlayOptions } from './Player';

export { LAYOUTS, Player, type PlayOptions } from './Player';

/** A test that must catch something on its way asks for `pace: 1`. */
const PACE = 4;

/**
 * It ends with a free screen and without errors. What nobody looks at is neither read nor painted: a test of pictures
 * or sounds asks for `isBlind: false`.
 */
export function play(name: string, options: PlayOptions, run: (player: Player) => Promise<unknown>): void {
  test(name, { timeout: options.timeout ?? 4 * PATIENCE_MS }, async () => {
    const player = await Player.create({ pace: PACE, isBlind: !options.paints, ...options });
    try {
      await player.opens();
      await run(player);
      await player.leaves();
    } finally {
      await player.close();
    }
  });
}
