import { expect, onTestFinished, test, vi } from 'vitest';
import { Node } from '#engine';
import { Buyer, WAYS } from '../shop/testing/Buyer';
import { pass, START_TIME, startGame } from '../testing/startGame';
import { vandrel } from '../vandrel';
import { ConsoleStream } from './ConsoleStream';
import { ErrorHandler } from './ErrorHandler';
import { maskSecrets } from './maskSecrets';

const DAY = 86_400_000;
const IDFA = '38400000-8cf0-11bd-b23e-10b96e40000d';
/** What the purchase tokens of the local store begin with. */
const RECEIPT = 'receipt.';

function muteErrors() {
  const print = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => print.mockRestore());
  return print;
}

test.each([
  [2, true],
  [4, false],
])('a stream that began %i days ago', (days, isOn) => {
  const printError = muteErrors();
  const app = startGame({ stored: { quillery_console_stream_start_time: START_TIME - days * DAY } });
  const onExpiry = vi.fn();
  vandrel.consoleStream.enable(onExpiry);
  console.error('first', { second: 2 });
  vandrel.consoleStream.disable();
  console.log('first again');
  pass(100);
  const lines = app.servers.services.metrics.controls.log.entries.filter((line) =>
    /first (-|again)/.test(line),
  );
  expect(lines).toEqual(
    isOn ? [expect.stringContaining('CONSOLE OUTPUT REDIRECT - first - {"second":2}')] : [],
  );
  expect(onExpiry).toHaveBeenCalledTimes(isOn ? 0 : 1);
  expect(printError).toHaveBeenCalledExactlyOnceWith('first', { second: 2 });
});

test('a stream that a clock ahead of time has begun lasts no longer than others', () => {
  muteErrors();
  startGame({ stored: { quillery_console_stream_start_time: START_TIME + 365 * DAY } });
  vi.setSystemTime(START_TIME + 4 * DAY);
  const onExpiry = vi.fn();
  vandrel.consoleStream.enable(onExpiry);
  vandrel.consoleStream.disable();
  expect(onExpiry).toHaveBeenCalledOnce();
});

test.each([
  [0, 0],
  [1, 1],
])('a build with debug mode %i sends %i loading times', (debugMode, count) => {
  const app = startGame();
  vandrel.config.debugMode = debugMode;
  new ConsoleStream();
  ConsoleStream.sendLoadingTime('scene main 300ms');
  pass(100);
  const { entries } = app.servers.services.metrics.controls.log;
  expect(entries.filter((line) => line.includes('LOADING TIME - scene main 300ms'))).toHaveLength(count);
});

test('cycles and nodes are named, and a record that merely stands twice is written twice', () => {
  const twice = { n: 1 };
  const node = new Node();
  const root = { a: twice, b: { twice, inner: {} }, node };
  Object.assign(root.b.inner, { root, b: root.b });
  expect(JSON.parse(ConsoleStream.serialize([root])!)).toEqual({
    a: twice,
    b: { twice, inner: { root: '[Circular ~]', b: '[Circular ~.b]' } },
    node: `[Node ${node.instanceId}]`,
  });
});

test.each([
  ['{"accessToken":"a\\"b","name":"Ann"}', '{"accessToken":"***","name":"Ann"}'],
  [
    '{"data":"{\\"purchaseToken\\":\\"abc\\",\\"n\\":1}"}',
    '{"data":"{\\"purchaseToken\\":\\"***\\",\\"n\\":1}"}',
  ],
  ['bought {"payload":{"proof":"abc"}}', 'bought {"payload":"***"'],
  ['GET /me?access_token=abc&fields=id', 'GET /me?access_token=***&fields=id'],
  ['mail to ann.b@mail.test failed', 'mail to *** failed'],
  [`/users/${IDFA}`, '/users/***000d'],
  ['no tile@2x.png in draw@game.js:12:5', 'no tile@2x.png in draw@game.js:12:5'],
])('%s is masked', (text, masked) => {
  expect(maskSecrets(text)).toBe(masked);
});

test.each(WAYS)('no secret of a sign-in and a purchase (%s) is in the console, a log or an event', (way) => {
  muteErrors();
  const attribution = { network: 'Ads', adid: 'adid-of-the-click' };
  const stored = { quillery_console_stream_start_time: START_TIME };
  const buyer = new Buyer(way, { name: 'anna', settings: { idfa: IDFA, attribution }, stored });
  const { phone, servers, requests } = buyer.app;
  vandrel.SocialManager.login(() => {}, { source: 'android' });
  pass(500);
  phone.sheets.press('own account');
  buyer.waits(3000);
  connector.payments.on('purchase', ({ purchase }) => {
    // As a careless plugin would.
    connector._paymentsManager.trigger('stream:console', 'PAYMENTS', purchase);
  });
  buyer.buys();
  buyer.waits(20_000);
  const token = connector.platform.getAccessToken()!;
  ErrorHandler.onError({ message: `refused ${token} of ann@mail.test on ${IDFA}` }, true);
  connector._metrics.sendEvents();
  vandrel.metrics.sendEvents();
  pass(2000);
  vandrel.consoleStream.disable();
  expect([connector.social.isLoggedIn(), buyer.answers]).toEqual([true, [true]]);

  const { log } = servers.services.metrics.controls;
  expect(log.entries.join()).toMatch(/PAYMENTS - .*refused/);
  const printed = [console.log, console.error].flatMap((print) => vi.mocked(print).mock.calls);
  // One event is there to tell the maker the advertising id, and does nothing else.
  const events = servers.services.metrics.listEvents().filter(({ name }) => name !== 'update_device_id');
  const told = JSON.stringify([
    printed,
    requests.filter(({ path }) => path.includes('/log/')),
    events.map(({ parameters, batch }) => [parameters, { ...batch, params: [] }]),
    phone.plugins.adjust.controls.reports.entries,
    phone.plugins.firebase.controls.calls.entries,
  ]);
  if (way === 'app store') expect(JSON.stringify(requests)).toContain(RECEIPT);
  for (const secret of [token, 'ann@mail.test', IDFA, attribution.adid, RECEIPT]) {
    const at = told.indexOf(secret);
    expect(at < 0 ? '' : told.slice(Math.max(0, at - 200), at + 50)).toBe('');
  }
});
