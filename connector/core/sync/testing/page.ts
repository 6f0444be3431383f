import { DataLoader } from '../../../../game/player/store/DataLoader';
import { vandrel } from '../../../../game/vandrel';
import { ConnectorTimeouts } from '../../ConnectorTimeouts';
import { connector } from '../../connector';
import { SimpleDataLoader } from '../../storage/SimpleDataLoader';
import { SYNC_STATUS, Synchronizer } from '../Synchronizer';
import type { Snapshot, SyncAdapters } from '../syncTypes';
import { compareProgress, type Position, type State, TABLES, type TableName, type World } from './state';

/**
 * What runs in each page of the simulation: both real stores and the real synchronizer under a small game, which
 * changes several tables in each move and settles conflicts as the real one does.
 */
declare const world: World;

Object.assign(connector, {
  config: { projectId: 'quillery', syncApiURL: 'http://sync' },
  info: { source: 'android', isNative: false },
  platform: {
    isPaused: false,
    on: (event: string, listener: () => void) => world.onPlatform(event, listener),
    getLocalStoragePrefix: () => '',
    getUserID: () => '__1',
    getAccessToken: () => undefined,
  },
  social: { on: () => {} },
  cloudStorage: { on: () => {}, hasConflict: () => false },
});
globalThis.connector = connector;
Object.assign(vandrel, {
  config: { name: 'quillery', debugMode: false },
  metrics: { logEvent() {} },
  // Out of step with the synchronizer's own timers.
  timeouts: {
    setInterval: (run: () => void, ms: number) => setTimeout(() => setInterval(run, ms), world.pickDelay()),
  },
});

class ReportingStore extends DataLoader {
  override processSaveQueue(): boolean {
    const isStored = super.processSaveQueue();
    if (isStored) world.onFlushed(state);
    return isStored;
  }
}

connector.dataLoader = new SimpleDataLoader();
SimpleDataLoader.InitTypes();
connector.timeouts = new ConnectorTimeouts();
const store = new ReportingStore();
store.initialize();
world.onStart(store.checksumMatch);

const { ID, BOOSTERS, MISSIONS, SETTINGS, META } = DataLoader.TYPES;
const KEYS: Record<TableName, string> = {
  users: ID,
  boosters: BOOSTERS,
  missions: MISSIONS,
  settings: SETTINGS,
  coins: META,
};
const state = {} as State;
const adapters: SyncAdapters = {};
for (const name of TABLES) {
  Object.assign(state, { [name]: store.load(KEYS[name]) ?? { last: 0 } });
  adapters[name] = {
    getInfo: () => state[name],
    updateInfo(data: never) {
      world.beforeUpdateInfo();
      change(name, data);
    },
  };
}

function change<T extends TableName>(name: T, data: State[T]): void {
  state[name] = data;
  store.save(KEYS[name], data);
}

function play(): void {
  const { users, changed } = world.playOn(state.users);
  change('users', users);
  for (const name of changed) change(name, { last: users.last });
  world.onPlayed(state);
  synchronizer.addSendTask('users', ...changed);
}

function settleConflict(): void {
  const { conflictData, status } = synchronizer;
  if (status !== SYNC_STATUS.CONFLICT || !conflictData) return;
  const { newSession, localSnapshot, remoteSnapshot } = conflictData;
  synchronizer.resolveConflict(localSnapshot, remoteSnapshot);
  synchronizer.conflictData = undefined;
  if (synchronizer.status === SYNC_STATUS.PUSH) synchronizer.push(newSession);
  else synchronizer.pull(newSession, remoteSnapshot as Snapshot);
}

const synchronizer = new Synchronizer();
synchronizer.on('changeStatus', (status: string) => {
  world.onStatus(status);
  if (status === SYNC_STATUS.CONFLICT) setTimeout(settleConflict, world.pickDelay());
});
synchronizer.initialize();
synchronizer.connect();
synchronizer.start({
  adapters,
  flush: () => store.processSaveQueue(),
  getHeader: () => ({ ...state.users }),
  progressComparator: (header, remote) => compareProgress(header as Position, remote.users as Position),
});
setInterval(play, world.pickPlayInterval());
