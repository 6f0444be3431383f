import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { connector } from '../connector';
import { BucketsLocalStorage } from './BucketsLocalStorage';
import type { InnerStorage } from './StorageBackend';

let stored: Map<string, string>;
let inner: InnerStorage;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  Object.assign(connector, { timeouts: { setTimeout, setInterval } });
  stored = new Map();
  inner = { getItem: (key) => stored.get(key), setItem: (key, text) => void stored.set(key, text) };
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function open(buckets = 8): Promise<BucketsLocalStorage> {
  const storage = new BucketsLocalStorage({ storage: inner, prefix: 'pc', buckets });
  const isReady = new Promise<void>((resolve) => storage.initialize(resolve));
  await vi.advanceTimersByTimeAsync(5000);
  await isReady;
  return storage;
}

test('keeps every flushed value when the page is killed between any two writes, also with other buckets', async () => {
  const expected: Record<string, string> = {};
  for (let round = 0; round < 60; round++) {
    let writesLeft = Number.POSITIVE_INFINITY;
    inner.setItem = (key, text) => {
      if (writesLeft-- > 0) stored.set(key, text);
    };
    const storage = await open(8 + (round % 3));
    expect(storage.getData('k')).toEqual(expected);
    for (let index = 0; index < 5; index++) {
      const key = `k${(round * 7 + index * 3) % 40}`;
      storage.setItem(key, `${round}`);
      expected[key] = `${round}`;
    }
    storage.removeItem(`k${round % 40}`);
    delete expected[`k${round % 40}`];
    await storage._flush();
    // Moves the queue into the buckets, and is cut somewhere in the middle of that.
    storage.lastProcessQueueTime = Number.NEGATIVE_INFINITY;
    writesLeft = round % 11;
    await storage._flush();
  }
});

test('buckets that cannot be read yet are not taken for empty ones', async () => {
  const first = await open();
  first.setItem('key', 'value');
  await first._flush();
  const read = inner.getItem;
  let failures = 2;
  inner.getItem = (key) => {
    if (failures-- > 0) throw new Error('not now');
    return read?.(key);
  };
  expect((await open()).getItem('key')).toBe('value');
});

test('collects new values in one record, and moves them into their buckets a hundred at a time', async () => {
  const storage = await open();
  storage.setItem('first', '1');
  await storage._flush();
  const write = vi.spyOn(inner, 'setItem');
  for (let index = 0; index < 99; index++) storage.setItem(`k${index}`, '1');
  await storage._flush();
  expect(write.mock.calls.map(([key]) => key)).toEqual(['pc_bucket_queue']);
  storage.setItem('last', '1');
  await storage._flush();
  expect(JSON.parse(stored.get('pc_bucket_queue')!)).toEqual({});
  expect((await open()).getAllKeys()).toHaveLength(101);
});
