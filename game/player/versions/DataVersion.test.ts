import { expect, onTestFinished, test } from 'vitest';
import { look, SYNC_MS, serverCopy, userId } from '../../system/progress/testing/phones';
import { type App, collectErrors, type GameStart, pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { DataVersion } from './DataVersion';
import { BACK_MIGRATIONS, MIGRATIONS } from './migrations';

const FUTURE = { appversion: '9.0.0', dataversion: 7, mindataversion: 3 };

const listMigrations = (app: App) =>
  app.events.map(([name]) => name).filter((name) => name.startsWith('migration'));
const readGameRecords = (app: App) =>
  app.phone.appStore
    .list()
    .filter(([key]) => key.startsWith('quillery'))
    .sort();

const old = (dataversion: number | undefined, current: number) => ({
  quillery_data_version: { dataversion },
  quillery_location_stage: 0,
  quillery_meta: { current },
});

const saves: [name: string, start: GameStart, migrations: number[]][] = [
  ['without a version', { stored: old(undefined, 0) }, [1, 2]],
  ['of version 1', { stored: old(1, 2) }, [2]],
  ['of this version', {}, []],
  ['of a release whose version is not trusted', { user: { version: '1.473.3' }, stored: old(2, 0) }, [1, 2]],
  ['of a newer app that allows older ones', { stored: { quillery_data_version: { dataversion: 5 } } }, []],
];

test.each(saves)('a save %s loads, and is migrated once', (_, start, migrations) => {
  const app = startGame({ level: 34, coins: 60, ...start });
  expect(listMigrations(app)).toEqual(migrations.map((version) => `migration-onload-${version}`));
  pass(SYNC_MS);
  expect(serverCopy(app)).toMatchObject({
    dataversion: { dataversion: 2 },
    locations: { stage: 2, progress: 3 },
    metha: { current: 2, location: 2, progress: 3 },
  });
  app.restart();
  expect([listMigrations(app), look()]).toMatchObject([[], { level: 34, onMap: 34, coins: 60 }]);
});

test("the server's copy of an old app is migrated before it is applied, and sent back whole", () => {
  const app = startGame({ level: 5, isOnline: false });
  app.servers.services.progress.plant(userId(), { users: { episode: 2, level: 3 } });
  app.isOnline = true;
  app.restart();
  pass(SYNC_MS);
  expect(listMigrations(app)).toEqual(['migration-onsync-1', 'migration-onsync-2']);
  expect(serverCopy(app)).toMatchObject({
    dataversion: { dataversion: 2 },
    locations: { stage: 2, progress: 3 },
  });
});

test('a save from the future is left untouched', () => {
  let before: unknown;
  const prepare = (app: App) => (before = readGameRecords(app));
  const app = startGame({ level: 34, stored: { quillery_data_version: FUTURE }, prepare });
  vandrel.user.earnHard('other', 5);
  pass(SYNC_MS);
  expect([readGameRecords(app), serverCopy(app)]).toEqual([before, undefined]);
  expect(listMigrations(app)).toEqual(['migration_incompat-onload-2']);
});

test("a copy from the future stays as it is on the server, and the device's save as it was", () => {
  const app = startGame({ level: 5, coins: 10 });
  pass(SYNC_MS);
  app.servers.services.progress.plant(userId(), { dataversion: FUTURE, users: { episode: 9 } });
  const before = structuredClone(serverCopy(app));
  app.restart();
  vandrel.user.earnHard('other', 5);
  pass(SYNC_MS);
  expect(serverCopy(app)).toEqual(before);
  app.isOnline = false;
  app.restart();
  expect(look()).toMatchObject({ level: 5, coins: 10 });
});

test('nothing of a migration that fails is written', () => {
  const app = startGame({ level: 5 });
  pass(SYNC_MS);
  const before = readGameRecords(app);
  const migrateOnLoad = () => {
    vandrel.dataLoader.save('quillery_half', 1);
    throw new Error('broken');
  };
  const create = () => ({ version: 3, migrateOnLoad, migrateOnSync() {} });
  MIGRATIONS.add(create);
  expect(() => new DataVersion().onLoad()).toThrow('broken');
  MIGRATIONS.delete(create);
  collectErrors(() => pass(SYNC_MS));
  expect([readGameRecords(app), connector.synchronizer.status]).toEqual([before, 'disable']);
});

const conversions: [name: string, forward: string[], back: string[], version: number, wallet: object][] = [
  ['merges its currencies', ['quillery'], [], 2, { gold: 210, soft: 0 }],
  ['must read a merged copy', [], ['quillery'], 3, { gold: 1, soft: 2 }],
  ['is not named', ['other'], ['other'], 2, { gold: 10, soft: 100 }],
];
test.each(conversions)('the wallet of a product that %s', (_, forward, back, dataversion, wallet) => {
  startGame({ level: 5 });
  const known = new Set(MIGRATIONS);
  onTestFinished(() => {
    for (const create of MIGRATIONS) if (!known.has(create)) MIGRATIONS.delete(create);
    BACK_MIGRATIONS.clear();
  });
  DataVersion.registerSoftToHardConversion(forward, back);
  const snapshot = { dataversion: { dataversion }, users: { gold: 10, soft: 100 } };
  new DataVersion().onSync(snapshot);
  expect(snapshot.users).toEqual(wallet);
});

test('missions that have become locations leave the stored list when the screen is free', () => {
  const app = startGame({ level: 5, stored: { quillery_missions: [{ type: '61v3', started: 1 }] } });
  app.showMap();
  pass(SYNC_MS);
  expect(vandrel.missionManager.needSaveAfterMigration).toBe(false);
  expect(String(readGameRecords(app))).not.toContain('61v3');
});
