import { networkInterfaces } from 'node:os';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { closeBrowser, openBrowser } from '../../tests/browser';
import { readBuiltGame } from '../../tests/build';
import { type GameServer, startGameServer } from '../../tools/gameServer';
import { buildScript } from '../../tools/scripts';
import { DAY_MS } from '../servers/Clock';

let game: GameServer;

beforeAll(async () => {
  game = await startGameServer({ built: await readBuiltGame() });
});
afterAll(async () => {
  await closeBrowser();
  await game.close();
});

test('odd addresses are refused and the server goes on, for this machine alone', async () => {
  const statuses: number[] = [];
  const paths = ['/', '%E0', '?goto=moon', 'content/..%2Fpackage.json', 'content/kit/signs.ts', ''];
  for (const path of paths) statuses.push((await fetch(game.url + path)).status);
  expect(statuses).toEqual([404, 400, 400, 404, 200, 200]);
  const outer = Object.values(networkInterfaces())
    .flat()
    .find((network) => network?.family === 'IPv4' && !network.internal);
  await expect(fetch(game.url.replace('localhost', outer?.address ?? '127.0.0.2'))).rejects.toThrow();
});

test("another site's page that is open in the same browser changes nothing here", async () => {
  const strangers: [path: string, options: RequestInit][] = [
    ['?wipe', { headers: { 'sec-fetch-site': 'cross-site' } }],
    ['?wipe', { headers: { referer: 'http://example.com/' } }],
    ['panel/servers', { method: 'POST', body: '{}', headers: { 'sec-fetch-site': 'same-site' } }],
    ['panel/servers', { method: 'POST', body: '{}', headers: { origin: 'null' } }],
    // Another name of this machine, for which browsers name no sender.
    [game.url.replace('localhost', '0.0.0.0').concat('?wipe'), {}],
  ];
  for (const [path, options] of strangers) {
    const answer = await fetch(new URL(path, game.url), options);
    expect([path, await answer.text()]).toEqual([path, expect.stringContaining('Another site')]);
  }
  expect((await fetch(game.url, { headers: { 'sec-fetch-site': 'cross-site' } })).status).toBe(200);
});

test('the panel alone makes a veteran on a Tuesday, on a second phone, in a debug build', async () => {
  // High enough for a frame that is not scaled: the driver would miss the buttons in a scaled one.
  const page = await (await openBrowser()).newPage({ viewport: { width: 900, height: 920 } });
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(String(error.stack)));
  await page.addInitScript(
    `${await buildScript('tests/frames.page.ts')}\nif (window !== top) testFrames.install({});`,
  );
  await page.goto(`${game.url}panel`);
  const frame = (await (await page.waitForSelector('iframe')).contentFrame())!;
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const readDay = () => frame.evaluate(() => new Date().getDay());

  await press('Player');
  const form = page.locator('form:visible');
  await form.getByLabel('Phone').fill('anna');
  await form.getByLabel('Level').fill('80');
  await form.getByLabel('Registered').fill('8');
  await form.getByLabel('Weekday').selectOption('tuesday');
  await form.getByLabel('Debug build').selectOption('on');
  await press('Open the game');
  await frame.waitForFunction(() => globalThis.phone?.name === 'anna' && globalThis.vandrel?.allInitialized);
  const found = await frame.evaluate(() => ({
    level: vandrel.user.getHumanReadableNumber(),
    ageMs: Date.now() - vandrel.user.registered,
    debug: [vandrel.config.debugMode, connector.config.debugMode],
  }));
  expect([found.level, Math.floor(found.ageMs / DAY_MS), found.debug]).toEqual([80, 8, [1, true]]);
  expect(await readDay()).toBe(2);
  const isListed = () =>
    phone.listPhones().some(({ playerId }) => playerId === connector.platform.getUserID());
  expect(await frame.evaluate(isListed)).toBe(true);

  await press('+1 day');
  await expect.poll(readDay).toBe(3);
  const video = await frame.evaluateHandle(() => {
    const ends: unknown[] = [];
    phone.sheets.show({ look: 'video', title: 'A video', buttons: { skip: 'Skip' } }, (end) =>
      ends.push(end),
    );
    ends.push(connector.platform.isPaused);
    return ends;
  });
  await frame.getByRole('button', { name: 'Skip' }).click();
  expect(await video.evaluate((ends) => [...ends, connector.platform.isPaused])).toEqual([
    true,
    'skip',
    false,
  ]);

  await press('Offline');
  const reach = (url: string) =>
    fetch(`${url}/country`).then(
      () => 'reached',
      () => 'cut',
    );
  expect(await frame.evaluate(reach, game.servers.url)).toBe('cut');
  expect(errors).toEqual([]);
});
