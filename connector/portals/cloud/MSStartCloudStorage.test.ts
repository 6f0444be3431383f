/*
 * Runs the cloud arbiter together with this portal's plugin, which the first import registers,
 * against a fake portal and a fake device storage. start() builds both sides from two saves,
 * replaces the parts of the shared connector that are needed, and waits until the first exchange
 * is over. A test then changes the game's storage, moves the fake clock and compares the device,
 * the cloud and the list of writes. The clock must be moved by hand, because saves leave only
 * after a delay.
 */
import '..';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConnectorEventEmitter } from '../../core/ConnectorEventEmitter';
import { CloudStorage } from '../../core/cloud/CloudStorage';
import { connector } from '../../core/connector';
import { SimpleDataLoader } from '../../core/storage/SimpleDataLoader';
import { createMemoryStorage } from '../../core/storage/testing/createMemoryStorage';

type Save = Record<string, string | null>;

/**
 * The fake portal: what the cloud holds, the data of each save that succeeded, the signed-in user,
 * and a switch that makes saves fail. start() replaces it, so tests read it only afterwards.
 */
let portal: { save: Save; writes: Save[]; user?: object; isDown?: boolean };
let device: Map<string, string>;
let events: string[];

/**
 * The player's id is stored as JSON text: save('a', 3) gives "a" in its quotes and the level as
 * '3'. That is why a lone brace can serve below as a damaged id.
 */
const save = (id: string, level: number): Save => ({ pc_q_user_id: `"${id}"`, q: `${level}` });
const store = () => connector.dataLoader.getLocalStorage();

async function start(local: Save, cloud: Save, { isSignedIn = true, platformName = 'msstart' } = {}) {
  portal = { save: { ...cloud }, writes: [], user: isSignedIn ? { playerId: 'p' } : undefined };
  device = new Map(Object.entries(local as Record<string, string>));
  events = [];
  vi.stubGlobal('localStorage', createMemoryStorage(device));
  vi.stubGlobal('$msstart', {
    getSignedInUserAsync: async () => portal.user,
    cloudSave: {
      // A copy goes out, so that later writes to the fake cloud do not change what the plugin has
      // loaded.
      getDataAsync: async () => ({ ...portal.save }),
      async saveDataAsync({ data }: { data: Save }) {
        // Throwing before the push keeps failed saves out of the list of writes.
        if (portal.isDown) throw new Error('down');
        portal.writes.push(data);
        // A null stays in the fake cloud as a value and does not delete the key, so a removed key
        // is expected as null later on.
        Object.assign(portal.save, data);
      },
    },
  });
  Object.assign(connector, {
    config: { projectId: 'q', cloudStorage: true },
    info: { source: 'msstart', deviceID: '' },
    metrics: { logEvent: (name: string) => events.push(name) },
    social: new ConnectorEventEmitter(),
    platform: Object.assign(new ConnectorEventEmitter(), {
      isConnected: () => true,
      // platformName changes only this answer; info.source stays 'msstart' in every case. The
      // cases use it to compare a platform where differing ids settle the matter with one where
      // they do not.
      oneOf: (...names: string[]) => names.includes(platformName),
      getLocalStoragePrefix: () => '',
    }),
    dataLoader: new SimpleDataLoader(),
  });
  SimpleDataLoader.InitTypes();
  const arbiter = new CloudStorage();
  await new Promise<void>((resolve) => arbiter.initialize(resolve));
  // What the start itself wants saved waits one second in the plugin's batch; without this step
  // the cloud would still look untouched.
  await vi.advanceTimersByTimeAsync(1000);
  return arbiter;
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('window', globalThis);
  vi.spyOn(console, 'log').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/**
 * The last column is the level that both sides hold after the start, or 'conflict' when each must
 * keep its own. Local b at 9 against cloud a at 7 ends as 7 on both sides under 'web', but as a
 * conflict under 'msstart'.
 */
const starts: [name: string, local: Save, cloud: Save, platformName: string, level: string | 'conflict'][] = [
  ['a new device', {}, save('a', 7), 'msstart', '7'],
  ['an empty cloud', save('a', 3), {}, 'msstart', '3'],
  ['equal copies, one with a removed key', save('a', 3), { ...save('a', 3), q_gone: null }, 'msstart', '3'],
  ['one player, two copies', save('a', 3), save('a', 7), 'web', 'conflict'],
  ['a guest and an account', save('__1', 3), save('a', 7), 'web', 'conflict'],
  ['a second account', save('b', 9), save('a', 7), 'web', '7'],
  ['two ids where ids say nothing', save('b', 9), save('a', 7), 'msstart', 'conflict'],
  ['a damaged id', { ...save('a', 9), pc_q_user_id: '{' }, save('a', 7), 'web', 'conflict'],
];
test.each(starts)('at the start: %s', async (_name, local, cloud, platformName, level) => {
  const arbiter = await start(local, cloud, { platformName });
  const levels = level === 'conflict' ? [local.q, cloud.q] : [level, level];
  expect([device.get('q'), portal.save.q]).toEqual(levels);
  expect([arbiter.hasConflict(), arbiter.isEnabled()]).toEqual([level === 'conflict', true]);
});

test("the cloud stays as it is until a conflict is settled; the device's copy then replaces all of it", async () => {
  const arbiter = await start(save('a', 3), { ...save('a', 7), q_old: 'x' });
  // The game plays on while the conflict is open. Its 4 must stay off the cloud for now, yet be
  // part of the device's copy once that wins.
  store().setItem('q', '4');
  await vi.advanceTimersByTimeAsync(5000);
  expect(portal.writes).toEqual([]);
  arbiter.resolve('local');
  await vi.advanceTimersByTimeAsync(1000);
  expect([portal.save, arbiter.isEnabled()]).toEqual([{ ...save('a', 4), q_old: null }, true]);
});

test('a cloud copy that comes with a later sign-in is not overwritten by the running game', async () => {
  const arbiter = await start(save('__1', 3), save('a', 7), { isSignedIn: false });
  expect(events).toEqual(['cloud_connect-start', 'cloud_connect-not_signed_in']);
  const onDisable = vi.fn();
  arbiter.bus.on('conflict', () => arbiter.resolve('cloud'));
  arbiter.bus.on('disable', onDisable);
  // Only the other id field is set here; the plugin takes either one as a sign-in.
  portal.user = { publisherPlayerId: 'p' };
  (connector.social as unknown as ConnectorEventEmitter).trigger('login');
  // Moving the clock by nothing still lets the pending promises of the sign-in and the load
  // finish.
  await vi.advanceTimersByTimeAsync(0);
  store().setItem('q', '4');
  await vi.advanceTimersByTimeAsync(5000);
  expect([device.get('q'), portal.writes, onDisable.mock.calls.length]).toEqual(['7', [], 1]);
});

test('changes of one second go out together, and those of a failed save with a later one', async () => {
  await start(save('a', 3), save('a', 3));
  // The same text as in the cloud, so it must not appear in the first write.
  store().setItem('q', '3');
  store().setItem('q_a', '1');
  store().setItem('q_b', '1');
  await vi.advanceTimersByTimeAsync(1000);
  portal.isDown = true;
  store().removeItem('q_a');
  store().setItem('q_b', '2');
  await vi.advanceTimersByTimeAsync(1000);
  portal.isDown = false;
  store().setItem('q_b', '3');
  // The rest after the failed save runs out here, but the waiting changes do not leave by
  // themselves. The next change, q at 4, takes them along: the removal of q_a as null and only the
  // latest q_b.
  await vi.advanceTimersByTimeAsync(30_000);
  expect(portal.writes).toEqual([{ q_a: '1', q_b: '1' }]);
  store().setItem('q', '4');
  await vi.advanceTimersByTimeAsync(1000);
  expect(portal.writes[1]).toEqual({ q_a: null, q_b: '3', q: '4' });
});
