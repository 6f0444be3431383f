import { expect, test } from 'vitest';
import { BANNER_HEIGHT } from '../../../local/host/plugins/ads';
import { type Player, play } from '../../../tests/game';
import { goesTo } from '../../../tests/goesTo';
import { listWindowFiles, openScreens } from '../../scenes/testing/openScreens';

const HINT = 3;

const countHints = ({ page }: Player) =>
  page.evaluate(() => vandrel.Game.currentGame!.board.calcHints().length);

play(
  'a hint is paid by video, also by one that never comes',
  { level: 8, user: { gold: 0 }, hasAds: true },
  async (player) => {
    const { page } = player;
    await goesTo(player, 8);
    await player.waitFor('waits for the wheel', () => eyes.listNextWords(), null);
    await page.evaluate(() => phone.plugins.ads.controls.video.set('finish'));
    await player.taps(`hint_${HINT}`);
    await expect.poll(() => countHints(player)).toBe(1);
    await player.isFree();

    await page.evaluate(() => {
      phone.plugins.ads.controls.video.set('no answer');
      vandrel.adsLimits.reset('booster_1');
      // Spares the test the network's rest after a video.
      const unit = connector._adsManager.getAdUnit(connector.ads.getPlugin()!, 'rewarded');
      unit.finishTime = undefined;
      unit.cache();
    });
    await player.waitFor(
      'waits for the next ad',
      () => connector.ads.isRewardedAvailable && eyes.listNextWords(),
      null,
    );
    await player.taps(`hint_${HINT}`);
    await player.sees('Tap to continue');
    const seesRefusal = () => {
      // The banner may have gone before the next look, and then comes again.
      vandrel.rewardedAdsManager.playRewarded(
        'product',
        () => {},
        () => {},
      );
      return eyes.sees('A video is already playing');
    };
    await player.waitFor('sees that one plays already', seesRefusal, null);
    await player.pressesBack();
    await player.taps('Tap to continue');
    await expect.poll(() => countHints(player)).toBe(2);
    expect(await page.evaluate(() => [vandrel.audio.muted, vandrel.environment.isGameScene()])).toEqual([
      false,
      true,
    ]);
  },
);

/** What would answer a tap and reaches under the banner. Shadows and maps, which fill the screen, may. */
function listUnderBanner(bannerHeight: number): string[] {
  const { pointerManager, focusManager, resolution, Scenes } = vandrel;
  const screen = resolution.getBgSize();
  const edge = (bannerHeight * screen.height) / innerHeight;
  const nodes = [Scenes.GetRunningScene() as import('#engine').Node];
  for (const node of nodes) nodes.push(...node.children.filter((child) => child.visible));
  return nodes.flatMap((node) => {
    const isControl = pointerManager.listHandlersForTarget(node).length && focusManager.checkEventNode(node);
    const { x, y, width, height } = node.getGlobalBoundingBox();
    // A row that is scrolled out of its list is neither seen nor pressed.
    let list = node.parent;
    while (list && !(list instanceof vandrel.ScrollView)) list = list.parent;
    const bottom = Math.max(y, list?.getGlobalBoundingBox().y ?? y);
    const isUnder = bottom < edge - 1 && y + height > 0 && x < screen.width && x + width > 0;
    return isControl && isUnder && height < screen.height / 2 ? [node.name || node.constructor.name] : [];
  });
}

test('nothing that can be pressed lies under the banner', { timeout: 300_000 }, async () => {
  const player = await openScreens({ hasAds: true });
  const { page } = player;
  const expectClear = (message: string) =>
    expect.poll(() => page.evaluate(listUnderBanner, BANNER_HEIGHT), { message }).toEqual([]);
  try {
    await page.evaluate(() => vandrel.country.setCountry('IN'));
    await player.waitFor('sees the banner', () => vandrel.resolution.paddings.banner?.bottom, null);
    await expectClear('on the map');
    const { elsewhere } = listWindowFiles();
    for (const name of await page.evaluate(() => screens.listWindows())) {
      if (elsewhere.includes(name)) continue;
      if (await page.evaluate((window) => screens.findExcuse(window), name)) continue;
      await page.evaluate((window) => screens.prepare(window).then(() => screens.open(window)), name);
      await player.waitFor(
        `looks at ${name}`,
        () => eyes.atRest(eyes.listControls()) && vandrel.focusManager.eventNodes.length,
        null,
      );
      await expectClear(`in ${name}`);
      await page.evaluate(() => vandrel.focusManager.closeAllWindows());
      await player.isFree();
    }
    await goesTo(player, 4);
    await player.waitFor('waits for the wheel', () => eyes.listNextWords(), null);
    await expectClear('in a level');
    expect(await page.evaluate(() => connector.ads.isStickyPlaying)).toBe(true);
  } finally {
    await player.close();
  }
});
