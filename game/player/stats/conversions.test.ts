/** What campaigns are measured by: conversions, predictions, KPI, arrivals from other games, and fraud. */
import { expect, test, vi } from 'vitest';
import { builtInAdjust } from '../../../connector/metrics/loggers/adjustTable';
import { UETLogger } from '../../../connector/metrics/loggers/UETLogger';
import { askForVideo, startWithAds } from '../../shop/ads/testing/watch';
import { Buyer } from '../../shop/testing/Buyer';
import { type App, collectErrors, pass, START_TIME, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { DAY, listArrived, listLogged, MINUTE, nameArrived } from './testing/events';
import { UETConsent } from './UETConsent';

const aged = (days: number) => ({ registered: START_TIME - days * DAY });

/** Who has heard what, of all that is tracked meanwhile. */
function overhear(app: App, track: () => void) {
  const { adjust, firebase } = app.phone.plugins;
  pass(2000);
  app.phone.controls.clearJournals();
  app.servers.controls.clearJournals();
  track();
  connector._metrics.sendEvents();
  pass(1100);
  return {
    metrics: nameArrived(app, /^visit$/),
    adjust: adjust.controls.reports.entries.map(({ eventToken, source }) => eventToken ?? source),
    firebase: firebase.controls.calls.entries.map((call) => (call.method === 'logEvent' ? call.name : 'id')),
  };
}

const VISIT = builtInAdjust.events.d180a_visit;
const NAMES = ['visit', 'd180a_visit', 'd7a_visit'];

test.each<[name: string, day: number, options: object, isOn: boolean, heard: string[][]]>([
  ['everybody, with nicknames for the trackers', 3, {}, true, [['visit'], [VISIT], NAMES]],
  ['nobody from day 180 on', 180, {}, true, [[], [], []]],
  ['only the named loggers', 3, { loggers: ['adjust', 'metrics'] }, true, [['visit'], [VISIT], []]],
  ['by its lifetimes', 3, { lifetime: '3 days', adjust: { lifetime: '4 days' } }, true, [[], [VISIT], []]],
  ['only the maker when tracking is off', 3, {}, false, [['visit'], [], []]],
])('a conversion reaches %s', (_name, day, options, isOn, [metrics, adjust, firebase]) => {
  const app = startGame({ user: aged(day) });
  connector.conversions.setEnabled(isOn);
  const track = () =>
    connector.conversions.trackEvent('visit', { nickname: 'd180a_visit,d7a_visit', ...options });
  expect(overhear(app, track)).toEqual({ metrics, adjust, firebase });
});

test('ad revenue reaches both trackers, but not the one that hears of it from the network itself', () => {
  const app = startGame({ level: 20 });
  const { adjust, firebase } = overhear(app, () => {
    for (const source of ['ad_mob', 'app_lovin'])
      connector.conversions.trackAdRevenue('rewarded', 0.01, { source });
  });
  expect([adjust, firebase]).toEqual([['ad_mob', 'app_lovin'], ['ad_impression']]);
  expect(app.phone.plugins.firebase.controls.calls.entries).toMatchObject([
    { data: { ad_platform: 'appLovin' } },
  ]);
});

test('a kit that throws does not keep the next one from hearing of a purchase', () => {
  const app = startGame({ level: 20 });
  vi.spyOn(connector._conversions.loggers.firebase!, 'trackPurchase').mockImplementation(() => {
    throw new Error('broken kit');
  });
  let heard: unknown;
  const errors = collectErrors(() => {
    heard = overhear(app, () => connector.conversions.trackPurchase({} as never, {} as never, { price: 1 }));
  });
  expect([errors.length, heard]).toMatchObject([1, { adjust: [builtInAdjust.purchaseToken] }]);
});

test.each([
  ['the remote table', { purchaseToken: 'a', events: { visit: 'remote' } }, ['remote']],
  ['its entry for the source', { android: { purchaseToken: 'a', events: { visit: 'own' } } }, ['own']],
  ['nothing without a token for purchases', { events: { visit: 'remote' } }, []],
])('attribution uses %s', (_name, table, tokens) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const file = { file: 'quillery/adjust.json', json: JSON.stringify(table) };
  const app = startGame({
    level: 20,
    prepare: ({ servers }) => servers.controls.use('configuration.replace', file),
  });
  expect(overhear(app, () => connector.conversions.trackEvent('visit')).adjust).toEqual(tokens);
});

test('purchases of a player who came from another game count in every window that is still open', () => {
  const attribution = { promo: 'crosspromo', from: 'gameA', payerTier: 2, network: 'AppLovin Ads' };
  const buyer = new Buyer('app store', { user: aged(95), settings: { attribution } });
  const { app } = buyer;
  for (const _time of [1, 2]) {
    buyer.buys();
    buyer.waits(4000);
    pass(MINUTE);
    buyer.comesBack();
    buyer.waits(3000);
  }
  const sums = 'd180a_payments d365a_payments';
  expect(nameArrived(app, /^d\d+a_payments/).join(' ')).toBe(
    `d180a_payments# d180a_payments d365a_payments# d365a_payments ${sums}`,
  );
  expect(nameArrived(app, /^crosspromo_/).join(' ')).toMatch(
    /^crosspromo_arrive_2( crosspromo_pay_2_\d){2}$/,
  );
  const kpi = listArrived(app, /^kpi_/).map(({ name, parameters }) => `${name} ${parameters?.channel}`);
  expect([...new Set(kpi)].sort()).toEqual(
    ['', 'applovin', 'paid', 'us'].map((name) => `kpi_payments_d120 ${name}`),
  );
  expect(listArrived(app, /^kpi_/)[0]?.parameters?.event).toBe(Date.UTC(2026, 1));
});

test.each([
  ['past the last window', aged(400)],
  ['of a cheater', { ...aged(2), cheater: true }],
])('revenue %s counts for nothing', (_name, user) => {
  const app = startGame({ user });
  vandrel.kpi.logPurchase(5);
  connector._predictionManager.processPrediction(connector.EVENTS.PREDICTIONS.PAYMENTS, 5);
  pass(MINUTE + 1000);
  expect(nameArrived(app, /payments/)).toEqual([]);
});

test('a promotion is counted once for each occasion, until another player signs in; a bad name is no arrival', () => {
  const app = startGame({ level: 20, settings: { attribution: { promo: 'Promo', from: 'gameA' } } });
  const launch = (onceId: string) =>
    connector.externalURL.onLaunch('cpromo', { to: 'gameB', once: true, onceId });
  for (const onceId of ['a', 'a', 'b']) launch(onceId);
  connector.externalURL.reset();
  launch('a');
  expect(listLogged(app, /promo_/i).map(([name]) => name)).toEqual(Array(3).fill('cpromo_firstlaunch-gameB'));
});

test.each([
  ['a bought player', { ...aged(10), channel: 'ads' }, true],
  ['a player who came by themselves', aged(10), undefined],
  ['a bought player after 30 days', { ...aged(31), channel: 'ads' }, undefined],
])('three impressions out of nowhere, for %s', (_name, user, cheater) => {
  startGame({ level: 25, user });
  for (const _time of [1, 2, 3]) {
    expect(vandrel.user.cheater).toBeUndefined();
    connector._adsManager.trigger('rewarded:impression', 0.01, 'app_lovin');
  }
  expect([vandrel.user.cheater, connector._conversions.enabled]).toEqual([cheater, !cheater]);
});

test.each([{}, { 'country.code': 'RU' }, { 'configuration.appLovin': 'absent' }])(
  'an honest video clears all suspicion: %o',
  (choices) => {
    const stored = { quillery_fraud_detector: { unplacedads: 2, unstartedads: 2, blockedads: 2 } };
    const app = startWithAds({ user: { channel: 'ads' }, stored }, {
      ...choices,
      'ads.video': 'finish',
    } as never);
    const answers = askForVideo();
    pass(10_000);
    expect([answers, vandrel.fraudDetector.data, listLogged(app, /^fraud_hit/)]).toEqual([
      ['reward'],
      {},
      [],
    ]);
  },
);

test.each([
  [2, true],
  [3, undefined],
])('a bought player who comes back three times to level %i', (level, cheater) => {
  const app = startGame({ level, user: { channel: 'ads' } });
  for (const _time of [1, 2, 3]) {
    pass(2000);
    app.kill();
    vi.setSystemTime(Date.now() + 120 * MINUTE);
    app.restart();
  }
  expect(vandrel.user.cheater).toBe(cheater);
});

test('where players are scored, each window is asked about when it is over, and reported once', () => {
  const app = startGame({ user: { registered: START_TIME - 11 * MINUTE } });
  const { scoring, config } = vandrel;
  expect(scoring.isAvailable()).toBe(false);
  config.name = 'tazzlet';
  vi.spyOn(connector.platform, 'oneOf').mockImplementation((...sources) => sources[0] === connector.INSTANT);
  for (const payerPercentile of ['high', 0.8]) {
    const body = JSON.stringify({ '10m': { payerPercentile }, '1d': { payerPercentile: 1 } });
    app.servers.faults.add({ kind: 'lie', path: '/scoring', body });
  }
  scoring.start();
  pass(3 * MINUTE);
  expect(nameArrived(app, /^scoring/)).toEqual([25, 50, 75, 100].map((top) => `scoring10mtop${top}`));
});

test('a consent is announced once and kept', () => {
  startGame();
  const consent = new UETConsent();
  const onUpdate = vi.fn();
  consent.on('update', onUpdate);
  consent.setConsent(true);
  consent.setConsent(true);
  expect([onUpdate.mock.calls, new UETConsent().isGranted(), consent.isAvailable()]).toEqual([
    [['granted']],
    true,
    false,
  ]);
});

test("a desktop store's tag starts with the consent, and hears of purchases only while that holds", () => {
  startGame();
  Object.assign(connector.config, { microsoft: { appId: 'app', uetTagId: 'tag' } });
  const calls = vi.spyOn(connector.platform, 'callNative').mockReturnValue(true);
  connector._conversions.loggers.uet = new UETLogger();
  const { conversions } = connector;
  const buy = (price: number) =>
    conversions.trackPurchase({ itemId: 'gold500' } as never, {} as never, { price, currency: 'EUR' });
  for (const [consent, price] of [
    ['denied', 1],
    ['granted', 2],
    ['granted', Number.NaN],
    ['denied', 3],
  ] as const) {
    conversions.setConsent({ uet: consent });
    buy(price);
  }
  expect(calls.mock.calls.filter(([method]) => method.startsWith('UET'))).toMatchObject([
    ['UETPlugin.initialize', { appId: 'app', tagId: 'tag', consent: 'granted' }],
    ['UETPlugin.trackGoal', { label: 'gold500', revenue: 2, currencyCode: 'EUR' }],
    ['UETPlugin.setConsent', { consent: 'denied' }],
  ]);
});
