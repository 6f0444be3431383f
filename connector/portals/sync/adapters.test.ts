/*
 * Runs the sync adapter of each portal against one fake portal: the `stored` object, which the
 * stubbed kits read and write, and `failures`, which makes them throw. A test calls `open` for a
 * page of the game, and two pages on one portal stand for two devices, since they share nothing
 * but the record. `beforeEach` renews the record, the globals and the fake clock, so no test
 * depends on another. The last tests leave the portals out and check how values are cut into pages
 * and how requests are counted.
 */
import '..';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { connector } from '../../core/connector';
import { createMemoryStorage } from '../../core/storage/testing/createMemoryStorage';
import { SyncTransportClient, type TransportAdapter } from '../../core/sync/SyncTransportClient';
import type { Snapshot } from '../../core/sync/syncTypes';
import { PagesTransportData } from './PagesTransportData';
import { RateLimitTransport } from './RateLimitTransport';

/** What the portal keeps, whichever it is. */
let stored: Snapshot;
/**
 * Whatever is set here is thrown as it is, before the record is touched.
 */
let failures: { read?: unknown; write?: unknown };

/**
 * The default is worked out at each call, so it covers the record as it stands then. Absent keys
 * are left out, and the copy keeps a page from changing the portal through what it has read.
 */
async function read(keys = Object.keys(stored)): Promise<Snapshot> {
  if (failures.read) throw failures.read;
  return structuredClone(
    Object.fromEntries(keys.filter((key) => key in stored).map((key) => [key, stored[key]])),
  );
}

async function write(values: Snapshot): Promise<void> {
  if (failures.write) throw failures.write;
  // Merges: a key that the write doesn't name stays, so an adapter has to overwrite what a full
  // write should drop.
  Object.assign(stored, structuredClone(values));
}

const player = { getDataAsync: read, setDataAsync: write };
const KITS = {
  FBInstant: { player },
  GSInstant: { player },
  ysdk: {
    getPlayer: async () => ({
      getData: () => read(),
      async setData(values: Snapshot) {
        await write(values);
        // Here the new values replace the whole record, so the adapter must send back even the
        // keys that aren't its own. The `write` before it serves to throw the planned failure.
        stored = structuredClone(values);
      },
    }),
  },
  $msstart: {
    cloudSave: { getDataAsync: () => read(), saveDataAsync: ({ data }: { data: Snapshot }) => write(data) },
  },
  ArkadiumSDK: {
    persistence: {
      getRemoteStorageItem: async (key: string) => (await read())[key] ?? null,
      setRemoteStorageItem: (key: string, text: string) => write({ [key]: text }),
    },
  },
  vkBridge: {
    async send(method: string, { keys, key, value }: { keys: string[]; key: string; value: string }) {
      if (method === 'VKWebAppStorageSet') return write({ [key]: value });
      const found = await read(keys);
      // An absent key is answered with an empty text, not left out.
      return { keys: keys.map((name) => ({ key: name, value: found[name] ?? '' })) };
    },
  },
};

beforeEach(() => {
  vi.useFakeTimers();
  for (const name of ['log', 'warn'] as const) vi.spyOn(console, name).mockImplementation(() => {});
  // A key of somebody else, which no adapter may return or remove.
  stored = { foreign: 'kept' };
  failures = {};
  // The kits reach `stored` and `failures` through the variables, so they also see objects
  // assigned later.
  for (const [name, kit] of Object.entries(KITS)) vi.stubGlobal(name, kit);
  vi.stubGlobal('localStorage', createMemoryStorage());
  Object.assign(connector, {
    config: { projectId: 'q' },
    platform: { getUserID: () => 'anna' },
    _platformManager: { trigger() {} },
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/** One page of the game on that portal. */
function open(source: string) {
  // A new adapter for each page: what one remembers of the portal is unknown to the other.
  const adapter: TransportAdapter = new SyncTransportClient.adapters[source]!();
  return {
    save: (data: Snapshot, syncout = false) =>
      new Promise<void>((resolve, reject) => adapter.saveData(data, { syncout }, resolve, reject)),
    load: () => new Promise<Snapshot | undefined>((resolve, reject) => adapter.loadData(resolve, reject)),
    loadSession: () => new Promise((resolve, reject) => adapter.loadSession(resolve, reject)),
  };
}

const PORTALS = ['instant', 'samsung', 'yandex', 'msstart', 'vk', 'arkadium'];
/**
 * 6000 characters, and 8000 once JSON has escaped the quotes.
 */
const LONG = { words: 'a"b'.repeat(2000) };

test.each([...PORTALS, 'test'])(
  '%s: another device reads what was added, and what a full write has left',
  async (source) => {
    const first = open(source);
    expect([await first.load(), await first.loadSession()]).toEqual([{}, undefined]);
    await first.save({ session: '1_a', users: { level: 1 }, jar: LONG });
    // `users` is replaced as a whole, while `session` and `jar`, not named here, must survive.
    await first.save({ users: { level: 2 } });
    const second = open(source);
    expect(await second.load()).toEqual({ session: '1_a', users: { level: 2 }, jar: LONG });
    await second.save({ session: '2_b', users: { level: 3 } }, true);
    // The first page has to ask the portal again: its own last session was `1_a`.
    expect(await first.loadSession()).toBe('2_b');
    const { jar, ...rest } = (await first.load())!;
    // A dropped table may come back as null, which is what the MSStart adapter writes over it, or
    // not at all. Both count as gone.
    expect([jar ?? undefined, rest, stored.foreign]).toEqual([
      undefined,
      { session: '2_b', users: { level: 3 } },
      'kept',
    ]);
  },
);

// The `test` adapter is left out because it works on `localStorage`, which `failures` doesn't
// reach.
test.each(PORTALS)("%s fails with the portal's error", async (source) => {
  failures = { read: 'offline', write: 'offline' };
  const page = open(source);
  for (const operation of [page.load, page.loadSession, () => page.save({ users: {} })]) {
    await expect(operation()).rejects.toBe('offline');
  }
});

test('a storage that the portal cannot parse is emptied', async () => {
  // Only reading fails, so the write that empties the storage can succeed.
  failures.read = { message: 'JSON parsing exception' };
  expect(await open('samsung').load()).toEqual({});
  // One empty record for each bucket key; the foreign text isn't among them.
  expect(Object.values(stored).filter((text) => text === '{}')).toHaveLength(32);
});

test('a table that has changed its page in a failed write leaves no old copy behind', async () => {
  const page = open('vk');
  await page.save({ filler: 'f'.repeat(2000), other: 'o'.repeat(1000), users: 'old'.repeat(100) });
  // Frees the room that `filler` took, so that `users`, growing from 300 to 1500 characters,
  // changes its page.
  await page.save({ filler: '' });
  failures.write = { error_data: { error_reason: 'Flood' } };
  const users = 'new'.repeat(500);
  await expect(page.save({ users })).rejects.toBeDefined();
  failures.write = undefined;
  // The repeated write must also clear the page where `users` was before the failure, or a new
  // reader could find the old text there.
  await page.save({ users });
  expect((await open('vk').load())!.users).toBe(users);
});

test('after "too many requests" the portal is left alone', async () => {
  const page = open('vk');
  failures.write = { error_data: { error_reason: 'Too many requests per second' } };
  for (let count = 0; count < 3; count++) await expect(page.save({ count })).rejects.toBe(failures.write);
  // The portal would still throw `failures.write`, so this other error shows that it wasn't asked
  // a fourth time.
  await expect(page.save({ count: 3 })).rejects.toBe('rateLimit');
});

test('pages: a long value is cut, checked when it is read, and leaves no piece when it shrinks', () => {
  const pages = new PagesTransportData();
  // The longest text that still fits uncut under this name; one more character, below, makes two
  // pieces.
  pages.addData({ users: 'x'.repeat(2033) });
  expect(Object.keys(pages.index)).toEqual(['users']);
  const texts = pages.addData({ users: 'x'.repeat(2034), session: '1_a' });
  expect(Object.keys(pages.index)).toEqual(['users#0', 'users#1', 'session']);
  expect(pages.index.session).toBe('syncpage_0');
  // One page gets a wrong letter and another is no longer JSON. `users` must then be dropped whole
  // rather than returned damaged, while `session`, on page 0, is still read.
  const damaged = { ...texts, syncpage_1: texts.syncpage_1!.replace('x', 'y'), syncpage_2: '{' };
  expect(pages.parseResponse(damaged)).toEqual({ session: '1_a' });
  // The page that is no longer needed is sent as an empty text, which overwrites the old piece.
  expect(pages.addData({ users: 'x' })).toEqual({
    syncpage_0: '{"session":"1_a","users":"x"}',
    syncpage_1: '',
  });
});

// The first two rows both come to 301 requests and differ only in how many are recent, so the
// total alone doesn't decide. The next two show the hourly ceiling: 240 + 760 = 1000 passes, 1001
// doesn't. The last is refused at 763.
test.each([
  [134, 166, 1, true],
  [133, 167, 1, false],
  [240, 0, 760, true],
  [240, 0, 761, false],
  [720, 42, 1, false],
])('after %i requests half an hour ago and %i now, %i more may go: %s', (earlier, now, count, isAllowed) => {
  const limit = new RateLimitTransport();
  limit.onRequest(1000);
  // With the 30 minutes below, the first 1000 requests are 61 minutes old at the check and must no
  // longer count.
  vi.advanceTimersByTime(31 * 60_000);
  limit.onRequest(earlier);
  vi.advanceTimersByTime(30 * 60_000);
  limit.onRequest(now);
  expect(limit.canMakeRequests(count)).toBe(isAllowed);
});
