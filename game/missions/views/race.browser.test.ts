/*
 * Plays one race from start to prize in a real page: it opens the window from the side bar, enters
 * a level, scores, returns, lets the time run out and claims. The steps build on each other, since
 * each needs the screen that the one before it left.
 */
import { expect } from 'vitest';
import { missions } from '../../../local/destinations/missions';
import { play } from '../../../tests/game';

play('a race shows its table, closes at its end, and pays the winner', { level: 20 }, async (player) => {
  const { page } = player;
  await player.isFree();
  // The method's source is pasted into an object literal and called in the page, so it cannot use
  // anything from this module's scope.
  await page.evaluate(`({ ${missions['sample-race'].arrive} }).arrive()`);
  await page.evaluate(() => vandrel.sideBar.findMissionIcon(900)!.onPressed());
  await player.sees('Beach Race');
  await player.sees(await page.evaluate(() => vandrel.settings.getNickname()));
  const countBoosters = () =>
    page.evaluate(() => vandrel.boosters.getAmount(3) + vandrel.boosters.getAmount(24));
  // Taken before the race pays out. Only the sum of both boosters is compared, so either may grow.
  const before = await countBoosters();

  await player.taps('PLAY');
  await player.waitFor('the level', () => vandrel.environment.isGameScene(), undefined);
  await player.isFree();
  await page.evaluate(() => {
    const mission = vandrel.missionManager.findByType(900)!;
    mission.update(1000);
    vandrel.focusManager.display({
      focus: 'back',
      actions: [
        (next) => {
          vandrel.Game.currentGame!.stop();
          vandrel.meta.gotoMainLocation(next);
        },
        (next) => mission.useMissionIntent(next),
      ],
    });
  });
  await player.sees('Beach Race');
  await page.evaluate(() => {
    // Keeps the real clock and moves it on by the time left, so the race ends without waiting and
    // time still runs.
    const { now } = Date;
    const timeLeft = vandrel.missionManager.findByType(900)!.getTimeLeft();
    Date.now = () => now() + timeLeft;
  });
  await player.taps('Claim prize');
  await player.taps('Tap to claim');
  await player.isFree();
  expect(await countBoosters()).toBeGreaterThan(before);
  const records = await page.evaluate(() => vandrel.missionManager.getInfo());
  expect(records.filter(({ type }) => type === 900)).toMatchObject([{ lastRemoved: expect.any(Number) }]);
});
