import { beforeEach, expect, test, vi } from 'vitest';
import { connector } from '../connector';
import { SimpleDataLoader } from './SimpleDataLoader';
import { createMemoryStorage } from './testing/createMemoryStorage';

const reports: string[] = [];
vi.mock('../utils/throwAsync', () => ({ throwAsync: (message: string) => void reports.push(message) }));

let stored: Map<string, string>;
let loader: SimpleDataLoader;

beforeEach(() => {
  reports.length = 0;
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const memory = createMemoryStorage();
  stored = memory.stored;
  vi.stubGlobal('localStorage', memory);
  Object.assign(connector, {
    config: { projectId: 'quillery' },
    platform: { getLocalStoragePrefix: () => '' },
    dataLoader: new SimpleDataLoader(),
  });
  loader = connector.dataLoader;
  SimpleDataLoader.InitTypes();
});

test('a damaged record reads as absent, is reported once, and keeps its text until it is saved again', () => {
  stored.set('key', '{"half":');
  expect([loader.load('key'), loader.load('key')]).toEqual([undefined, undefined]);
  expect(reports).toHaveLength(1);
  expect(stored.get('key')).toBe('{"half":');
  loader.save('key', { whole: 1 });
  expect(loader.load('key')).toEqual({ whole: 1 });
});

test('a full storage is reported, and the value is kept for this run', () => {
  vi.spyOn(loader.getLocalStorage(), 'setItem').mockImplementation(() => {
    throw new Error('full');
  });
  expect(loader.save('key', 1)).toBe(false);
  expect(reports).toHaveLength(1);
  expect(loader.load('key')).toBe(1);
});

test('a storage that removes nothing is reported, and whoever asked goes on', () => {
  vi.spyOn(loader.getLocalStorage(), 'removeItem').mockImplementation(() => {
    throw new Error('not supported');
  });
  loader.remove('key');
  expect(reports).toHaveLength(1);
});

test('while disabled, values live in memory only, but the player can still be forgotten', () => {
  loader.save('pc_quillery_a', 1);
  loader.setEnabled(false);
  loader.save('pc_quillery_a', 2);
  expect(loader.load('pc_quillery_a')).toBe(2);
  loader.remove('pc_quillery_a');
  expect(loader.load('pc_quillery_a')).toBe(1);
  stored.set('other', '1');
  loader.cleanAll();
  expect([...stored.keys()]).toEqual(['other']);
});

test.each([
  ['a player of an earlier release', {}, { USER_ID: 'old', PAYMENTS: 'paid', PUSHES: 'planned' }],
  ['a player who has started anew', { USER_ID: 'new' }, { USER_ID: 'new', PUSHES: 'planned' }],
])('takes over the records of %s', (_name, present, expected) => {
  const { TYPES } = SimpleDataLoader;
  for (const [name, value] of Object.entries(present)) loader.save(TYPES[name as 'USER_ID'], value);
  const legacy = { quillery_user_id: 'old', quillery_payments: 'paid', quillery_local_pushes: 'planned' };
  for (const [key, value] of Object.entries(legacy)) stored.set(key, JSON.stringify(value));
  SimpleDataLoader.Migrate();
  const found = Object.entries(TYPES).filter(([, key]) => stored.has(key));
  expect(Object.fromEntries(found.map(([name, key]) => [name, loader.load(key)]))).toEqual(expected);
  expect(stored.has('quillery_payments')).toBe(true);
});
