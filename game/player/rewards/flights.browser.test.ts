import { afterAll, expect, it } from 'vitest';
import { ask, closeStages, frames, openStage, shoot } from '../../ui/widgets/testing/openStage';

afterAll(closeStages);

it('rewards fly to their counters, which count when they land', async () => {
  const { page, errors } = await openStage('game/player/testing/flights.ts', { width: 375, height: 667 });
  // After a second of game time the page looks at the screen's size once more, which ends every flight.
  await page.waitForFunction('stage.vandrel.timeouts.getTime() > 1000');
  await frames(page);
  const isOver = () => page.waitForFunction('stage.movingNode.children.length === 0');
  // In one look: on a busy machine they land before the next.
  expect(await ask(page, '[fly({ hard: 50, boosters: { 3: 2 } }), shown()][1]')).toBe(100);
  await shoot(page, 'flight');
  await page.waitForFunction('stage.shown() === 150');
  await isOver();

  // A burst hides its source; a turn of the device ends it, and the coins count all the same.
  await ask(page, 'void fly({ hard: 100 }, { flyingAnimation: 6, keepSource: false })');
  await page.waitForFunction('!stage.isPresentShown()');
  await shoot(page, 'burst');
  await page.setViewportSize({ width: 667, height: 375 });
  await page.waitForFunction('stage.shown() === 250');
  await isOver();
  expect(errors).toEqual([]);
});
