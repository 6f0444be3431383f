/*
 * Tests how a manager connects, retries, replaces and questions its plugins, with a faked clock
 * and a plugin that keeps each connect call-back until the test answers it. Every test starts with
 * a fresh connector setup and a manager holding one installed plugin that has not been told to
 * connect. `answer` replies to the newest attempt, `wait` moves the clock, and `reports` collects
 * each `changeStatus` event with its arguments.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConnectorEventEmitter } from '../ConnectorEventEmitter';
import { ConnectorTimeouts } from '../ConnectorTimeouts';
import { connector } from '../connector';
import type { Status } from '../constants';
import { BasePlugin, type StatusCallback } from './BasePlugin';
import { PluginsManager } from './PluginsManager';
import { SdkManager } from './SdkManager';

/** Connects when the test says so. */
class Plugin extends BasePlugin {
  /**
   * One entry for each attempt, so its length also tells how many attempts were made.
   */
  answers: StatusCallback[] = [];

  constructor(name = 'android', sdk?: string) {
    super('ads', name, { sdk });
  }

  override _connect(callback: StatusCallback): void {
    this.answers.push(callback);
  }
}

/**
 * Behaves the same but has another constructor, which is what `refreshPlugins` compares.
 */
class Other extends Plugin {}

let manager: PluginsManager<Plugin>;
let plugin: Plugin;
let detected: (new () => Plugin)[];
let reports: unknown[][];

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const platform = Object.assign(new ConnectorEventEmitter(), { isPaused: false });
  // The sdk manager must be in place before a manager is made, whose constructor subscribes to it.
  Object.assign(connector, { platform, config: {}, sdk: new SdkManager() });
  connector.timeouts = new ConnectorTimeouts();
  detected = [Plugin];
  // Reads the variable at each call, so a test can change what is detected later on.
  manager = new PluginsManager<Plugin>({ detector: () => detected });
  reports = [];
  // Subscribed before the plugin is installed, so that a report made too early would be caught
  // too.
  manager.on('changeStatus', (...report: unknown[]) => reports.push(report));
  plugin = new Plugin();
  manager.installPlugins([plugin]);
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const wait = (seconds: number) => vi.advanceTimersByTime(seconds * 1000);
const answer = (status: Status, detail?: unknown) => plugin.answers.at(-1)!(status, detail);

test('reports nothing until a plugin has decided', () => {
  expect(reports).toEqual([]);
  manager.connect();
  answer('connected', 'details');
  expect(reports).toEqual([['connected', 'details']]);
});

// Each round fails the current attempt, then moves the clock second by second until the next one
// begins. The last delay, 300 seconds, repeats. The later failures leave the common status as it
// was, so only the first is reported.
test('tries again after longer and longer waits, and says only once that it is off', () => {
  manager.connect();
  const waits: number[] = [];
  for (let attempt = 1; attempt <= 7; attempt++) {
    answer('disconnected');
    let seconds = 0;
    while (plugin.answers.length === attempt) {
      wait(1);
      seconds++;
    }
    waits.push(seconds);
  }
  expect(waits).toEqual([15, 30, 60, 120, 300, 300, 300]);
  expect(reports).toEqual([['disconnected', undefined]]);
});

/**
 * `attempts` is the number of connect calls seen once 15 more seconds have passed after the
 * ending.
 */
const endings: [name: string, play: () => void, status: Status, attempts: number][] = [
  ['a disabled plugin is left alone', () => answer('disabled'), 'disabled', 1],
  [
    'one that waits for consent is left alone',
    () => answer('disconnected', 'permission_not_asked'),
    'disconnected',
    1,
  ],
  [
    'without reconnecting, a failure is final',
    () => {
      connector.config.disableReconnect = true;
      answer('disconnected');
    },
    'disconnected',
    1,
  ],
  ['no answer within 20 seconds is a failure', () => wait(20), 'disconnected', 2],
];

test.each(endings)('%s', (_name, play, status, attempts) => {
  manager.connect();
  play();
  expect(manager.getStatus()).toBe(status);
  // This is the first retry delay, so a plugin that is to try again has done so by now. That is
  // why the time-out row expects 2 attempts and the others 1.
  wait(15);
  expect(plugin.answers).toHaveLength(attempts);
});

test('an answer that comes after the time-out or a disconnect changes nothing', () => {
  manager.connect();
  // Keeps the first attempt's call-back, since `answer` would reply to the newest one.
  const [late] = plugin.answers;
  wait(20);
  late!('connected');
  expect(manager.isConnected()).toBe(false);
  // Starts a second attempt without waiting, which the disconnect then abandons; its answer must
  // be dropped as well.
  manager.retry();
  manager.disconnect();
  answer('connected');
  expect(manager.isConnected()).toBe(false);
});

// The first `retry` starts attempt 2 at once. The second finds nothing waiting, and the cancelled
// timer starts no third attempt within the minute.
test('coming back to the game ends the wait for the next attempt', () => {
  manager.connect();
  answer('disconnected');
  manager.retry();
  answer('connected');
  manager.retry();
  wait(60);
  expect(plugin.answers).toHaveLength(2);
  expect(manager.isConnected()).toBe(true);
});

test('a plugin is replaced only when it has to be, and never during a request', () => {
  // The same class is detected again, so the very same instance must stay.
  manager.refreshPlugins();
  expect(manager.getPlugin()).toBe(plugin);

  const heard = vi.fn();
  const finish = manager.startRequest(heard);
  detected = [Other];
  manager.refreshPlugins();
  expect(manager.getPlugin()).toBe(plugin);
  // Ending the request first passes its result on and then lets the postponed refresh run.
  finish('bought');
  expect(heard).toHaveBeenCalledWith('bought');
  expect(manager.getPlugin()).toBeInstanceOf(Other);

  const hearLate = vi.fn();
  manager.on('error:details:android:late', hearLate);
  // The removed plugin no longer speaks through the manager, so its errors must not be heard.
  plugin.trigger('error:details', 'late');
  expect(hearLate).not.toHaveBeenCalled();
});

test('a wrong constant is no quiet "no"', () => {
  expect(manager.oneOf('ios', 'android')).toBe(true);
  expect(manager.oneOf(['ios'])).toBe(false);
  expect(() => manager.oneOf(undefined as unknown as string)).toThrow('Invalid plugin name');
});
