import { expect } from 'vitest';
import { play } from '../../../tests/game';
import { LAYOUTS } from '../../../tests/Player';
import type { FontStyle } from '../../ui/styles/fonts';

/** The amounts of a list, row by row. */
function readRows(options: { prefix?: string; font?: FontStyle }): string[] {
  const rewards = { hard: 6250, soft: 7, boosters: { 3: 1, 24: 2 } };
  const list = new vandrel.RewardsListComponent(rewards, { noShowControls: true, ...options });
  const rows = new Map<number, string[]>();
  for (const item of list.getTargets()) {
    const y = Math.round(item.getGlobalBoundingBox().y);
    rows.set(y, [...(rows.get(y) ?? []), String(item.text!.getString())]);
  }
  return [...rows.values()].map((row) => row.join(' '));
}

play('rewards stand side by side where there is room', { level: 4 }, async (player) => {
  const { page } = player;
  await player.isFree();
  expect(await page.evaluate(readRows, {})).toEqual(['6250 7', 'x1 x2']);
  // Of this font there are no drawn digits, which leave a gap before the last three.
  expect(await page.evaluate(readRows, { font: { size: 54, name: 'lagoon' } })).toEqual(['6 250 7', 'x1 x2']);
  await page.setViewportSize(LAYOUTS.wide);
  await page.waitForFunction(() => vandrel.resolution.isHorizontal());
  expect(await page.evaluate(readRows, { prefix: '+' })).toEqual(['+6250 +7 +1 +2']);
});

play('the prize of a full bar is taken once, however often it is tapped', { level: 4 }, async (player) => {
  const { page } = player;
  const readCoins = () => page.evaluate(() => vandrel.user.gold);
  await player.isFree();
  const before = await readCoins();
  const bar = await page.evaluateHandle(() => {
    const view = new vandrel.PrizeBarComponent({ reward: { hard: 5 }, onCollect: () => view.receivePrize() });
    vandrel.Scenes.GetRunningScene()!.addChild(view, 100);
    view.setAlignment({ x: { align: 'center' }, y: { align: 'center' } });
    view.updateProgress(14, 15);
    view.onClick();
    view.updateProgress(15, 15);
    return view;
  });
  await player.taps('prize');
  await bar.evaluate((view) => view.onClick());
  await page.waitForFunction((view) => !view.prize, bar);
  expect(await readCoins()).toBe(before + 5);
});
