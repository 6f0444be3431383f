import { afterAll, expect, test } from 'vitest';
import { startGameServer } from '../tools/gameServer';
import { closeBrowser, openBrowser } from './browser';

const LIMIT = 2_500_000;

afterAll(closeBrowser);

test('a new player can play after 2.5 MB', async () => {
  const game = await startGameServer({ production: true });
  const page = await (await openBrowser()).newPage({ viewport: { width: 375, height: 667 } });
  const network = await page.context().newCDPSession(page);
  await network.send('Network.enable');
  let bytes = 0;
  network.on('Network.loadingFinished', ({ encodedDataLength }) => {
    bytes += encodedDataLength;
  });
  await page.goto(game.url);
  await page.waitForFunction(() => vandrel.allInitialized && vandrel.environment.isGameScene());
  expect(bytes).toBeGreaterThan(LIMIT / 10);
  expect(bytes).toBeLessThan(LIMIT);
  await page.close();
  await game.close();
});
