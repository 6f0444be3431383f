/*
 * Loads the built connector into a real browser page and checks how it behaves beside a simulated
 * phone. The script and the host are built once and shared by the tests, while each test gets a
 * browser context, page and error list of its own. A test calls `start`, which opens the served
 * page and waits for the connector, and then works inside the page through the globals `connector`
 * and `phone`. An uncaught error in the page fails the test during its clean-up, even if its own
 * expectations held.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { buildHostScript } from '../local/host/script';
import { closeBrowser, openBrowser, type Served, serve } from '../tests/browser';
import { buildScript } from '../tools/scripts';
import { builtInConfig } from './core/start/builtInConfig';

/**
 * Become attributes of the script tag. The addresses name no host, so requests go to the test's
 * own server: `/payments/quillery` here must stay the beginning of the matching key in `files`.
 */
const ATTRIBUTES = {
  'data-project-id': 'quillery',
  'data-source': 'android',
  'data-pay-api-url': '/payments/quillery',
  'data-metrics-api-url': '/metrics/quillery',
  'data-remote-config-url': '/remote',
};

declare global {
  /** What the test has heard in the page. */
  var heard: unknown[];
}

let served: Served;
let host: string;
let page: Page;
let errors: string[];

beforeAll(async () => {
  const script = await buildScript('connector/page.ts', true);
  const attributes = Object.entries(ATTRIBUTES).map(([name, value]) => ` ${name}="${value}"`);
  const files: Record<string, [type: string, body: string]> = {
    '/': ['text/html', `<body><script src="connector.js"${attributes.join('')}></script>`],
    '/connector.js': ['text/javascript; charset=utf-8', script],
    '/remote/quillery/config.json': ['application/json', JSON.stringify(builtInConfig)],
    '/payments/quillery/country/getbyip': ['application/json', '{"countryCode":"DE"}'],
  };
  // A path that is not in `files` gives undefined.
  served = await serve(async (path) => files[path]);
  host = await buildHostScript({ safePadding: { top: 30, bottom: 0, left: 0, right: 0 } });
});

afterAll(async () => {
  served.close();
  await closeBrowser();
});

// A new context has empty storage, so a player id saved by one test cannot reach the next. The
// function returned at the end is run by vitest after the test.
beforeEach(async () => {
  const context = await (await openBrowser()).newContext();
  page = await context.newPage();
  errors = [];
  page.on('pageerror', (error) => errors.push(String(error.stack)));
  // Runs before the page's own scripts on each navigation, so `phone` exists again after a reload.
  await page.addInitScript(host);
  return async () => {
    // Closed before the check: a failed expectation throws, and would leave the context open.
    await context.close();
    expect(errors).toEqual([]);
  };
});

/**
 * A second call within a test is a reload: the context, and with it the storage, is the same.
 */
async function start(): Promise<void> {
  await page.goto(served.url);
  await page.waitForFunction(() => globalThis.connectorInitStarted && globalThis.connectorInited);
}

test('starts on a phone, and the player stays the same over a reload', async () => {
  await start();
  const first = await page.evaluate(() => connector.platform.getUserID());
  expect(first).toMatch(/^__\d+$/);
  expect(await page.evaluate(() => connector.platform.getSafePadding()?.top)).toBe(30);
  // The country comes by a request that may end after the start, hence the wait. After the reload
  // below it is read at once, so it must be known by then.
  await page.waitForFunction(() => connector._countryManager.country === 'DE');

  // A space, a percent sign, a letter beyond ASCII, quotes and a backslash: each is easily lost
  // when a value is stored without proper escaping.
  await page.evaluate(() => connector.platform.setUserID('100 %&+ä"\\'));
  await start();
  expect(await page.evaluate(() => connector.platform.getUserID())).toBe('100 %&+ä"\\');
  expect(await page.evaluate(() => connector._countryManager.country)).toBe('DE');
});

test('stands still in the background, and connects again when the player is back', async () => {
  await start();
  const states = await page.evaluate(() => {
    const { platform, ads, _adsManager } = connector;
    const plugin = ads.getPlugin()!;
    plugin.permissionAsked = true;
    // A network that is out of reach at first.
    let isReachable = false;
    plugin._connect = (callback) => callback(isReachable ? 'connected' : 'disconnected');
    ads.connect();
    isReachable = true;

    const seen: unknown[] = [];
    const look = () => seen.push([platform.isPaused, _adsManager.getStatus()]);
    platform.on('pause', look);
    platform.on('resume', look);
    // `look` fills the three entries: on the pause, on the resume, and by the direct call. By the
    // time of the resume event the ads must already be connected again, which works because the
    // replaced `_connect` answers at once.
    phone.setForeground(false);
    phone.setForeground(true);
    look();
    return seen;
  });
  expect(states).toEqual([
    [true, 'disconnected'],
    [false, 'connected'],
    [false, 'connected'],
  ]);
});

test('stays paused until both the page and the portal let go', async () => {
  await start();
  const states = await page.evaluate(() => {
    const { platform } = connector;
    const plugin = platform.getPlugin()!;
    // The two reasons to pause overlap. The third step matters most: the page is back, yet the
    // portal still holds the pause.
    const steps = [
      () => plugin._toggleSdkPaused(true),
      () => phone.setForeground(false),
      () => phone.setForeground(true),
      () => plugin._toggleSdkPaused(false),
    ];
    return steps.map((step) => {
      step();
      return platform.isPaused;
    });
  });
  expect(states).toEqual([true, true, true, false]);
});

test('hears what the phone does', async () => {
  await start();
  await page.evaluate(() => {
    globalThis.heard = [];
    const { platform } = connector;
    platform.on('backButtonPressed', () => heard.push('back'));
    platform.on('updateSafePadding', () => heard.push(platform.getSafePadding()?.top));
    platform.on('attributionChanged', (attribution) => heard.push(attribution!.channel));
    phone.pressBack();
    phone.setSafePadding({ top: 50, bottom: 0, left: 0, right: 0 });
    // The same padding again must raise no event: a second 50 in `heard` would fail the
    // comparison.
    phone.setSafePadding({ top: 50, bottom: 0, left: 0, right: 0 });
    phone.setAttribution({ campaign: 'spring' });
  });
  await page.waitForFunction(() => heard.length >= 4 || heard.includes('spring'));
  expect(await page.evaluate(() => heard)).toEqual(['back', 50, 'spring']);
});

test('a store that cannot be read at first is no new player', async () => {
  await start();
  await page.evaluate(() => connector.platform.setUserID('player'));
  // Set before the page loads, since the store is opened during the start. Only the first call
  // fails, after 50 ms.
  await page.addInitScript(() =>
    phone.react('LocalStoragePlugin.initialize', { code: 1, data: {}, times: 1, delayMs: 50 }),
  );
  await start();
  expect(await page.evaluate(() => connector.platform.getUserID())).toBe('player');
  const calls = await page.evaluate(() => phone.calls.filter(({ method }) => method.endsWith('.initialize')));
  // The call that failed and its repetition.
  expect(calls).toHaveLength(2);
});

test('what is cancelled or lacking says so, and every call-back is called', async () => {
  await start();
  const answers = await page.evaluate(() => {
    const { platform, social, payments, ads } = connector;
    for (const { controls } of [phone.plugins.androidSocial, phone.plugins.messages])
      controls.outcome.set('cancel');
    // The game's banner rule does not wait for an answer.
    ads.showStickyCallback();
    ads.closeStickyCallback();
    // One call-back that never comes would keep the whole list from resolving, and the test would
    // time out.
    return Promise.all([
      platform.requestReview(),
      platform.share({ text: 'a' }),
      platform.startGame(),
      platform.createShortcut(),
      social.login(),
      social.joinCommunity(),
      social.request({}),
      payments.purchase({ id: 'gold' }),
      payments.restore(),
      ads.showRewardedVideo(),
      ads.showInterstitial(),
      ads.showSticky(),
      ads.closeSticky(),
      ads.checkAdBlock(),
    ]);
  });
  const nothing = undefined;
  // In the order of the calls above: the seventh, `social.request`, gives 1.
  expect(answers).toEqual([
    true,
    false,
    nothing,
    false,
    false,
    true,
    1,
    nothing,
    nothing,
    false,
    false,
    nothing,
    nothing,
    false,
  ]);
});
