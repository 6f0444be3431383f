/*
 * These tests drive MakersServers through its public entry points: whole requests handed to
 * answer, operator commands given to controls.use, and the request class that stands in for the
 * browser's. Most servers here live in memory, so each test begins with an empty world. Only the
 * restart test gives a folder, since it closes one instance and opens another on the same files.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { createRequestClass } from '../testing/createRequestClass';
import { MakersServers } from './MakersServers';
import { ACCEPTED, matchRoute, route } from './Service';

// The file row passes because files are looked up by the full path before the project's name is
// cut off; without that name the same file is unknown. "%E0" is no complete UTF-8 sequence, so
// decodeURIComponent throws and the answer is 400 and not 404.
test.each([
  ['GET', '/quillery/own.json?_t=1', 200],
  ['GET', '/own.json', 404],
  ['GET', '/quillery/country/getbyip', 200],
  ['POST', '/quillery-rest/useridshistory/me', 200],
  ['POST', '/quillery-rest/newsync/__1/', 200],
  ['POST', '/quillery-rest/newsync/%E0/', 400],
  ['GET', '//', 404],
])('%s %s is answered with %i', (method, path, status) => {
  const servers = new MakersServers({ configuration: { 'quillery/own.json': {} } });
  expect(servers.answer({ method, path, body: '{}' }).status).toBe(status);
});

// Paths are split before they are decoded, so "a%2Fb" stays one part and becomes "a/b". Only the
// part with "?" may be missing, and a piece too many rules the route out.
test.each([
  ['/box/a%2Fb/7', { user: 'a/b', id: '7' }],
  ['/box/me/', { user: 'me', id: '' }],
  ['/box', undefined],
  ['/box/me/7/more', undefined],
])('the parts of %s', (path, parts) => {
  expect(
    matchRoute(
      route('GET /box/:user/:id?', () => ACCEPTED),
      'GET',
      path,
    ),
  ).toEqual(parts);
});

test('records, their deletion, choices and the clock outlive the process, and so does a wipe', () => {
  const folder = mkdtempSync(join(tmpdir(), 'servers-'));
  let servers = new MakersServers({ folder });
  // The closure reads the variable when the test ends, so it closes the instance of the last
  // restart, and does so before the folder goes.
  onTestFinished(() => {
    servers.close();
    rmSync(folder, { recursive: true });
  });
  const restart = () => {
    servers.close();
    servers = new MakersServers({ folder });
    return [
      servers.openStore('box').list(),
      servers.services.country.controls.code.get(),
      servers.clock.aheadMs,
    ];
  };
  const box = servers.openStore('box');
  box.set('kept', 1);
  box.set('deleted', 2);
  box.delete('deleted');
  servers.controls.use('country.code', 'RU');
  servers.controls.use('time.forward', { hours: '1' });
  // One hour is 60 * 60 * 1000 = 3,600,000 ms.
  expect(restart()).toEqual([[['kept', 1]], 'RU', 3_600_000]);
  servers.wipe();
  // A wipe empties the stores but keeps them open, so the same store must still take a record that
  // reaches the file.
  servers.openStore('box').set('later', 3);
  expect(restart()).toEqual([[['later', 3]], 'US', 0]);
});

test("support's permission for a progress holds until a phone has saved the copy, also for a guest who signs in", () => {
  const servers = new MakersServers();
  const post = <T>(path: string, body: object = {}) =>
    servers.answer({ method: 'POST', path, body: JSON.stringify(body) }).body as T;
  const { progress } = servers.services;
  progress.plant('__2', { users: { level: 9 } });
  const grant = progress.allowImport('__1', '__2');
  const fetch = (user: string) =>
    post<{ session: string; snapshot?: object }>(`/getprogress/${user}/__2`, { grant });
  const { session } = fetch('__1');
  progress.plant('__1', {});
  // Planting has replaced the session, so this save fails with error 99. It must not use up the
  // permission, as no copy was saved.
  expect(post(`/sync/__1/${session}`, { users: {} })).toEqual({ error: 99 });
  // The guest becomes another player, and the grant given to the old id has to work for the new
  // one.
  post('/users/off/__1', { newId: '__3' });
  const copy = fetch('__3');
  post(`/sync/__3/${copy.session}`, copy.snapshot);
  // Only the successful save ends the permission: the same grant is then answered with
  // "forbidden".
  expect([copy.snapshot, fetch('__3')]).toEqual([{ users: { level: 9 } }, 'forbidden']);
});

test('a request without a network meets the faults of the panel, and a replaced file', async () => {
  const servers = new MakersServers();
  const Request = createRequestClass(servers);
  const load = () =>
    new Promise((resolve) => {
      const request = new Request();
      request.open('GET', 'https://anywhere.example/common/abtest.json');
      request.onload = request.onerror = () => resolve([request.status, request.responseText]);
      request.send();
    });
  servers.controls.use('configuration.replace', { file: 'common/abtest.json', json: '{"a":1}' });
  servers.controls.use('network.addFault', { fault: 'no answer', path: '/common', times: '1' });
  // The two loads run one after the other, so the first takes the single fault and ends with
  // status 0, and the second gets the replaced file.
  expect([await load(), await load()]).toEqual([
    [0, ''],
    [200, '{"a":1}'],
  ]);
});

test('a request that no service knows fails the test, and not only the game that made it', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const Request = createRequestClass(new MakersServers());
  const request = new Request();
  request.open('POST', 'https://anywhere.example/greetings/anna');
  request.send();
  // Sending does not throw by itself; the error comes out of a timer, which is why the timers are
  // faked before the request is made.
  expect(() => vi.runAllTimers()).toThrow('No service answers POST /greetings/anna');
});
