import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Player } from '../../../tests/game';
import type { BoardView } from '../../words/board/BoardView';
import { open } from '../testing/everyWindow';
import { openScreens } from '../testing/openScreens';

/** What only our art has: another maker's bundles know nothing of it. */
const ORNAMENTS: Record<string, string[]> = {
  windows: ['window_backdrop_png'],
  reward_window: ['reward_gift_json'],
  vip_window: ['vip_plate_png', 'vip_light_png'],
  subscription_window: ['veil_png', 'light_png'],
  lighting_rush: ['storm_wide_json', 'storm_tall_json'],
  minigame: ['beach_json'],
  rate_window: ['stars_json'],
  game: ['board_wide_png', 'hard_board_wide_png'],
};

let player: Player;

beforeAll(async () => {
  player = await openScreens({ layout: 'wide', isBlind: true });
  await player.page.evaluate((ornaments) => {
    for (const [bundle, keys] of Object.entries(ornaments)) {
      for (const key of keys) {
        const { frames, jsons } = vandrel.bundles[bundle]!;
        if (!(key in frames || key in jsons)) throw new Error(`${bundle} has no ${key}`);
        delete frames[key];
        delete jsons[key];
      }
    }
  }, ORNAMENTS);
});
afterAll(() => player?.close());

test.each([
  'RewardWindow',
  'GuideWindow',
  'VIPRewardedWindow',
  'SubscriptionWindow',
  'LightningRushWindow',
  'MiniGameWindow',
  'RateWindow',
])('%s opens without its ornaments', async (name) => {
  const { page } = player;
  await page.evaluate((window) => screens.prepare(window), name);
  await page.waitForFunction(() => screens.haveBundlesCome());
  await open(page, name);
  await page.evaluate(() => vandrel.focusManager.closeAllWindows());
  await player.isFree();
  expect(player.errors).toEqual([]);
});

test('a wide board keeps its band', async () => {
  await player.taps('Level 4');
  const hasBand = () => {
    const board = globalThis.vandrel.Game.currentGame?.board.getView() as BoardView | undefined;
    return board?.visible && [Boolean(board.boardBg)];
  };
  expect(await player.waitFor('looks at the board', hasBand, null)).toEqual([true]);
});
