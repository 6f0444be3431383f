import { builtInConfig } from '../../connector/core/start/builtInConfig';
import { builtInProducts } from '../../connector/payments/tables/products';
import abTests from '../../content/bundles/boot/abtest/abtest_json.json';
import { remoteFiles } from '../../page/remoteFiles';
import { Action, Choice } from '../controls';
import type { MakersServers } from './MakersServers';
import { withLocalPictures } from './productPictures';
import type { Service } from './Service';

/** The remote configuration files. The page reads them when it starts. */
export function configuration(servers: MakersServers) {
  const replaced = servers.openStore<unknown>('configuration');
  const debug = new Choice('Debug build', ['off', 'on']);
  /** `portal` adds what only the maker's other games and other platforms need. */
  const scripts = new Choice('Scripts of the page', ['app', 'portal']);
  const appLovin = new Choice('android.appLovin', ['present', 'absent']);
  const rustore = new Choice('android.rustore', ['present', 'absent']);
  const testers = servers.openStore<true>('testers');
  const tester = new Action('Make a tester', { player: 'player' }, ({ player }) => testers.set(player, true));
  const piggyBank = new Choice('Piggy bank', ['old', 'new']);

  /** Those of the app's own tables that the controls change. */
  const changed: Record<string, () => unknown> = {
    'quillery/config.json': () => {
      const android = { ...builtInConfig.android };
      if (appLovin.get() === 'absent') delete android.appLovin;
      if (rustore.get() === 'absent') delete android.rustore;
      const ids = testers.list().map(([id]) => id);
      const lists = { ...builtInConfig.testers, android: { ids, deviceIds: [] } };
      return { ...builtInConfig, android, testers: lists, debugMode: debug.get() === 'on' };
    },
    'quillery/products.json': () => withLocalPictures(builtInProducts, servers),
    'common/abtest.json': () => ({
      ...abTests,
      piggyNewVsOld: { ...abTests.piggyNewVsOld, ...(piggyBank.get() === 'new' && { AWeight: 1 }) },
    }),
  };

  const choice = { file: Object.keys(remoteFiles), json: 'text' } as const;
  const replace = new Action('Replace a file', choice, ({ file, json }) =>
    replaced.set(file, JSON.parse(json)),
  );
  const restore = new Action('Restore the built-in files', {}, () => {
    replaced.clear();
    testers.clear();
  });

  return {
    title: 'Configuration, read at the start',
    controls: { debug, scripts, appLovin, rustore, tester, piggyBank, replace, restore },
    /** Who pays the smallest amount. */
    isTester: (player: string) => debug.get() === 'on' || testers.get(player) !== undefined,
    findFile: (path: string): unknown =>
      replaced.get(path) ??
      servers.options.configuration?.[path] ??
      changed[path]?.() ??
      (remoteFiles as Record<string, unknown>)[path],
  } satisfies Service;
}
