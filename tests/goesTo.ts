import { PATIENCE_MS, type Player } from './Player';

/** What leads from a victory to the next level, over windows and map. */
const WAYS_ON = ['Tap to continue', 'OK', 'Play', 'Bonus level', 'Hard level'];

/** Presses whatever leads on until the level has begun. */
export async function goesTo(player: Player, level: number): Promise<void> {
  const ways = [...WAYS_ON, `Level ${level}`];
  for (;;) {
    const found = await player.page.waitForFunction(
      ([number, names]) => {
        const game = globalThis.vandrel?.Game?.currentGame;
        // One whose save holds all its words is won as it opens.
        const isLeft = game?.outcome && game.outcome !== vandrel.Game.OUTCOME_VICTORY;
        if (!isLeft && game?.level.getHumanReadableNumber() === number) return 'there';
        for (const name of names) {
          const spot = eyes.findControl(name);
          if (spot) return spot;
        }
        return undefined;
      },
      [level, ways] as const,
      { timeout: PATIENCE_MS },
    );
    const spot = await found.jsonValue();
    if (!spot || spot === 'there') return;
    await player.page.touchscreen.tap(spot.x, spot.y);
  }
}

/** What the player owns. */
export function countCoins(player: Player): Promise<number> {
  return player.page.evaluate(() => vandrel.user.gold);
}

/** The level that the player has reached. */
export async function findPlace(player: Player): Promise<number> {
  await player.page.waitForFunction(() => globalThis.vandrel?.allInitialized, null, { timeout: PATIENCE_MS });
  return player.page.evaluate(() => vandrel.user.getVirtualLevel());
}
