import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { connector } from '../connector';
import { SyncTransportClient, type TransportAdapter } from './SyncTransportClient';
import type { Snapshot } from './syncTypes';
import { createSynchronizer } from './testing/createSynchronizer';

let portal: Snapshot;
const logEvent = vi.fn();

class PortalAdapter implements TransportAdapter {
  saveData: TransportAdapter['saveData'] = (data, { syncout }, onSuccess) => {
    portal = syncout ? data : { ...portal, ...data };
    onSuccess();
  };
  loadSession: TransportAdapter['loadSession'] = (onSuccess) => onSuccess(portal.session as string);
  loadData: TransportAdapter['loadData'] = (onSuccess) => onSuccess({ ...portal });
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  logEvent.mockClear();
  SyncTransportClient.adapters.test = PortalAdapter;
  Object.assign(connector, {
    info: { source: 'test' },
    config: { platformsync: true },
    metrics: { logEvent },
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

// The device is at level 1.
const cases: [
  name: string,
  local: string,
  portal: Snapshot,
  status: string,
  session: RegExp,
  pulls?: boolean,
][] = [
  ['the first device', 'a', {}, 'conflict', /^1_/],
  ['equal progress of another session', 'a', { session: '7_x', level: 1 }, 'conflict', /^8_/],
  ['the same session, no worse', '3_x', { session: '3_x', level: 0 }, 'idle', /^3_x$/],
  ['the same session, but worse', '3_x', { session: '3_x', level: 2 }, 'conflict', /^4_/, true],
];
test.each(cases)(
  'settles here what the server would settle: %s',
  (_name, local, stored, status, session, pulls) => {
    portal = stored;
    const { synchronizer } = createSynchronizer({}, { SYNC_SESSION: { session: local } });
    expect(synchronizer.status).toBe(status);
    expect(portal.session).toMatch(session);
    expect(Boolean(synchronizer.conflictData?.remoteSnapshot)).toBe(Boolean(pulls));
  },
);

test('a full push replaces everything in the portal, unless another device has taken over', () => {
  portal = { gone: 1 };
  const { synchronizer } = createSynchronizer({ coins: { getInfo: () => 5 } });
  const { newSession } = synchronizer.conflictData!;
  synchronizer.push(newSession);
  expect(portal).toEqual({ coins: 5, session: newSession });
  portal = { session: '9_other', coins: 8, level: 3 };
  synchronizer.syncOut();
  expect(portal.coins).toBe(8);
  expect(synchronizer.conflictData?.remoteSnapshot).toMatchObject({ coins: 8 });
});

test.each([
  [10_240, 10],
  [10_241, 25],
  [200 * 1024, 200],
])('%i stored characters count as %i kilobytes', (size, sizeClass) => {
  portal = { text: '' };
  portal.text = 'x'.repeat(size - JSON.stringify(portal).length);
  createSynchronizer({});
  expect(logEvent).toHaveBeenCalledWith(`sync_data_size_bucket-${sizeClass}`);
});
