/*
 * Follows a start from the loader to its first screen, which is the level for a new player and the
 * map for one with progress. Several tests hold back the packed game files, so that they can look
 * at the loader, turn the phone or leave the game at a known moment, and then release the files
 * and see where the start ends. The others load without such a stop, and one ends with a message
 * instead of a game.
 */
import { expect } from 'vitest';
import { LAYOUTS, type Player, play } from './game';
import { goesTo } from './goesTo';
import { holdFiles, playsOn } from './troubles/troubles';

const findScreen = ({ page }: Player) => page.evaluate(() => vandrel.environment.getScreen());

/** Begins a new player's start, and keeps it in the loader until `release` is called. */
function playLoading(name: string, run: (player: Player, release: () => void) => Promise<void>): void {
  // Set by `before`, which has to be done before the body of the test hands it on.
  let release: () => void;
  const before = async (player: Player) => {
    release = await holdFiles(player, '**/res/packed/game/**');
  };
  play(name, { before }, async (player) => {
    await player.sees('Loading...');
    await run(player, release);
  });
}

playLoading('a new player sees the loader fill, then the first level', async (player, release) => {
  const readBar = () => {
    const { loaderBackground } = vandrel.Scenes.GetRunningScene() as InstanceType<typeof vandrel.LoaderScene>;
    return loaderBackground?.progressBar?.getPercentage();
  };
  // The files are still held, so a full bar would be wrong here.
  expect(await player.waitFor('sees the bar move', readBar, null)).toBeLessThan(100);
  expect(await player.page.locator('#loading').count()).toBe(0);
  release();
  await player.isFree();
  expect(await findScreen(player)).toBe('game');
});

playLoading('the way back to saved progress finds its place before it shows', async (player, release) => {
  // Looks at every frame and notes each place where the button can be seen. A button that showed
  // at "10 20" and then moved to "10 40" would leave two entries, and the test wants one. The set
  // hangs on the global object because it is read by a later call into the page.
  await player.page.evaluate(() => {
    const places = new Set<string>();
    Object.assign(globalThis, { places });
    const look = () => {
      // The next look is asked for first, so an error in one frame does not end the watch.
      requestAnimationFrame(look);
      const button = vandrel.Scenes.GetRunningScene()?.getChildByName('restoreProgress');
      if (button?.visible && button.opacity) places.add(`${button.x} ${button.y}`);
    };
    look();
  });
  release();
  await player.sees('Restore progress');
  await player.isFree();
  const places = await player.page.evaluate(() => [...(globalThis as { places?: Set<string> }).places!]);
  expect(places).toHaveLength(1);
});

playLoading('a phone that is turned while the game loads gets a level that fits', async (player, release) => {
  const findPicture = (name: string) => {
    const { loaderBackground } = vandrel.Scenes.GetRunningScene() as InstanceType<typeof vandrel.LoaderScene>;
    return loaderBackground?.isVisible() && loaderBackground.bundleId === name;
  };
  const pictures = { wide: 'loading_scene_horizontal', upright: 'loading_scene_vertical' };
  // "wide" comes a second time to see that a picture already shown also returns.
  for (const layout of ['wide', 'upright', 'wide'] as const) {
    await player.page.setViewportSize(LAYOUTS[layout]);
    await player.waitFor(`sees the ${layout} picture`, findPicture, pictures[layout]);
  }
  release();
  await playsOn(player);
  // The first scene keeps them for a way back, and gives each back once.
  const countHolders = (names: string[]) => names.map((name) => vandrel.bundleLoader.handles[name]?.counter);
  // One holder each, although the wide picture was on the screen twice: turning back must not
  // count it again.
  expect(await player.page.evaluate(countHolders, Object.values(pictures))).toEqual([1, 1]);
});

playLoading('a start that ends in the background is there at the return', async (player, release) => {
  // Sent to the background before the release, so the rest of the loading happens there.
  await player.page.evaluate(() => phone.setForeground(false));
  release();
  await player.waitFor('waits for the end of the loading', () => vandrel.allInitialized, null);
  await player.page.evaluate(() => phone.setForeground(true));
  await playsOn(player);
});

play('a returning player begins on the map', { level: 4 }, async (player) => {
  await player.sees('Level 4');
  expect(await findScreen(player)).toBe('main');
});

play(
  'the first level leads to the second, and the next start to the map',
  { isBlind: false },
  async (player) => {
    await player.solves();
    await goesTo(player, 2);
    // Opens the game anew; the progress just made now leads to the map.
    await player.opens();
    await player.sees('Level 2');
    expect(await findScreen(player)).toBe('main');
  },
);

/**
 * Serves as `before`, so the start with this parameter and its checks come ahead of the body of
 * the test.
 */
const measuresLoading = async (player: Player) => {
  await player.page.goto(`${player.game.url}?testLoadingTime=1`);
  await player.sees('Loading finished');
  expect(await player.page.locator('#loading').count()).toBe(0);
};

play('a start that only measures the loading ends with a message', { before: measuresLoading }, (player) =>
  player.isFree(),
);
