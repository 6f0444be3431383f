import { vi } from 'vitest';
import { ConnectorEventEmitter } from '../../ConnectorEventEmitter';
import { ConnectorTimeouts } from '../../ConnectorTimeouts';
import { connector } from '../../connector';
import { SimpleDataLoader } from '../../storage/SimpleDataLoader';
import { createMemoryStorage } from '../../storage/testing/createMemoryStorage';
import { Synchronizer } from '../Synchronizer';
import type { SyncAdapters } from '../syncTypes';

/** A started synchronizer. Needs fake timers. A source or settings that the test gave to the connector before stay. */
export function createSynchronizer(
  adapters: SyncAdapters,
  stored: Record<string, unknown> = {},
  flush = () => true,
) {
  const storage = createMemoryStorage();
  vi.stubGlobal('localStorage', storage);
  const player = { id: 'me', token: undefined as string | undefined };
  const social = Object.assign(new ConnectorEventEmitter(), {
    isConnected: () => true,
    isLoggedIn: () => Boolean(player.token),
    invalidateAccessToken: (onSignedOut: () => void) => player.token || onSignedOut(),
  });
  Object.assign(connector, {
    config: { ...connector.config, projectId: 'quillery', syncApiURL: 'http://sync' },
    info: connector.info ?? { source: 'android' },
    platform: {
      isPaused: false,
      on() {},
      whenConnected: (callback: () => void) => callback(),
      getLocalStoragePrefix: () => '',
      getUserID: () => player.id,
      withTmpID: () => false,
      withDeviceID: () => false,
      getAccessToken: () => player.token,
    },
    social,
    dataLoader: new SimpleDataLoader(),
  });
  connector.timeouts = new ConnectorTimeouts();
  SimpleDataLoader.InitTypes();
  for (const [name, value] of Object.entries(stored)) {
    storage.stored.set(SimpleDataLoader.TYPES[name as 'SYNC'], JSON.stringify(value));
  }
  const synchronizer = new Synchronizer();
  const events: string[] = [];
  for (const name of [
    'changeStatus',
    'send:success',
    'send:error',
    'stream:error',
    'checkSession:conflict',
  ] as const) {
    synchronizer.on(name, (...[detail = '']: unknown[]) => events.push(`${name} ${detail}`.trim()));
  }
  synchronizer.initialize();
  synchronizer.connect();
  synchronizer.start({
    adapters,
    flush,
    getHeader: () => ({ level: 1 }),
    progressComparator: (header, remote) => Number(header.level) - Number(remote.level ?? 0),
  });
  const readStored = (name: keyof typeof SimpleDataLoader.TYPES) =>
    JSON.parse(storage.stored.get(SimpleDataLoader.TYPES[name]) ?? 'null');
  return { synchronizer, events, player, readStored, login: () => social.trigger('login') };
}
