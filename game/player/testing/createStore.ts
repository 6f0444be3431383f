import { vi } from 'vitest';
import { vandrel } from '../../vandrel';
import type { DeviceStorage } from '../store/BatchWriter';
import { DataLoader } from '../store/DataLoader';

/** What outlives the app. */
export interface Device {
  stored: Map<string, string>;
  /** So many writes until the app is killed. */
  writesToLive: number;
  isAlive: boolean;
  /** Characters that fit. */
  room: number;
  /** For the test's own notes. */
  attempted?: unknown;
}

export function createStore(): Device {
  return { stored: new Map(), writesToLive: Infinity, isAlive: true, room: Infinity };
}

/** A new start of the app on the device. */
export function startStore(device: Device): DataLoader {
  Object.assign(device, { writesToLive: Infinity, isAlive: true, room: Infinity });
  const sendTasks: string[] = [];
  vi.stubGlobal('connector', {
    info: { isNative: false },
    platform: { getLocalStoragePrefix: () => '', on() {} },
    cloudStorage: { on() {}, hasConflict: () => false },
    synchronizer: { sendTasks, addSendTask: (name: string) => void sendTasks.push(name) },
    dataLoader: {
      enabled: true,
      getLocalStorage: () => createStorage(device),
      setEnabled(enabled: boolean) {
        this.enabled = enabled;
      },
    },
  });
  Object.assign(vandrel, {
    config: { name: 'quillery', debugMode: false },
    timeouts: { setInterval() {} },
    metrics: { logEvent: vi.fn() },
  });
  const store = new DataLoader();
  vandrel.dataLoader = store;
  store.initialize();
  return store;
}

function createStorage(device: Device): DeviceStorage {
  const { stored } = device;
  const mirror = new Map(stored);
  /** The killed app may run on inside its own call, but sees only its own memory. */
  const write = (change: (texts: Map<string, string>) => void) => {
    const after = new Map(mirror);
    change(after);
    const size = [...after].reduce((sum, [key, text]) => sum + key.length + text.length, 0);
    if (size > device.room) throw new Error('full');
    change(mirror);
    if (device.writesToLive-- <= 0) device.isAlive = false;
    if (device.isAlive) change(stored);
  };
  const list = (prefix: string) => [...stored].filter(([key]) => key.startsWith(prefix));
  return {
    getItem: (key) => (device.isAlive ? stored : mirror).get(key),
    setItem: (key, text) => write((texts) => texts.set(key, text)),
    removeItem: (key) => write((texts) => texts.delete(key)),
    getData: (prefix) => Object.fromEntries(list(prefix)),
    clearData: (prefix) => {
      for (const [key] of list(prefix)) write((texts) => texts.delete(key));
    },
  };
}
