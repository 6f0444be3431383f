import { expect, test } from 'vitest';
import type { Node, Sprite } from '#engine';
import { BANKS, describeBank } from '../local/describePlayer';
import { startGameServer } from '../tools/gameServer';
import { openBrowser } from './browser';
import { play } from './game';
import { goesTo } from './goesTo';
import { PATIENCE_MS } from './Player';
import { files, findLaterPages, holdFiles, seesDialog, tapsDialog } from './troubles/troubles';

/** The first level's sounds, a tenth of a megabyte, come on top. */
const LIMIT = 1_300_000;

test('a new player can play after 1.3 MB', { timeout: 4 * PATIENCE_MS }, async () => {
  const game = await startGameServer({ production: true });
  const page = await (await openBrowser()).newPage({ viewport: { width: 375, height: 667 } });
  await page.goto(game.url);
  const bytes = await page.waitForFunction(() => {
    const [loaded] = performance.getEntriesByName('all waits are over');
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    const awaited = loaded && files.filter(({ startTime }) => startTime < loaded.startTime);
    return awaited?.reduce((sum, { transferSize }) => sum + transferSize, 0);
  });
  expect(await bytes.jsonValue()).toBeGreaterThan(LIMIT / 10);
  expect(await bytes.jsonValue()).toBeLessThan(LIMIT);
  await page.close();
  await game.close();
});

/** Runs in the page. From now on the set gets each picture whose page has not come when a frame should show it. */
function collectMissingPictures(): Set<string> {
  const missing = new Set<string>();
  const visit = (node: Node) => {
    if (!node.visible) return;
    for (const child of [...node.protectedChildren, ...node.children]) visit(child);
    if (!node.displayedOpacity) return;
    const { virtualResource, getTexture } = node as Partial<Sprite>;
    if (getTexture?.call(node)?.loaded === false) missing.add(String(virtualResource));
    if (!(node instanceof engineLibrary.Skeleton)) return;
    for (const { attachment, color } of node.pose.drawOrder) {
      if (attachment && color.a && !attachment.region.texture.loaded) missing.add(attachment.region.name);
    }
  };
  const look = () => {
    const scene = engineLibrary.director.getRunningScene();
    if (scene) visit(scene);
    requestAnimationFrame(look);
  };
  look();
  return missing;
}

let release: () => void;

play(
  'the first level lacks no picture without the later pages, and the next waits for them',
  {
    isBlind: false,
    async before(player) {
      release = await holdFiles(player, await findLaterPages());
    },
  },
  async (player) => {
    const missing = await player.page.evaluateHandle(collectMissingPictures);
    await player.joins('tea');
    // Without the lesson the wheel takes a word that is none, one that was found, and an extra one.
    await player.skipsLesson();
    for (const word of ['tse', 'tea', 'ate']) await player.joins(word);
    await player.sees('to fill the jar');
    await player.page.evaluate(() => vandrel.forces.closeRunningForce());
    await player.solves();
    await player.sees('Loading');
    release();
    await goesTo(player, 2);
    expect(await missing.evaluate((found) => [...found])).toEqual([]);
  },
);

play(
  'the map lacks no picture without the last pages',
  {
    level: 40,
    isBlind: false,
    async before(player) {
      release = await holdFiles(player, await findLaterPages(2));
    },
  },
  async (player) => {
    const missing = await player.page.evaluateHandle(collectMissingPictures);
    await player.sees('Level 40');
    await player.isFree();
    // The glass bank's icon has a bar; half of the players have the other bank.
    await player.page.evaluate(
      (records) => vandrel.missionManager.updateInfo(records, true),
      describeBank(BANKS.new, 435),
    );
    await player.sees('435');
    // A goal may be reached on the map.
    const seesGoal = () => {
      // It stays for as long as it is told again: on a busy machine it would go before the first look.
      vandrel.notification.create('Goal', { progress: { amount: 1, total: 2 } });
      return eyes.sees('1/2');
    };
    await player.waitFor('sees the goal', seesGoal, null);
    expect(await missing.evaluate((found) => [...found])).toEqual([]);
    release();
    // However late they come: the first window would lose a frame to them.
    const areOnGpu = () =>
      ['ui', 'main'].every((name) => {
        const page = engineLibrary.textureCache.get(vandrel.bundles[name]!.urls.third_page!);
        return (page as unknown as { handle?: WebGLTexture | null } | undefined)?.handle;
      });
    await player.waitFor('waits for the last pages on the GPU', areOnGpu, null);
  },
);

play('the shop has come near by the time that the map rests', { level: 40 }, async (player) => {
  await player.sees('Level 40');
  await player.isFree();
  // The data come a second time, since the first load has used them up.
  const hasCome = () => {
    const files = performance.getEntriesByType('resource');
    return files.filter(({ name }) => /tile_shop.*json$/.test(name)).length > 1;
  };
  await player.waitFor('waits for the files of the shop', hasCome, null);
  await player.page.route('**/packed/tile_shop/**', (route) => route.abort());
  await player.taps('plusButton');
  await player.sees('$2.99');
  await player.pressesBack();
});

/** Runs in the page: the places whose pictures are decoded. */
function readPlaces(): string {
  const { urls } = vandrel.bundles.game_background_vertical!;
  return Object.keys(urls)
    .filter((key) => engineLibrary.textureCache.get(urls[key]!)?.loaded)
    .join(' ');
}

play(
  'every level has another place, which is near before and gone after it',
  { level: 4 },
  async (player) => {
    const startsIn = async () => {
      await player.waitFor('reads the board', () => eyes.listNextWords(), null);
      return player.page.evaluate(readPlaces);
    };
    await player.taps('Level 4');
    const first = await startsIn();
    await player.solves();
    await player.taps('Tap to continue');
    await player.sees('Level 5');
    const next = await player.waitFor('waits for the next place', readPlaces, null);
    expect(next).not.toContain(first);
    await player.taps('Level 5');
    expect(await startsIn()).toBe(next);
  },
);

play(
  'a window whose frame does not come is tried again from the dialog of the page',
  {
    before: async (player) => files(await findLaterPages())(player),
    skipsWaits: true,
    expectedErrors: /gave up|Failed to load/,
  },
  async (player) => {
    await player.skipsLesson();
    await player.taps('Restore progress');
    await seesDialog(player, /Try again/);
    await player.page.unrouteAll();
    await tapsDialog(player);
    await player.sees('Sign in to keep');
    await player.pressesBack();
  },
);
