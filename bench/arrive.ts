import type { Page } from 'playwright-core';
import { PATIENCE_MS } from '../tests/Player';

/** A window may wait for the one before it to be gone. */
const NEXT_WINDOW_MS = 1000;

/** For an address: a "go to" entry sets the phone's choices back, and an ad would come between two levels. */
export const NO_ADS = 'ads.loading=no fill';

/** Opens the game on its map, and declines the windows that the events bring up once. */
export async function reachMap(page: Page, url: string): Promise<void> {
  await page.goto(url);
  await declineWindows(page);
}

export async function declineWindows(page: Page): Promise<void> {
  const look = () => {
    const window = globalThis.vandrel?.focusManager?.currentWindow();
    if (window) return window.visible && !window.closed && 'window';
    return eyes.findControl('play_button') && !eyes.listUnrest().length && 'map';
  };
  for (;;) {
    const seen = await (await page.waitForFunction(look, null, { timeout: PATIENCE_MS })).jsonValue();
    if (seen === 'window') await page.evaluate(() => phone.pressBack());
    await page.waitForTimeout(NEXT_WINDOW_MS);
    if (seen === 'map' && (await page.evaluate(look)) === 'map') return;
  }
}
