import { afterEach, expect, test, vi } from 'vitest';
import { bootConfig, connectorAttributes } from '../../page/bootConfig';
import { local } from '../../page/deployments/local';
import * as errors from '../core/errors';
import { pass, startGame } from '../testing/startGame';
import { vandrel } from '../vandrel';
import { checkDeployment } from './deploymentChecks';

const regionPayments = { global: 'https://pay.example.com', ru: 'https://pay.example.ru' };

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const pages: [source: string, region: 'global' | 'ru', reports: number][] = [
  ['rustore', 'ru', 0],
  ['rustore', 'global', 1],
  ['amazon', 'ru', 1],
  ['amazon', 'global', 0],
  ['android', 'ru', 0],
];
test.each(pages)('%s with the %s payments server starts with %i reports', (source, region, reports) => {
  const deployment = { ...local, regionPayments, payments: regionPayments[region] };
  const config = { payApiURL: connectorAttributes('1', deployment)['pay-api-url'] };
  vi.stubGlobal('connector', { ANDROID: 'android', info: { source, isNative: true }, config });
  vi.stubGlobal('location', { protocol: 'https:' });
  vandrel.config = bootConfig({ version: '1', buildTime: '' }, deployment);
  const report = vi.spyOn(errors, 'throwAsync').mockImplementation(() => {});
  const next = vi.fn();
  checkDeployment(next);
  expect([report.mock.calls.length, next.mock.calls.length]).toEqual([reports, 1]);
});

test.each([
  ['remoteConfig', /^\/(quillery\/(config|adjust|ecpm|products)\.json|common)/],
  ['metrics', /\/events/],
  ['chat', /\/chat/],
  ['multiplayer', /^\/(country|bots|requests)/],
  ['payments', /getbyip/],
  ['deployment', /-rest/],
])('an empty address of "%s" switches its service off', (field, paths) => {
  const listAsked = (deployment?: object) => {
    const app = startGame({ level: 80, deployment });
    app.showMap();
    pass(60_000);
    return app.requests.map(({ path }) => path).filter((path) => paths.test(path));
  };
  expect(listAsked()).not.toEqual([]);
  expect(listAsked({ [field]: '' })).toEqual([]);
});
