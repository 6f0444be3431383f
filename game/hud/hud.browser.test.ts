import { afterAll, expect, it } from 'vitest';
import { ask, closeStages, frames, openStage, placeOf, shoot } from '../ui/widgets/testing/openStage';

afterAll(closeStages);

it('bars, close button, path and outline on a real page', async () => {
  const { page, errors } = await openStage('game/hud/testing/hud.ts', { width: 500, height: 900 });
  await page.waitForFunction('stage.skip.isDisplayed() && stage.skip.displayedOpacity === 255');
  await shoot(page, 'hud');
  const { x, y } = await placeOf(page, 'close');
  await page.touchscreen.tap(x, y);
  expect(await ask(page, 'closed')).toEqual(['skip', 'close']);
  await ask(page, 'void bars[0].setPercentage(100, { animated: true, time: 0.2 })');
  await page.waitForFunction('stage.bars[0].from === 100');
  await shoot(page, 'hud-later');
  expect(errors).toEqual([]);
});

it('the upper right corner holds the buttons of its scene', async () => {
  const { page, errors } = await openStage('game/hud/testing/topArea.ts', { width: 375, height: 667 });
  const shown = () => ask<number>(page, 'buttons().length');
  expect(await shown()).toBe(2);
  // An unread answer marks the menu, but not while a level is played.
  expect(await ask(page, 'Boolean(buttons()[1].mark)')).toBe(false);
  await shoot(page, 'top-area');
  const { x, y } = await placeOf(page, 'buttons()[0]');
  await page.touchscreen.tap(x, y);
  expect(await ask(page, 'closed')).toEqual(['game']);

  await ask(page, "void open('main')");
  expect([await shown(), await ask(page, 'Boolean(buttons()[0].mark)')]).toEqual([1, true]);
  await page.setViewportSize({ width: 900, height: 450 });
  await page.waitForFunction('stage.vandrel.resolution.isHorizontal()');
  await frames(page);
  await shoot(page, 'top-area-wide');
  expect((await placeOf(page, 'buttons()[0]')).x).toBeGreaterThan(840);
  await ask(page, "void open('chat')");
  expect(await shown()).toBe(0);
  expect(errors).toEqual([]);
});

it('countdowns on a real page, and what becomes of them when their views go', async () => {
  const { page, errors } = await openStage('game/hud/testing/countDowns.ts', { width: 500, height: 900 });
  await shoot(page, 'countdowns');
  const texts = () => ask<string[]>(page, 'views.map((v) => (v.countDownView ?? v).text.getString())');
  expect((await texts()).slice(0, 3)).toEqual(['10:00:00', '3d 5h', 'Over']);
  await ask(page, 'pass(3000)');
  await page.waitForFunction("stage.finished.includes('prefab')");
  expect((await texts()).at(-1)).toBe('Done');
  await shoot(page, 'countdowns-later');
  await ask(page, 'column.removeFromParent()');
  expect(await ask(page, '[own, permanent, timer.countDown].map((c) => c.isRunning())')).toEqual([
    false,
    true,
    false,
  ]);
  await ask(page, 'pass(3000)');
  await page.waitForFunction("stage.finished.includes('permanent')");
  expect(await ask(page, 'finished')).toEqual(['prefab', 'permanent']);
  expect(errors).toEqual([]);
});
