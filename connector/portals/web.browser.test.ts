/*
 * Tries the ad block probe and the widget frame in a real browser. One small server, started
 * before the tests, hands out the built page script and three pages from memory. Each test opens a
 * page of its own, so `web.heard` starts empty, and works through the `web` global.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { closeBrowser, openBrowser, type Served, serve } from '../../tests/browser';
import { buildScript } from '../../tools/scripts';

let served: Served;

beforeAll(async () => {
  const files: Record<string, [type: string, body: string]> = {
    '/': ['text/html', '<body><iframe src="ad"></iframe><script src="web.js"></script>'],
    '/web.js': ['text/javascript', await buildScript('connector/portals/testing/web.page.ts', true)],
    '/ad': ['text/html', ''],
    '/widget': ['text/html', ''],
  };
  served = await serve(async (path) => files[path]);
});

afterAll(async () => {
  served.close();
  await closeBrowser();
});

async function openPage() {
  const page = await (await openBrowser()).newPage();
  await page.goto(served.url);
  return page;
}

test("the card widget's frame closes on its own word, and on nobody else's", async () => {
  const page = await openPage();
  // Waiting starts before the frame is opened, or its navigation could be missed.
  const opening = page.waitForEvent('framenavigated', (frame) => frame.url().endsWith('widget'));
  await page.evaluate(() => void web.openWidgetFrame('/widget', () => web.heard.push('closed')));
  const widget = await opening;
  // Added after the widget's own listener, so it runs second: on the widget's close, `closed` is
  // noted before `close`.
  await page.evaluate(() => addEventListener('message', ({ data }) => web.heard.push(data.action)));
  // Runs inside a frame, where `parent` is the page.
  const post = (action: string) => parent.postMessage({ action }, '*');
  const waitForHeard = (count: number) => page.waitForFunction((least) => web.heard.length >= least, count);

  await page.frame({ url: /ad$/ })!.evaluate(post, 'close');
  // Each message is awaited before the next is sent, which fixes their order in `heard`.
  await waitForHeard(1);
  await widget.evaluate(post, 'resize');
  await waitForHeard(2);
  // The message removes the very frame that sends it, so it is put off until `evaluate` has
  // returned.
  await widget.evaluate(() => void setTimeout(() => parent.postMessage({ action: 'close' }, '*')));
  await waitForHeard(4);
  // The first `close` came from the ad's frame and has no `closed` before it.
  expect(await page.evaluate(() => web.heard)).toEqual(['close', 'resize', 'closed', 'close']);
  // Only the ad's frame is left.
  expect(await page.locator('iframe').count()).toBe(1);
});

test('the page finds an ad blocker only where one hides its bait', async () => {
  const page = await openPage();
  // The probe serves as the promise's executor, so its callback is `resolve`.
  const probe = () => page.evaluate(() => new Promise(web.probeAdBlock));
  expect(await probe()).toBe(false);
  // Stands in for a blocker, hiding elements by their class.
  await page.addStyleTag({ content: '.adsbox { display: none !important }' });
  expect(await probe()).toBe(true);
});
