/*
 * Runs the real tables of steps against a fake page and checks the code that each load answers
 * with: 0 for ready, 1 for failed. Before each test the globals, the tables and the connector are
 * made anew, with a made-up address for whichever script is asked for. A script added to the fake
 * document has its address recorded and, 10 ms later, runs what the test has put into `runScript`,
 * which usually defines the library's globals. Timers are faked, so long waits pass at once.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { connector } from '../../core/connector';
import { SOCIALS } from '../../core/plugins/registry';
import { SdkManager } from '../../core/plugins/SdkManager';
import { kits } from '../kits';
import { createLoaders } from './loaders';

interface Script {
  src: string;
  onload(): void;
  onerror(): void;
}

/**
 * `vi.mock` is moved above the imports, so its factory can use this array only because
 * `vi.hoisted` makes it that early.
 */
const reports = vi.hoisted(() => [] as unknown[]);
vi.mock('../../core/utils/throwAsync', () => ({ throwAsync: (report: unknown) => reports.push(report) }));

/**
 * Taken before a test has run; `afterEach` deletes the globals that are not in it, or one test's
 * library would look loaded to the next.
 */
const PAGE_NAMES = new Set(Object.keys(globalThis));
/** Addresses that the page has asked for, and what a script does when it has come. */
let requested: string[];
let runScript: () => unknown;

const define = (globals: object) => Object.assign(globalThis, globals);
const resolves = async () => {};
/**
 * Calls its last argument, so it suits both `loadAPI(next)` and `require('api', next)`.
 */
const callsBack = (...args: unknown[]) => (args.at(-1) as () => void)();

function appendChild(script: Script): void {
  requested.push(script.src);
  // Just an explicit `false` counts as a failed fetch. Most scripts return undefined and so count
  // as loaded.
  setTimeout(() => (runScript() === false ? script.onerror() : script.onload()), 10);
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  requested = [];
  // Emptied in place, because the mocked `throwAsync` holds on to this very array.
  reports.length = 0;
  runScript = () => {};
  const createElement = () => ({
    setAttribute(name: string, value: string) {
      // Puts the attribute on the object itself, so that a `src` set this way is the one that
      // `appendChild` records.
      Object.assign(this, { [name]: value });
    },
    remove() {},
    content: { firstElementChild: { attributes: [{ name: 'src', value: 'https://kits.test/written' }] } },
  });
  const parent = { appendChild };
  define({
    document: Object.assign(new EventTarget(), { createElement, body: parent, head: parent, referrer: '' }),
    location: new URL('https://game.test/play'),
    window: globalThis,
  });
  // These flags are static and would outlive a test, as would the `once` steps remembered by the
  // former tables.
  Object.assign(SdkManager, { sdkReady: false, crazyDisabledReported: false });
  Object.assign(SdkManager.LOADERS, createLoaders());
  const sdkAddresses = new Proxy({}, { get: (_table, name) => `https://kits.test/${String(name)}` });
  Object.assign(connector, {
    sdk: new SdkManager(),
    info: {},
    calcBaseUrl: () => 'https://pay.test/',
    config: { sdkAddresses, adsense: { client: 'me' }, pogo: {}, fotostrana: { host: 'portal.test' } },
  });
});
afterEach(() => {
  for (const name of Object.keys(globalThis))
    if (!PAGE_NAMES.has(name)) Reflect.deleteProperty(globalThis, name);
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** Every answer that the request has got within two minutes. */
async function load(name: string): Promise<number[]> {
  // A list rather than one code, so that a request answered twice shows up as two entries.
  const codes: number[] = [];
  connector.sdk.loadSdk(name, (code) => codes.push(code));
  // Outlasts the longest limit in the tables, 60 seconds, so a load that hangs would have failed
  // by now.
  await vi.advanceTimersByTimeAsync(120_000);
  return codes;
}

/**
 * Stands in for the classes that the steps create with `new`: some are asked for `ready`, one for
 * `init`.
 */
class Ready {
  ready = resolves;
  init() {}
}

/**
 * Two seconds is well after the script's own `onload` and within the limits of the steps, so these
 * rows pass only if the step really waits.
 */
const later = (action: () => unknown) => void setTimeout(action, 2000);

/** `script` runs when the library's script has come; a library without one is brought by the portal's page. */
const libraries: [name: string, script: () => unknown, isBrought?: boolean][] = [
  ['test', () => {}, true],
  ['crazy', () => define({ CrazyGames: { SDK: { init: resolves, environment: 'crazygames' } } })],
  ['draugiem', () => {}],
  ['gdcom', () => later(() => kits.GD_OPTIONS.onEvent({ name: 'SDK_READY' }))],
  ['reddit', () => later(() => kits.onRedditSDKReady!()), true],
  ['instant', () => define({ FBInstant: { initializeAsync: resolves, player: { getID: () => null } } })],
  ['kongregate', () => define({ kongregateAPI: { loadAPI: callsBack, getAPI: () => ({}) } })],
  ['msstart', () => {}],
  ['telegram', () => {}],
  ['mymailru', () => define({ mailru: { loader: { require: callsBack }, app: { init() {} } } })],
  ['plinga', () => define({ easyXDM: { DomHelper: { requiresJSON() {} } }, plingaRpc: { init: callsBack } })],
  ['samsung', () => define({ GSInstant: { initializeAsync: resolves } }), true],
  ['vk', () => define({ vkBridge: { send: resolves, subscribe() {} } })],
  ['yandex', () => define({ YaGames: { init: resolves } })],
  ['xsolla', () => {}],
  ['xiaomi', () => document.writeln?.('<script src="https://kits.test/written"></script>')],
  ['google_ads', () => later(() => (kits.adsbygoogle![0] as { onReady(): void }).onReady())],
  ['yandex_web_ads', () => {}],
  ['discord', () => define({ DiscordSDK: Ready }), true],
  ['tiktok', () => later(() => define({ TTMinis: {} })), true],
  ['addicting', () => later(() => Object.assign(kits.ramp!, { spaNewPage() {} }).que![0]!())],
  ['arkadium', () => later(() => define({ ArkadiumGameSDK: { getInstance: async () => ({}) } }))],
  ['pogo', () => define({ PogoSDK: Ready }), true],
];
test.each(libraries)('%s becomes ready, and is not loaded again', async (name, script, isBrought) => {
  // A library of the page has to be there, or on its way, before the load begins, as no script
  // will be requested to start it.
  if (isBrought) script();
  else runScript = script;
  expect(await load(name)).toEqual([0]);
  expect(requested.length > 0).toBe(!isBrought);
  requested = [];
  expect([await load(name), requested]).toEqual([[0], []]);
});

/** Nothing but their script is waited for. */
const UNCHECKED = ['test', 'draugiem', 'msstart', 'telegram', 'xsolla', 'yandex_web_ads', 'xiaomi'];

test('a script that defines nothing fails its load, as an unknown name and a missing address do', async () => {
  for (const name of [...Object.keys(SdkManager.LOADERS), 'unknown']) {
    if (!UNCHECKED.includes(name)) expect([name, await load(name)]).toEqual([name, [1]]);
  }
  // This one waits for nothing but its script and was skipped above, so the failure can come only
  // from the missing address.
  connector.config.sdkAddresses = undefined;
  expect(await load('telegram')).toEqual([1]);
});

test('requests share a load and are answered in order, also after one that throws; a failure is forgotten', async () => {
  const answers: string[] = [];
  runScript = () => false;
  connector.sdk.loadSdk('xsolla', (code) => {
    answers.push(`first ${code}`);
    throw new Error('of a plugin');
  });
  connector.sdk.loadSdk('xsolla', (code) => answers.push(`second ${code}`));
  expect(() => vi.advanceTimersByTime(1000)).toThrow('of a plugin');
  // Both callers share one load, and the three requests are the tries that this load makes before
  // it gives up.
  expect([answers, requested.length]).toEqual([['first 1', 'second 1'], 3]);
  runScript = () => {};
  expect(await load('xsolla')).toEqual([0]);
});

// Only the first address has both the protocol and the exact host. In the fourth row `portal.test`
// is merely the user name and the host is `evil.test`; the fifth has no protocol, so it cannot be
// parsed at all.
test.each([
  ['https://portal.test/api.js', true],
  ['http://portal.test/api.js', false],
  ['https://portal.test.evil.test/api.js', false],
  ['https://portal.test@evil.test/api.js', false],
  ['//evil.test/api.js', false],
  ['data:text/javascript,alert(1)', false],
])("the address %s in the page's own is loaded: %s", async (address, isLoaded) => {
  location.search = `?fsapi=${encodeURIComponent(address)}`;
  define({ fsapi: Ready });
  expect([await load('fotostrana'), requested]).toEqual(isLoaded ? [[0], [address]] : [[1], []]);
});

test('a library that is switched off is fetched and reported once', async () => {
  define({ CrazyGames: { SDK: { init: resolves, environment: 'disabled' } } });
  // The second load fails again without another fetch, because the `once` step for the script had
  // succeeded before the later step failed.
  expect([await load('crazy'), await load('crazy'), requested.length]).toEqual([[1], [1], 1]);
  expect(reports).toEqual([
    { group: 'crazy_disabled', message: expect.stringContaining('ancestors: unknown') },
  ]);
});

test.each([
  [5, 0],
  [6, 1],
])('a library that refuses %i times ends with %i, and its events are passed on', async (refusals, code) => {
  // With 5 refusals the sixth call succeeds, which is the last one that `initOK` makes; with 6 no
  // call is left.
  let left = refusals;
  const init = (_server: string, _connection: string, onSuccess: () => void, onFailure: () => void) =>
    left-- > 0 ? onFailure() : onSuccess();
  define({ FAPI: { init, Util: { getRequestParameters: () => ({}) } } });
  expect(await load('ok')).toEqual([code]);
  const hear = vi.fn();
  connector.sdk.on('sdkEvent', hear);
  kits.API_callback('showPayment', 'ok', 7);
  expect(hear.mock.calls).toEqual([['ok', 'showPayment', 'ok', 7]]);
});

test('a library that announces itself by an event is set up with the ids of its social plugin', async () => {
  const init = vi.fn();
  Object.assign(connector, { SP_MOBAGE: 'sp_mbga' });
  Object.assign(SOCIALS, { SPMobageSocial: { getClientId: () => 'me', getRedirectUrl: () => 'back' } });
  // `SOCIALS` belongs to a module and not to globalThis, so the clean-up after each test would
  // leave this entry behind.
  onTestFinished(() => void Reflect.deleteProperty(SOCIALS, 'SPMobageSocial'));
  define({ mobage: { init } });
  runScript = () => later(() => document.dispatchEvent(new Event('mobageReady')));
  expect([await load('spmobage'), init.mock.calls]).toEqual([
    [0],
    [[{ clientId: 'me', redirectUri: 'back' }]],
  ]);
});
