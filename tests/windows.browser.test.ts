/*
 * Measures the text of windows in the running page and checks that it stays readable on small and
 * turned phones. The first test plays to a level, fills the jar's window with a word and turns the
 * phone with the window open. The second opens windows one after another on a sideways screen and
 * ends with the number under a side icon. Both use measureWindow, which reads the current window,
 * so one must be open before it is called.
 */
import { expect, test } from 'vitest';
import type { Node } from '#engine';
import type { ScaledProgressBar } from '../game/hud';
import { openScreens } from '../game/scenes/testing/openScreens';
import type { ExtraWindow } from '../game/words/jar/ExtraWindow';
import { play } from './game';
import { goesTo } from './goesTo';

const LEVEL = 8;
/** In CSS pixels. */
const READABLE = 12;

/**
 * The smallest text of each, in French on the smallest phone held sideways, where all but the album are shown beside the
 * coins: what will be charged must be readable there.
 */
const SMALLEST_TEXTS: Record<string, number> = {
  SubscriptionWindow: 11.5,
  NoAdsWindow: 11.8,
  OldPiggyBankWindow: 13,
  VIPRewardedWindow: 11,
  FriendRequestsWindow: 15,
  StickersBookWindow: 9,
  StickersCollectionWindow: 9,
};
const SMALLEST_AMOUNT = 9;

/** Runs in the page. */
function measureWindow() {
  const { focusManager, resolution } = vandrel;
  const window = focusManager.currentWindow()!;
  // A window without a wrapper is measured by its own box.
  const { wrapper = window } = window as Partial<ExtraWindow>;
  // Scales multiply on the way down, and the walk stops at a node that has a font size. A font of
  // 30 in a node scaled by 0.5, under an outer scale of 0.8, counts as 12. Hidden branches add
  // nothing.
  const listSizes = (node: Node & { getFontSize?(): number }, outerScale: number): number[] => {
    const scale = outerScale * node.scaleY;
    if (!node.visible) return [];
    if (node.getFontSize) return [node.getFontSize() * scale];
    return node.children.flatMap((child) => listSizes(child, scale));
  };
  // The gap is the smallest distance to the four edges, and negative if the box sticks out. In a
  // scene of 640 by 360, a box at 30, 20 with a size of 580 by 310 leaves 30, 20, 30 and 30, so
  // the gap is 20.
  const { x, y, width, height } = wrapper.getGlobalBoundingBox();
  const scene = resolution.getSceneSize();
  return {
    // With the button and its seal below the frame.
    smallestText: Math.min(...listSizes(window, resolution.scale / resolution.devicePixelRatio)),
    gapToEdge: Math.min(x, y, scene.width - x - width, scene.height - y - height),
  };
}

play('the fullest window can be read however the phone is turned', { level: LEVEL }, async (player) => {
  const { page } = player;
  await player.isFree();
  await goesTo(player, LEVEL);
  await player.isFree();
  // The word is taken from the level itself, so the window has something to list and the test can
  // look for it after each turn.
  const word = await page.evaluate(() => vandrel.Game.currentGame!.levelContent.extra!.at(-1)!);
  await player.joins(word);
  await player.isFree();
  await player.taps('cookieJar');
  await player.sees('Found in this level');

  // Wide comes twice, since the layout must also be right on the way back from upright.
  for (const layout of ['wide', 'upright', 'wide'] as const) {
    await player.turns(layout);
    await player.waitFor('sees the cross', () => eyes.atRest(eyes.findControl('closeButton')), null);
    await player.sees(word);
    const { smallestText, gapToEdge } = await page.evaluate(measureWindow);
    expect(smallestText, layout).toBeGreaterThanOrEqual(READABLE);
    expect(gapToEdge, layout).toBeGreaterThanOrEqual(20);
  }
  await player.taps('closeButton');
});

test('windows that sell, the album and side icons can be read on a small phone held sideways', async () => {
  const player = await openScreens({ language: 'fr', isBlind: true });
  const { page } = player;
  // This player is opened by hand, so it must be closed even when an expectation fails.
  try {
    await page.setViewportSize({ width: 640, height: 360 });
    // The new size reaches the game's layout only after the page has handled the resize.
    await player.waitFor('turns the phone', () => vandrel.resolution.frameWidth === 640, null);
    for (const [name, smallest] of Object.entries(SMALLEST_TEXTS)) {
      await page.evaluate(async (window) => {
        await screens.prepare(window);
        screens.open(window);
        if (!window.startsWith('Stickers')) vandrel.focusManager.showControlsWhileFocused('MenuBarGoldItem');
      }, name);
      // Measuring too early could find no text, and the minimum of an empty list is Infinity,
      // which would pass.
      await player.waitFor(`sees ${name}`, () => vandrel.focusManager.eventNodes.length, null);
      const readSmallest = async () => (await page.evaluate(measureWindow)).smallestText;
      // Polling gives a window that is still growing time to reach its full size.
      await expect.poll(readSmallest, { message: name }).toBeGreaterThanOrEqual(smallest);
      // The next round measures the current window, so this one must be gone.
      await page.evaluate(() => vandrel.focusManager.closeAllWindows());
      await player.isFree();
    }
    const readAmount = () =>
      page.evaluate(() => {
        const { findSideBar, resolution, ComponentUtils } = vandrel;
        const view = findSideBar()?.slots.find(({ iconView }) => iconView)?.iconView;
        const bar =
          view && (ComponentUtils.findChildByName(view, 'progress') as ScaledProgressBar | undefined);
        const { height = 0 } = bar?.barText?.getGlobalBoundingBox() ?? {};
        const pixels = (height * resolution.scale) / resolution.devicePixelRatio;
        // The drawn height divided by the text's own height gives the scale of all parents at
        // once. A font of 20 in a text 24 high that is drawn 12 pixels high counts as 10. Until
        // the icon has its text the result is 0, which keeps the poll going.
        return bar?.barText ? (bar.barText.getFontSize() * pixels) / bar.barText.height : 0;
      });
    await page.evaluate(() => {
      const { SideBarIcon, sideBar, bundles } = vandrel;
      const icon = new SideBarIcon({
        available: true,
        animation: bundles.sidebar!.jsons.pack_icon_json,
        priority: 9,
        progress: { amount: 750, target: 1000 },
      });
      sideBar.addTemporaryIcon(icon);
    });
    await expect.poll(readAmount, { message: 'under an icon' }).toBeGreaterThanOrEqual(SMALLEST_AMOUNT);
  } finally {
    await player.close();
  }
});
