import { expect } from 'vitest';
import type { Node } from '#engine';
import { play } from '../../../tests/game';
import { collectsStickers, goesTo } from '../../../tests/goesTo';

const LOCKED = 'Complete the levels before this one to open it';
const PACE = 2;

/** Runs in the page. The game stands still then: on a busy machine the bubble would go before the next look. */
function holdBubble(text: string) {
  const { active } = vandrel.tooltipManager;
  if (!active || !eyes.sees(text) || active.getNumberOfRunningActions()) return undefined;
  eyes.hurry(0);
  const { x, width } = active.bg.getSceneBoundingBox()!;
  const isInside = x >= -1 && x + width <= vandrel.resolution.getSceneSize().width + 1;
  return { isInside, location: active.location };
}

play(
  'a press that cannot be followed is answered',
  { level: 20, user: { gold: 0 }, pace: PACE },
  async (player) => {
    const { page } = player;
    const goesOn = () => page.evaluate((pace) => eyes.hurry(pace), PACE);
    await player.isFree();
    await player.taps('22');
    const bubble = await player.waitFor('sees why it is locked', holdBubble, LOCKED);
    expect(bubble).toEqual({ isInside: true, location: 1 });
    // On the beach.
    await page.touchscreen.tap(15, 480);
    await page.evaluate(() => new Promise(requestAnimationFrame));
    expect(await page.evaluate(() => vandrel.tooltipManager.active?.isClosing ?? true)).toBe(true);
    await goesOn();

    await goesTo(player, 20);
    const extra = await page.evaluate(() => vandrel.Game.currentGame!.levelContent.extra![0]!);
    await player.joins(extra);
    await player.isFree();
    const seesBubble = player.waitFor(
      'sees the extra word again',
      (text) => {
        const { active } = vandrel.tooltipManager;
        return active?.visible && active.text!.getString() === text;
      },
      extra.toUpperCase(),
    );
    await Promise.all([seesBubble, player.joins(extra)]);
    await player.isFree();

    const word = await page.evaluate(() => vandrel.Game.currentGame!.board.words[0]!);
    await player.joins(word);
    await player.isFree();
    const banner = `You’ve already found “${word.toUpperCase()}”`;
    const holdBanner = (text: string) => {
      if (!eyes.sees(text)) return false;
      eyes.hurry(0);
      return true;
    };
    await Promise.all([player.waitFor('sees the banner', holdBanner, banner), player.joins(word)]);
    await page.evaluate(() => {
      vandrel.flags.set('monetization', 'disabled');
      vandrel.user.spendHard('hint', 100_000);
    });
    // It waits for the first, which a turn of the device does not cut short.
    await player.turns('wide');
    expect(await page.evaluate(() => vandrel.notification.current?.msg)).toBe(banner);
    await goesOn();
    await player.sees('Not enough coins');
    await player.seesNoMore('Not enough coins');
  },
);

/** Runs in the page: how far the banner at rest lies above the title at rest of the window on top. */
function measureGap() {
  const title = (vandrel.focusManager.currentWindow() as { windowTitle?: Node } | undefined)?.windowTitle;
  const plate = title?.getGlobalBoundingBox();
  if (!plate || !eyes.atRest({ x: plate.x, y: plate.y + plate.height })) return undefined;
  // One that shows is not repeated, and one that has left meanwhile comes again.
  vandrel.notification.create('Levels completed: 3');
  const banner = vandrel.Scenes.GetRunningScene()!.children.find(
    (node) => node instanceof vandrel.NotificationView,
  );
  if (!banner || banner.getNumberOfRunningActions()) return undefined;
  return [Math.round(banner.getGlobalBoundingBox().y - plate.y - plate.height)];
}

play('good news that comes with a victory leaves its title free', { level: 20 }, async (player) => {
  await player.isFree();
  await goesTo(player, 20);
  await player.isFree();
  await player.page.evaluate(() => vandrel.Game.currentGame!.win());
  await player.sees('Level complete!');
  const [gap] = await player.waitFor('sees the banner', measureGap, null);
  expect(gap).toBeGreaterThanOrEqual(10);
  await player.taps('Tap to continue');
  await collectsStickers(player);
});
