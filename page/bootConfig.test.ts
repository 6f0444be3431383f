/*
 * Checks that the game's configuration and the connector's attributes name the same source for an
 * app page, another store's app and a portal.
 */
import { expect, test } from 'vitest';
import { bootConfig, connectorAttributes } from './bootConfig';
import type { Deployment } from './deployments/Deployment';
import { local } from './deployments/local';

const pages: [page: string, at: Partial<Deployment>, source: string][] = [
  ['the app', {}, 'android'],
  ["another store's app", { source: 'rustore' }, 'rustore'],
  ['a portal', { portal: 'crazy' }, 'crazy'],
];
test.each(pages)('the page of %s tells game and connector alike whose it is', (_, at, source) => {
  // Each row overrides just what it names, so the first shows the fallback to "android".
  const deployment = { ...local, ...at };
  const config = bootConfig({ version: '1', buildTime: '' }, deployment);
  expect([config, connectorAttributes('1', deployment)]).toMatchObject([{ source }, { source }]);
});
