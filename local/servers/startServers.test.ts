import { appendFileSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type RunningServers, type ServersOptions, startServers } from './startServers';

const folder = mkdtempSync(join(tmpdir(), 'servers-'));
const file = join(folder, 'progress.jsonl');
let servers: RunningServers;

const start = async (options: ServersOptions = {}) => {
  servers = await startServers({ folder, ...options });
};
beforeEach(() => start());
afterEach(async () => {
  await servers.close();
  rmSync(folder, { recursive: true, force: true });
});

async function post(path: string, body: unknown = {}, options: RequestInit = {}) {
  const request = { method: 'POST', body: JSON.stringify(body), ...options };
  const response = await fetch(servers.url + path, request);
  return response.json();
}

test('the better progress wins, and survives a server that was killed while it wrote', async () => {
  const { session } = await post('/newsync/__1/a', { level: 2 });
  await post(`/sync/__1/${session}`, { users: { level: 2 }, coins: 5, syncout: true });
  await post(`/sync/__1/${session}`, { coins: 6, header: {} });
  await servers.close();
  appendFileSync(file, '["__1",{"session":"half');
  await start();
  expect(await post(`/newsync/__1/${session}`, { level: 2 })).toEqual({});

  const behind = await post('/newsync/__1/a', { level: 1 });
  expect(behind.snapshot).toEqual({ users: { level: 2 }, coins: 6 });
  expect(await post(`/sync/__1/${session}`, { coins: 0 })).toEqual({ error: 99 });
  const ahead = await post('/newsync/__1/a', { level: 3 });
  expect(ahead).toEqual({ session: expect.not.stringMatching(behind.session) });
  expect(servers.makers.services.progress.read('__1')?.coins).toBe(6);
});

test('a request whose sender has given up does not undo what came after it', async () => {
  const { session } = await post('/newsync/__1/a');
  servers.faults.add({ path: '/sync/', kind: 'stall', ms: 200 });
  const old = post(`/sync/__1/${session}`, { coins: 1 }, { signal: AbortSignal.timeout(50) });
  await expect(old).rejects.toThrow();
  await post(`/sync/__1/${session}`, { coins: 2 });
  await new Promise((resolve) => setTimeout(resolve, 250));
  expect(servers.makers.services.progress.read('__1')).toEqual({ coins: 2 });
});

test('fails, lies and cuts as told, and only so often', async () => {
  servers.faults.add({ path: '/newsync/', kind: 'fail', status: 403 });
  servers.faults.add({ kind: 'lie', body: '0' });
  servers.faults.add({ kind: 'cut', done: true });
  expect((await fetch(`${servers.url}/newsync/__1/a`, { method: 'POST', body: '{}' })).status).toBe(403);
  expect(await post('/newsync/__1/a')).toBe(0);
  await expect(post('/newsync/__1/a')).rejects.toThrow();
  expect(await post('/newsync/__1/a')).toEqual({ session: expect.any(String) });
});

test('answers a page of another port: country, configuration, version, and takes its reports', async () => {
  await servers.close();
  await start({ version: '2.0.0', configuration: { 'common/exchange.json': { eur: 1 } } });
  const paths = ['/country/getbyip', '/common/exchange.json', '/latestversion/android', '/version.json?_t=1'];
  const answers = await Promise.all(paths.map(async (path) => (await fetch(servers.url + path)).json()));
  const version = { version: '2.0.0' };
  expect(answers).toEqual([{ countryCode: 'US' }, { eur: 1 }, version, version]);
  const unknown = await fetch(`${servers.url}/common/unknown.json`);
  expect([unknown.status, unknown.headers.get('access-control-allow-origin')]).toEqual([404, '*']);
  await fetch(`${servers.url}/log/`, { method: 'POST', body: 'An error - Line: 1' });
  await fetch(`${servers.url}/events/`, { method: 'POST', body: '{"batches":[{"a":1}]}' });
  const { log, batches } = servers.makers.services.metrics.controls;
  expect([log.entries, batches.entries]).toEqual([['An error - Line: 1'], [{ a: 1 }]]);
});
