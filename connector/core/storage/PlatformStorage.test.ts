import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { connector } from '../connector';
import { PlatformStorage } from './PlatformStorage';

const loadData = vi.fn();
const setData = vi.fn();
let isConnected = false;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  isConnected = false;
  Object.assign(connector, {
    info: { source: 'yandex', isMobile: false },
    platform: {
      whenConnected() {},
      isConnected: () => isConnected,
      getPlugin: () => ({ loadData, setData }),
    },
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('tries until the portal has given its values, and tells why it could not', async () => {
  const storage = new PlatformStorage();
  const errors: string[] = [];
  for (const name of ['load', 'get', 'set'] as const) {
    storage.bus.on(`error:${name}`, (code: string) => errors.push(`${name} ${code}`));
  }
  const onReady = vi.fn();
  storage.whenReady(onReady);
  storage.start();
  await vi.advanceTimersByTimeAsync(5000);
  expect([storage.get('coins'), await storage.set('coins', 1)]).toEqual([undefined, false]);

  isConnected = true;
  loadData.mockRejectedValueOnce(new Error('busy')).mockResolvedValue({ coins: 5 });
  await vi.advanceTimersByTimeAsync(60_000);
  expect([onReady.mock.calls.length, loadData.mock.calls.length, storage.get('coins')]).toEqual([1, 2, 5]);

  setData.mockResolvedValueOnce(undefined).mockRejectedValueOnce(new Error('full'));
  expect([await storage.set('coins', undefined), await storage.set('words', 1)]).toEqual([true, false]);
  expect([setData.mock.calls[0], storage.getKeys()]).toEqual([
    ['coins', null],
    ['coins', 'words'],
  ]);
  expect(errors).toEqual([
    'get storage_not_ready',
    'set storage_not_ready',
    'load storage_load_unknown_error',
    'set storage_set_unknown_error',
  ]);
});

test('is not there on Android', () => {
  connector.info.source = 'android';
  const storage = new PlatformStorage();
  storage.start();
  expect([storage.isSupported(), vi.getTimerCount()]).toEqual([false, 0]);
});
