/*
 * Plays whole ad requests through `AdsManager` with scripted networks on a fake clock.
 * `TestNetwork` answers rewarded loads and plays from its script, and `start` installs the
 * networks, asks for consent and lets the first loads answer. The tests then compare the networks
 * played, the events heard and the loads counted. `played` is shared by all networks and emptied
 * before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConnectorEventEmitter } from '../core/ConnectorEventEmitter';
import { connector } from '../core/connector';
import { builtInExchangeRates } from '../payments/tables/exchangeRates';
import { AdsManager } from './AdsManager';
import {
  type AdCode,
  AdsPlugin,
  type AdsPluginOptions,
  type AdType,
  type CodeCallback,
  type LoadCallback,
  type PlayCallback,
  type StickyCallback,
} from './AdsPlugin';
import type { ECPMTable } from './ecpm';

interface Script extends AdsPluginOptions {
  /** Answers to rewarded loads and plays, in turn. The last one repeats; null is silence. */
  loads?: (AdCode | null)[];
  plays?: (AdCode | null)[];
  preloads?: boolean;
}

let played: string[];

class TestNetwork extends AdsPlugin {
  loadCount = 0;
  /**
   * Kept so that a test can answer a silent load later, at a time of its choosing.
   */
  answerLoad?: LoadCallback;
  answerBanner?: StickyCallback;
  hasBanner = false;

  constructor(
    name: string,
    private readonly script: Script = {},
  ) {
    super(name, script);
  }

  override hasPreload = () => this.script.preloads ?? true;
  override isStickySupported = () => true;

  override _cacheAd(type: AdType, callback: LoadCallback): void {
    // Interstitials load at once and outside the script, so `loadCount` counts rewarded loads
    // only.
    if (type === 'interstitial') callback(0);
    else {
      this.loadCount++;
      this.answerLoad = callback;
      answer(this.script.loads, callback);
    }
  }

  override _playAd(_type: AdType, _cached: unknown, callback: PlayCallback): void {
    played.push(this.pluginName);
    answer(this.script.plays, callback);
  }

  override showSticky(callback: StickyCallback): void {
    // The banner is there before the answer is given, so a test can tell whether a late one is
    // closed again.
    this.hasBanner = true;
    this.answerBanner = callback;
  }

  override closeSticky(callback: CodeCallback): void {
    this.hasBanner = false;
    callback(0);
  }
}

function answer(codes: (AdCode | null)[] | undefined, callback: CodeCallback): void {
  // With more than one code left the first is taken off, so [BROKEN, 0] gives BROKEN once and then
  // 0 for good. A network without a list succeeds, with 0. The list itself is used up, so a row
  // with several codes serves a single run.
  const code = codes ? (codes.length > 1 ? codes.shift() : codes[0]) : 0;
  // Answers come from a timer, after the caller has returned, and so not before the fake clock
  // moves.
  if (code !== null) setTimeout(() => callback(code!));
}

function start(...plugins: AdsPlugin[]): AdsManager {
  const manager = new AdsManager();
  manager.initialize();
  manager.installPlugins(plugins);
  manager.askPermission();
  // Lets the first loads answer, so that a test begins with loaded ads where the script provides
  // them.
  vi.advanceTimersByTime(1);
  return manager;
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  // Dollars for a thousand ads: "rich" outranks "poor" in the rows below.
  vi.stubGlobal('CONNECTOR_ECPM', { rich: { rewarded: 9 }, poor: { rewarded: 1 } });
  vi.stubGlobal('CONNECTOR_EXCHANGE_RATES', builtInExchangeRates);
  played = [];
  const idle = () => {};
  // The timers of the connector do nothing, so the regular cache check does not come and a test
  // calls `checkCacheQueue` where it needs one.
  Object.assign(connector, {
    sdk: new ConnectorEventEmitter(),
    _countryManager: Object.assign(new ConnectorEventEmitter(), { country: 'DE' }),
    config: { manualPermissions: true },
    info: { isNative: true },
    timeouts: { setTimeout: idle, setInterval: idle, clearTimeout: idle },
    metrics: { logEvent: idle },
    conversions: { trackAdRevenue: idle },
    _predictionManager: { processPrediction: idle },
  });
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const FAILED = 'ads_loading_failed';
const BROKEN = 'rewarded_unknown_error';

/**
 * A row has one script for each network, the networks expected to play in order, and the result
 * for the player. A second "rich" means that another ad of the same network was loaded and played.
 */
const waterfalls: [name: string, poor: Script, rich: Script, played: string[], isRewarded: boolean][] = [
  ['the dearer ad first', {}, {}, ['rich'], true],
  ['a preloading network before a dearer one', {}, { preloads: false }, ['poor'], true],
  ['a loaded ad before one to wait for', {}, { loads: [null] }, ['poor'], true],
  ['one more ad after a broken one', {}, { plays: [BROKEN, 0] }, ['rich', 'rich'], true],
  ['the second answer decides', {}, { plays: [BROKEN] }, ['rich', 'rich'], false],
  [
    'the next network when no second ad loads',
    {},
    { plays: [BROKEN], loads: [0, FAILED] },
    ['rich', 'poor'],
    true,
  ],
  ['no other ad after one that the player closed', {}, { plays: ['closed_by_user'] }, ['rich'], false],
  ['nothing anywhere', { loads: [FAILED] }, { loads: [null] }, [], false],
];

test.each(waterfalls)('the waterfall: %s', (_name, poor, rich, expected, isRewarded) => {
  const manager = start(new TestNetwork('poor', poor), new TestNetwork('rich', rich));
  const heard: unknown[] = [];
  for (const event of ['rewarded:begin', 'rewarded:end'] as const) manager.on(event, () => heard.push(event));
  manager.showRewarded((result) => heard.push(result));
  // Longer than the 10 seconds after which a silent load stops holding up a request.
  vi.advanceTimersByTime(20_000);
  expect(played).toEqual(expected);
  // However many ads were played, the request begins and ends once, and the result comes last.
  expect(heard).toEqual(expected.length ? ['rewarded:begin', 'rewarded:end', isRewarded] : [false]);
  expect(manager.isIdle()).toBe(true);
});

test('a second request is refused and leaves the first alone; a forced end stops a silent interstitial', () => {
  const manager = start(new TestNetwork('rich', { plays: [null] }));
  const heard: unknown[] = [];
  manager.on('error:showRewarded', (code) => heard.push(code));
  manager.showInterstitial((isShown) => heard.push(isShown));
  manager.showRewarded((isRewarded) => heard.push(isRewarded));
  manager.finishAd('rewarded');
  expect(manager.isPlaying('interstitial')).toBe(true);
  manager.finishAd('interstitial');
  expect(heard).toEqual(['ad_already_running', false, true]);
});

test('a network without revenue events is counted once a view, by the table', () => {
  const manager = start(new TestNetwork('rich', { plays: [BROKEN, 0] }));
  const onImpression = vi.fn();
  manager.on('rewarded:impression', onImpression);
  manager.showRewarded(() => {});
  vi.advanceTimersByTime(1000);
  // 9 dollars a thousand make 0.009 for one; the two plays of this request count as one
  // impression.
  expect(onImpression.mock.calls).toEqual([[0.009, 'rich']]);
});

/**
 * The last row adds up: abandoned at 90 seconds, then a pause of 30.
 */
const pauses: [name: string, script: Script, seconds: number][] = [
  ['a failed load', { loads: [FAILED] }, 120],
  ['a lost connection', { loads: ['ads_loading_network_failure'] }, 15],
  ['too many loads', { loads: ['ads_loading_ads_frequent_load'] }, 180],
  ['a silent load, which is given up after 90 seconds', { loads: [null] }, 120],
];

test.each(pauses)('the next load waits after %s', (_name, script, seconds) => {
  const network = new TestNetwork('rich', script);
  const manager = start(network);
  const countLoadsAfter = (ms: number) => {
    vi.advanceTimersByTime(ms);
    manager.checkCacheQueue();
    return network.loadCount;
  };
  expect([countLoadsAfter(seconds * 1000 - 100), countLoadsAfter(100)]).toEqual([1, 2]);
});

test('after a failed load, a clock that is set back keeps no ads away', () => {
  const manager = start(new TestNetwork('rich', { loads: [FAILED, 0] }));
  vi.advanceTimersByTime(1);
  // The failure now lies a day ahead of the clock, which must not count as a fresh one.
  vi.setSystemTime(Date.now() - 24 * 60 * 60 * 1000);
  manager.checkCacheQueue();
  vi.advanceTimersByTime(1);
  expect(manager.isRewardedAvailable()).toBe(true);
});

// At 20 seconds the load is overdue but still open; by 100 it has been abandoned, at 90, and its
// answer has no effect.
test.each([
  [20, true],
  [100, false],
])('an ad that arrives after %i seconds is kept: %s', (seconds, isKept) => {
  const network = new TestNetwork('rich', { loads: [null] });
  const manager = start(network);
  vi.advanceTimersByTime(seconds * 1000);
  network.answerLoad!(0);
  expect(manager.isRewardedAvailable()).toBe(isKept);
});

test('networks ask for consent one after the other, once, and none connects before', () => {
  const networks = [new TestNetwork('poor'), new TestNetwork('rich')];
  const questions: (() => void)[] = [];
  for (const network of networks) network._askPermission = (callback) => questions.push(callback);
  const manager = start(...networks);
  // Asked again while the first question is open; the total must stay at two questions.
  manager.askPermission();
  manager.connect();
  expect([questions.length, manager.isConnected()]).toEqual([1, false]);
  questions[0]!();
  questions[1]!();
  expect([questions.length, manager.listConnected().length]).toEqual([2, 2]);
});

test('a banner that arrives after it was called off is closed unannounced', () => {
  const network = new TestNetwork('rich');
  const manager = start(network);
  const onStart = vi.fn();
  manager.on('sticky:start', onStart);
  manager.enableSticky();
  manager.disableSticky();
  network.answerBanner!(0);
  expect([network.hasBanner, manager.isStickyPlaying(), onStart.mock.calls]).toEqual([false, false, []]);
});

/**
 * The country is DE and the rates are the built-in ones, both from `beforeEach`. A figure of 0
 * counts as none and falls to the default.
 */
const figures: [name: string, entry: ECPMTable[string], usd: number][] = [
  ['roubles', { rewarded: '50 RUB' }, 0.608],
  ["the player's country", { rewarded: { DE: '3.34 SGD', default: 2 } }, 2.581],
  ['a country without a figure', { rewarded: { DE: 0, default: 2 } }, 2],
  ['an unknown currency', { rewarded: '5 XXX' }, 0.1],
  ['no entry', undefined, 0.1],
];

test.each(figures)('the price of a thousand ads: %s', (_name, entry, usd) => {
  vi.stubGlobal('CONNECTOR_ECPM', { rich: entry });
  // The network is not installed: the price needs just its name and the format.
  expect(start().getECPM(new TestNetwork('rich'), 'rewarded')).toBe(usd);
});
