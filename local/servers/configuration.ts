import { builtInECPM } from '../../connector/ads/ecpm';
import { builtInConfig } from '../../connector/core/start/builtInConfig';
import { builtInAdjust } from '../../connector/metrics/loggers/adjustTable';
import { builtInExchangeRates } from '../../connector/payments/tables/exchangeRates';
import { builtInProducts } from '../../connector/payments/tables/products';
import abTests from '../../content/bundles/boot/abtest/abtest_json.json';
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

  /** The tables that the app brings itself. Without an answer it would wait for them for up to 15 seconds. */
  const files: Record<string, () => unknown> = {
    'quillery/config.json': () => {
      const android = { ...builtInConfig.android };
      if (appLovin.get() === 'absent') delete android.appLovin;
      if (rustore.get() === 'absent') delete android.rustore;
      const ids = testers.list().map(([id]) => id);
      const lists = { ...builtInConfig.testers, android: { ids, deviceIds: [] } };
      return { ...builtInConfig, android, testers: lists, debugMode: debug.get() === 'on' };
    },
    'quillery/products.json': () => withLocalPictures(builtInProducts, servers),
    'quillery/ecpm.json': () => builtInECPM,
    'quillery/adjust.json': () => builtInAdjust,
    'common/exchangerates.json': () => builtInExchangeRates,
    'common/abtest.json': () => ({
      ...abTests,
      piggyNewVsOld: { ...abTests.piggyNewVsOld, ...(piggyBank.get() === 'new' && { AWeight: 1 }) },
    }),
  };

  const replace = new Action('Replace a file', { file: Object.keys(files), json: 'text' }, ({ file, json }) =>
    replaced.set(file, JSON.parse(json)),
  );
  const restore = new Action('Restore the built-in files', {}, () => {
    replaced.clear();
    testers.clear();
  });

  return {
    title: 'Configuration, read at the start',
    controls: { debug, scripts, appLovin, rustore, tester, piggyBank, replace, restore },
    findFile: (path: string): unknown =>
      replaced.get(path) ?? servers.options.configuration?.[path] ?? files[path]?.(),
  } satisfies Service;
}
