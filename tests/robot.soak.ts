/*
 * Sends a robot through long sessions: one goes on past 60 of its minutes, the other weighs the
 * heap twice on the way to 40. Both tests share the options and the seed.
 */
import { expect } from 'vitest';
import { type Player, play } from './game';
import { NETWORK_ERRORS, Robot } from './Robot';

const options = {
  level: 4,
  user: { gold: 3000 },
  pace: 10,
  timeout: 60 * 60_000,
  expectedErrors: NETWORK_ERRORS,
};

/** Every run finds other troubles; a failure names its seed. */
const seed = Date.now() % 1_000_000;

play('an hour of play with bad luck', options, async (player) => {
  const robot = new Robot(player, seed);
  await robot.playsUntil(() => robot.minutes > 60);
});

async function measureHeap({ page }: Player): Promise<number> {
  // The phone remembers what the page has asked of it.
  await page.evaluate(() => phone.calls.splice(0));
  // Garbage is collected first, so that the size counts what is still held and not what merely
  // waits to be freed.
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  await session.detach();
  return usedSize;
}

play('memory does not grow from level to level', options, async (player) => {
  const robot = new Robot(player, seed);
  // The first ten minutes load what stays for good, so they belong to neither side of the
  // comparison.
  await robot.playsUntil(() => robot.minutes > 10, 0);
  const before = await measureHeap(player);
  await robot.playsUntil(() => robot.minutes > 40, 0);
  // A tenth is allowed for: 50 MB before lets anything under 55 MB pass.
  expect(await measureHeap(player)).toBeLessThan(1.1 * before);
});
