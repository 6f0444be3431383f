import { PATIENCE_MS, type Player } from './Player';

/** What leads from a victory to the next level, over windows and map. */
const WAYS_ON = ['Tap to continue', 'OK', 'PLAY', 'Bonus level', 'Hard level', 'Tap to claim', 'box1'];
/** Every other window has come unasked, and is declined by the back key. */
const WINDOWS_ON_THE_WAY =
  /^(victory|levelstart|finishepisode|finisher|minigame|lose|.*reward)window$|^LeaguesUpgradeWindow$/;

/** Presses whatever leads on until the level has begun. */
export async function goesTo(player: Player, level: number): Promise<void> {
  const ways = [...WAYS_ON, `Level ${level}`];
  for (;;) {
    const spot = await player.waitFor(
      `goes to level ${level}`,
      ([number, names, onTheWay]) => {
        const game = globalThis.vandrel?.Game?.currentGame;
        // One whose save holds all its words is won as it opens.
        const isLeft = game?.outcome && game.outcome !== vandrel.Game.OUTCOME_VICTORY;
        if (!isLeft && game?.level.getHumanReadableNumber() === number) return 'there';
        const window = globalThis.vandrel?.focusManager?.currentWindow();
        const forced = eyes.findForced();
        if (forced) return eyes.atRest(forced)?.[0];
        if (window && !window.closed && vandrel.focusManager.checkEventNode(window)) {
          if (window instanceof vandrel.StickersRewardWindow) return 'stickers';
          if (!new RegExp(onTheWay).test(window.name)) return 'nudged';
        }
        for (const name of names) {
          const spot = eyes.findControl(name);
          // The play button rises through the toolbar, and a tap on its way would press another button.
          if (spot) return eyes.atRest(spot)?.[0];
        }
        return undefined;
      },
      [level, ways, WINDOWS_ON_THE_WAY.source] as const,
    );
    if (spot === 'there') return;
    if (spot === 'nudged') await declines(player);
    else if (spot === 'stickers') await collectsStickers(player);
    else await player.page.touchscreen.tap(spot.x, spot.y);
  }
}

/**
 * From level 20 on a victory ends with a pack, but for one in twenty. One tap skips its opening, the next puts the stickers
 * into the book.
 */
export async function collectsStickers(player: Player): Promise<void> {
  const { width, height } = player.page.viewportSize()!;
  const waitFor = (step: 'prompt' | 'end') =>
    player.waitFor(
      `waits for the pack's ${step}`,
      (wanted) => {
        const { focusManager } = vandrel;
        const window = focusManager.currentWindow();
        // The way back to the map holds a focus, and none is left when there was no pack.
        if (!(window instanceof vandrel.StickersRewardWindow))
          return (wanted === 'end' || !focusManager.isFocused()) && 'gone';
        return window.tapToSkip || window.tapToCollect ? 'asks' : false;
      },
      step,
    );
  await waitFor('prompt');
  while ((await waitFor('end')) === 'asks') await player.page.touchscreen.tap(width / 2, height / 2);
}

/** The key reaches the page by a timer; a look before that would press it twice. */
export async function declines(player: Player): Promise<void> {
  await player.pressesBack();
  await player.page.evaluate(() => new Promise((resolve) => setTimeout(resolve, 0)));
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
