import { expect } from 'vitest';
import { play } from '../../../tests/game';

const POINTS = 5000;

play('caught butterflies reach the table, and its end pays the winner', { level: 10 }, async (player) => {
  const { page } = player;
  await player.isFree();
  await page.evaluate((result) => {
    const now = Date.now();
    const record = { started: now, finish: now + 3_600_000, result, details: { unlocked: true, start: now } };
    vandrel.missionManager.add(vandrel.Mission.TYPE_KINGSCUP, record);
  }, POINTS);
  await player.taps('Level 10');
  await player.waitFor('the level', () => vandrel.environment.isGameScene(), undefined);
  await player.isFree();
  // The last butterfly holds the end of the level until its mark has landed.
  await player.solves();
  await player.waitFor(
    'the victory',
    () => vandrel.focusManager.currentWindow()?.name === 'victorywindow',
    undefined,
  );
  const marks = await page.evaluate(() => vandrel.Game.currentGame!.rewards.kingsCup!);
  expect(marks).toBeGreaterThan(0);
  await player.pressesBack();
  await player.waitFor('the map', () => vandrel.environment.isMainScene(), undefined);
  await player.isFree();

  await page.evaluate(() => vandrel.sideBar.findMissionIcon(vandrel.Mission.TYPE_KINGSCUP)!.onPressed());
  await player.sees(String(POINTS + marks));
  await page.evaluate(() => {
    const { now } = Date;
    Date.now = () => now() + 3_600_000;
  });
  await player.sees('The cup is over!');
  await player.taps('Claim');
  await player.taps('Tap to claim');
  await player.isFree();
  expect(await page.evaluate(() => vandrel.missionManager.findByType(74))).toBeUndefined();
});
