/*
 * Checks that the store keeps its records whole through kills, tampering, full or emptied storage
 * and damaged texts. The device outlives the stores: each startStore(device) stands for a new
 * launch over what the previous one left, so most tests write, disturb device.stored or its
 * limits, and start again. Errors raised through setTimeout end up in reports, where the tests
 * count them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createRandom } from '../../../tools/random';
import { vandrel } from '../../vandrel';
import { createStore, type Device, startStore } from '../testing/createStore';
import { DataLoader } from './DataLoader';

let device: Device;
let reports: string[];

beforeEach(() => {
  reports = [];
  // Must come before the stub below, since fake timers install a setTimeout of their own and would
  // replace it.
  vi.useFakeTimers();
  // What is reported is raised on a later turn.
  vi.stubGlobal('setTimeout', (raise: () => void) => {
    // Runs the callback at once and keeps its error from breaking into the code that reported it.
    try {
      raise();
    } catch (error) {
      reports.push((error as Error).message);
    }
  });
  for (const name of ['log', 'warn', 'error'] as const) vi.spyOn(console, name).mockImplementation(() => {});
  device = createStore();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const { TYPES } = DataLoader;

test('an app killed between any two writes comes back with all of the last flush, or with none of it', () => {
  const random = createRandom(7);
  const names = ['SETTINGS', 'BOOSTERS', 'MISSIONS', 'META', 'OFFERS'] as const;
  let acknowledged: Record<string, number | undefined> = {};
  let stoppedFlushes = 0;
  for (let run = 1; run <= 5000; run++) {
    const store = startStore(device);
    // Undefined is allowed: a start that finishes an interrupted batch skips the comparison.
    expect(store.checksumMatch).not.toBe(false);
    const read = () => Object.fromEntries(names.map((name) => [name, store.load<number>(TYPES[name])]));
    // A kill before the batch's copy is stored leaves the acknowledged values; after it, the next
    // start completes the attempted ones. A mixture of both fails here.
    if (run > 1) expect([acknowledged, device.attempted]).toContainEqual(read());
    acknowledged = read();

    // Set after the start, so the start's own writes do not use it up. A flush of two records
    // needs four writes: the copy, both records and the checksum.
    device.writesToLive = Math.floor(random() * 25);
    for (let move = 1; device.isAlive && move < 9; move++) {
      const attempted = { ...acknowledged };
      for (const name of names) {
        if (random() < 0.5) continue;
        // Unique for each move, so a stale value cannot pass for a new one: run 12, move 3 gives
        // 123. It is never 0, which lets the next line take a falsy value for a removal.
        attempted[name] = random() < 0.2 ? undefined : run * 10 + move;
        if (attempted[name]) store.save(TYPES[name], attempted[name]);
        else store.remove(TYPES[name]);
      }
      // Noted before the flush, which may not end, and kept on the device for the next run to
      // compare.
      device.attempted = attempted;
      store.processSaveQueue();
      if (device.isAlive) acknowledged = attempted;
      else stoppedFlushes++;
    }
  }
  // Guards the test itself: a run adds at most one stopped flush, and with few of them the loop
  // would prove little.
  expect(stoppedFlushes).toBeGreaterThan(2000);
});

test('tampering is noticed once, also for a user record whose checksum was taken away', () => {
  const store = startStore(device);
  store.save(TYPES.ID, { version: '1.517.3', gold: 5 });
  store.processSaveQueue();
  expect(startStore(device).checksumMatch).toBe(true);
  device.stored.set(TYPES.ID, '{"version":"1.517.3","gold":5000}');
  // The first start finds the mismatch and stores a new checksum with its CORRUPTED mark, so the
  // second one matches.
  expect([startStore(device).checksumMatch, startStore(device).checksumMatch]).toEqual([false, true]);
  device.stored.delete(TYPES.CHECKSUM);
  // The missing record reads as NaN, which equals no checksum, and a user version after 1.237.0
  // demands the comparison.
  expect(startStore(device).checksumMatch).toBe(false);
  device.stored.delete(TYPES.CHECKSUM);
  device.stored.set(TYPES.ID, '{"version":"1.237.0"}');
  // Version 1.237.0 itself is not later than the limit, so without a checksum nothing is compared.
  expect(startStore(device).checksumMatch).toBeUndefined();
});

test('one value that cannot be stored does not hold up the others', () => {
  const store = startStore(device);
  const circle: { self?: object } = {};
  circle.self = circle;
  store.save(TYPES.SETTINGS, circle);
  store.save(TYPES.MISSIONS, undefined);
  store.save(TYPES.BOOSTERS, 3);
  expect(store.processSaveQueue()).toBe(true);
  // Only the circle is reported; the undefined value just gives a console warning.
  expect(reports).toHaveLength(1);
  const next = startStore(device);
  expect([next.load(TYPES.BOOSTERS), next.load(TYPES.SETTINGS), next.checksumMatch]).toEqual([
    3,
    undefined,
    true,
  ]);
});

test('a full storage is reported, the player is told, and play goes on in memory', () => {
  const store = startStore(device);
  store.save(TYPES.BOOSTERS, 1);
  store.processSaveQueue();
  device.room = 300;
  // Fits, but not beside its own copy.
  store.save(TYPES.SETTINGS, 'x'.repeat(200));
  // The copy fails and `{}` takes its place, which leaves room for the record.
  expect(store.processSaveQueue()).toBe(true);
  store.save(TYPES.BOOSTERS, 'x'.repeat(300));
  // With its JSON quotes the text has 302 characters, so it fails even after the copy has made
  // way.
  expect(store.processSaveQueue()).toBe(false);
  expect([store.localStorage.supported, connector.dataLoader.enabled]).toEqual([false, false]);
  expect(reports).toHaveLength(1);
  expect(store.load(TYPES.BOOSTERS)).toHaveLength(300);
  const next = startStore(device);
  // The `{}` left in the checksum's record marks an interrupted write, so the old value is read
  // without a comparison.
  expect([next.load(TYPES.BOOSTERS), next.checksumMatch]).toEqual([1, undefined]);
});

test('a damaged batch does not keep the store from working', () => {
  device.stored.set(TYPES.BOOSTERS, '1');
  device.stored.set(TYPES.CHECKSUM, '{"half":');
  const store = startStore(device);
  expect([store.load(TYPES.BOOSTERS), store.checksumMatch, reports.length]).toEqual([1, undefined, 1]);
  store.save(TYPES.BOOSTERS, 2);
  expect(store.processSaveQueue()).toBe(true);
  expect(startStore(device).checksumMatch).toBe(true);
});

test('a storage that was emptied by another page is left alone', () => {
  const store = startStore(device);
  // The client session is the marker whose absence from the device tells the store that somebody
  // emptied it.
  store._saveProcess(TYPES.CLIENT_SESSION, 1, { raw: true });
  device.stored.clear();
  store.save(TYPES.BOOSTERS, 1);
  expect(store.processSaveQueue()).toBe(false);
  // Not even a checksum may be written back.
  expect(device.stored.size).toBe(0);
  expect(vandrel.metrics.logEvent).toHaveBeenCalledWith('localstorage_cleared');
});

test('reads see what waits, what was removed, and what is damaged', () => {
  device.stored.set(TYPES.OFFERS, '{"half":');
  device.stored.set(TYPES.META, '{"dataCodes":"\\\\8^"}');
  const store = startStore(device);
  const settings = { sound: 1 };
  store.save(TYPES.SETTINGS, settings);
  // Identity matters here: a waiting value is handed out itself, so changing it changes what will
  // be saved.
  expect(store.load(TYPES.SETTINGS)).toBe(settings);
  expect(store.load(TYPES.SETTINGS, { raw: true })).toBe('{"sound":1}');
  store.save(TYPES.RATED, true, { raw: true });
  expect(store.load(TYPES.RATED)).toBe('true');
  store.remove(TYPES.SETTINGS);
  expect(store.load(TYPES.SETTINGS)).toBeUndefined();
  // The text in dataCodes is shifted back by one character code and then parsed as JSON.
  expect(store.load(TYPES.META)).toEqual([7]);
  expect([store.load(TYPES.OFFERS), store.load(TYPES.OFFERS), reports.length]).toEqual([
    undefined,
    undefined,
    1,
  ]);
  // Reading a damaged record must not overwrite it, as salvage may still need its text.
  expect(device.stored.get(TYPES.OFFERS)).toBe('{"half":');
});

test('a forgotten player leaves nothing behind, also when the app is killed meanwhile', () => {
  const store = startStore(device);
  for (const name of ['ID', 'BOOSTERS', 'MISSIONS'] as const) store.save(TYPES[name], 1);
  store.processSaveQueue();
  device.stored.set('other', '1');
  // Enough to store the batch of removals and begin on it, but not to finish all three records.
  device.writesToLive = 2;
  store.cleanAll();
  // The foreign key and the checksum's record make two, so more means that player records are
  // still there.
  expect(device.stored.size).toBeGreaterThan(2);
  const next = startStore(device);
  expect([next.haveSavedData(), next.checksumMatch]).toEqual([false, undefined]);
  // The next start completes the removals, and the key without the game's prefix stays.
  expect([...device.stored.keys()].sort()).toEqual(['other', TYPES.CHECKSUM].sort());
});

/**
 * Serialized because the storages below hand out text, as real ones do.
 */
const user = (level: number, progressCompare = 0) => JSON.stringify({ episode: 3, level, progressCompare });
test.each([
  ['further on in the cloud', user(5), user(6), 'cloud'],
  ['more done on the device', user(5, 10), user(5), 'local'],
  ['only in the cloud', undefined, user(0), 'cloud'],
  ['nowhere', undefined, undefined, 'equals'],
])('settles a conflict with the platform cloud: %s', (_name, local, remote, verdict) => {
  const store = startStore(device);
  const resolve = vi.fn();
  const storage = (text?: string) => () => ({
    // Answers only for the user record, so the verdict rests on that alone.
    getItem: (key: string) => (key === TYPES.ID ? text : undefined),
  });
  Object.assign(connector.cloudStorage, {
    resolve,
    getLocalStorage: storage(local),
    getCloudStorage: storage(remote),
  });
  store.onCloudConflict();
  expect(resolve).toHaveBeenCalledWith(verdict);
});
