import { expect, test, vi } from 'vitest';
import { MakersServers } from '../../../local/servers/MakersServers';
import { TYPES } from '../../player/store/storageKeys';
import { pass, skip, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';

test('an app from the store asks only for testers', () => {
  startGame({ level: 8, settings: { storeVersion: '99.0.0' } });
  pass(1000);
  expect(vandrel.newVersionChecker.hasNewVersion()).toBe(false);
  vandrel.config.debugMode = true;
  vandrel.newVersionChecker.check();
  pass(1000);
  expect(vandrel.dataLoader.load(TYPES.VERSION_CHECKER)).toMatchObject({ latestVersion: '99.0.0' });
});

test('a web page asks once a minute, and no more when it knows of a newer version', () => {
  const servers = new MakersServers({ version: '0.0.0' });
  const app = startGame({ level: 8, servers });
  vi.spyOn(vandrel.newVersionChecker, 'isStoreApp').mockReturnValue(false);
  const checkAfter = (ms: number) => {
    skip(ms);
    vandrel.newVersionChecker.check();
    pass(500);
    return app.requests.filter(({ path }) => path.includes('version.json')).length;
  };
  expect([checkAfter(0), checkAfter(30_000)]).toEqual([1, 1]);
  servers.options.version = '99.0.0';
  expect([checkAfter(30_000), checkAfter(90_000), vandrel.newVersionChecker.hasNewVersion()]).toEqual([
    2,
    2,
    true,
  ]);
});

test('a store without a check of its own leaves the question to the game server', () => {
  startGame({ level: 8, servers: new MakersServers({ version: '99.0.0' }) });
  const checker = vandrel.newVersionChecker;
  vi.spyOn(checker, 'isStoreApp').mockReturnValue(true);
  vi.spyOn(connector.platform, 'isLatestVersionCheckSupported').mockReturnValue(false);
  vi.spyOn(connector.platform, 'isTester').mockReturnValue(true);
  checker.check();
  pass(500);
  expect(checker.latestVersion).toBe('99.0.0');
});

test('the first run of a new version reports the reloads that led to it, and forgets the rest', () => {
  const record = { lastVersion: '0.0.0', latestVersion: '0.0.1', latestTime: 5, reloads: 2 };
  const app = startGame({ level: 8, stored: { quillery_version_checker: record } });
  expect(app.events).toContainEqual(['upgrade_success', { counter: 2 }]);
  expect(vandrel.dataLoader.load(TYPES.VERSION_CHECKER)).toEqual({ lastVersion: vandrel.config.version });
});
