import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { buildHostScript } from '../../../local/host/script';
import { type RunningServers, startServers } from '../../../local/servers/startServers';
import { closeBrowser, openBrowser, type Served, serve } from '../../../tests/browser';
import { buildScript } from '../../../tools/scripts';
import type { Synchronizer } from './Synchronizer';

declare global {
  /** The test's game: a level and coins. */
  var game: { users: { level: number }; coins: number };
}

let served: Served;
let servers: RunningServers;
let host: string;

beforeAll(async () => {
  servers = await startServers();
  const script = await buildScript('connector/page.ts', true);
  const attributes = Object.entries({
    'project-id': 'quillery',
    source: 'android',
    'pay-api-url': servers.url,
    'sync-api-url': servers.url,
    'remote-config-url': servers.url,
  }).map(([name, value]) => ` data-${name}="${value}"`);
  const files: Record<string, [type: string, body: string]> = {
    '/': ['text/html', `<body><script src="connector.js"${attributes.join('')}></script>`],
    '/connector.js': ['text/javascript; charset=utf-8', script],
  };
  served = await serve(async (path) => files[path]);
  host = await buildHostScript({});
});

afterAll(async () => {
  served.close();
  await closeBrowser();
  await servers.close();
});

/** A browser profile of its own. */
async function createPhone(): Promise<Page> {
  const context = await (await openBrowser()).newContext();
  await context.addInitScript(host);
  return context.newPage();
}

async function open(phone: Page): Promise<void> {
  await phone.goto(served.url);
  await phone.waitForFunction(() => globalThis.connectorInited);
  await phone.evaluate(() => {
    globalThis.game = JSON.parse(localStorage.getItem('game') ?? '{"users":{"level":0},"coins":0}');
    const { synchronizer, platform } = connector;
    const table = (name: 'users' | 'coins') => ({
      getInfo: () => game[name],
      updateInfo: (data: never) => void Object.assign(game, { [name]: data }),
    });
    synchronizer.on('checkSession:conflict', () => {
      const { newSession, localSnapshot, remoteSnapshot } = synchronizer.conflictData!;
      synchronizer.resolveConflict(localSnapshot, remoteSnapshot);
      if (synchronizer.status === 'pull') synchronizer.pull(newSession, remoteSnapshot!);
      else synchronizer.push(newSession);
    });
    platform.setUserID('__100');
    synchronizer.start({
      adapters: { users: table('users'), coins: table('coins') },
      getHeader: () => game.users,
      flush() {
        localStorage.setItem('game', JSON.stringify(game));
        return true;
      },
    });
  });
  await phone.waitForFunction(() => connector.synchronizer.status === 'idle');
}

const readCoins = (phone: Page) => phone.evaluate(() => game.coins);

function earn(phone: Page, coins: number): Promise<void> {
  return phone.evaluate((amount) => {
    game.users = { level: game.users.level + 1 };
    game.coins = amount;
    (connector.synchronizer as Synchronizer).addSendTask('users', 'coins');
    connector.synchronizer.send();
  }, coins);
}

const waitForAnswer = (phone: Page) =>
  phone.waitForFunction(
    () => !connector.synchronizer.transport.sending && !connector.synchronizer.transport.syncOut,
  );

test('what one phone earns reaches the other, also when the first dies before the server has answered', async () => {
  const [first, second] = [await createPhone(), await createPhone()];
  await open(first);
  await waitForAnswer(first);
  await earn(first, 5);
  await waitForAnswer(first);
  await open(second);
  expect(await readCoins(second)).toBe(5);

  await earn(second, 8);
  await waitForAnswer(second);
  servers.faults.add({ path: '/sync/', kind: 'stall', ms: 3000 });
  await earn(second, 13);
  await second.goto('about:blank');
  await open(first);
  expect(await readCoins(first)).toBe(8);
  await open(second);
  await waitForAnswer(second);
  await open(first);
  expect([await readCoins(second), await readCoins(first)]).toEqual([13, 13]);
});
