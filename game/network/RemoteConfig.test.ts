import { beforeEach, expect, test, vi } from 'vitest';
import { vandrel } from '../vandrel';
import { type ConfigTable, RemoteConfig } from './RemoteConfig';

const SHIPPED = { remote: 'remoteconfig://common/abtest.json', test: { share: 1 } };

/** Ends the one request that is under way. */
let answer: ((table?: ConfigTable) => void) | undefined;
let requests: string[];

beforeEach(() => {
  answer = undefined;
  requests = [];
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.stubGlobal('connector', {
    config: { remoteConfigURL: 'http://config' },
    _loadConfig(address: string, callback: typeof answer) {
      requests.push(address);
      answer = callback;
    },
  });
  Object.assign(vandrel, { config: {}, flags: { norest: false } });
});

const ends: [name: string, received: ConfigTable | undefined, used: ConfigTable][] = [
  ['a newer table takes the place of the shipped one', { test: { share: 2 } }, { test: { share: 2 } }],
  ['without an answer the shipped table stays', undefined, SHIPPED],
];

test.each(ends)('%s, and everybody who waited hears of it once', (_name, received, used) => {
  const config = new RemoteConfig(SHIPPED);
  const heard: unknown[] = [];
  config.fetch(() => heard.push(['first', config.getJson()]));
  config.fetch(() => heard.push(['second', config.getJson()]));
  expect([requests, heard]).toEqual([[SHIPPED.remote], []]);
  answer!(received);
  config.fetch(() => heard.push(['late', config.getJson()]));
  expect(heard).toEqual([
    ['first', used],
    ['second', used],
    ['late', used],
  ]);
  expect(requests).toHaveLength(1);
});

const still: [name: string, table: ConfigTable, flags: { norest: boolean }][] = [
  ['a table that names another kind of address', { remote: 'https://elsewhere/x.json' }, { norest: false }],
  ['a game without a server', SHIPPED, { norest: true }],
];

test.each(still)('nothing is asked for by %s', (_name, table, flags) => {
  Object.assign(vandrel, { flags });
  const done = vi.fn();
  new RemoteConfig(table).fetch(done);
  expect([requests, done.mock.calls.length]).toEqual([[], 1]);
});
