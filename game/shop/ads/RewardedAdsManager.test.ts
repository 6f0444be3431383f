import { expect, test, vi } from 'vitest';
import { LATE_LOAD_MS, VIDEO_MS } from '../../../local/host/plugins/ads';
import { SnapshotAdapters } from '../../player/sync/SnapshotAdapters';
import type { AlertOptions } from '../../scenes/windows/AlertWindow';
import { type App, collectErrors, pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { AdsLimits } from './AdsLimits';
import { type AdChoices, askForVideo, MINUTE, startWithAds } from './testing/watch';

/** A network rests after a video. */
const NEXT_LOAD_MS = 20_000;

const readAlert = (app: App) =>
  (app.window as { _windowArgs?: [AlertOptions] } | undefined)?._windowArgs?.[0];
const listEvents = (app: App) => app.events.map(([name]) => name);

function expectGameToGoOn(app: App): void {
  if (app.window) app.closeWindow();
  pass(100);
  const { rewardedAdsManager: manager, audio, focusManager } = vandrel;
  expect({
    isRunning:
      manager.adIsRunning() || connector.ads.isRewardedPlaying || connector.ads.isInterstitialPlaying,
    isCovered: manager.loadingOverlay || manager.rewardOverlay !== undefined,
    isMuted: audio.muted,
    focus: focusManager.focus,
  }).toEqual({ isRunning: false, isCovered: false, isMuted: false, focus: false });
}

const press = (app: App, button: string) => {
  app.phone.sheets.press(button);
  pass(100);
};

const NETWORKS: [name: string, choices: AdChoices][] = [
  ['app_lovin', {}],
  ['yandex_app_ads', { 'country.code': 'RU' }],
  ['ad_mob', { 'configuration.appLovin': 'absent' }],
];

test.each(NETWORKS)('%s pays a video that was watched, and none that was closed early', (name, choices) => {
  const app = startWithAds({}, choices);
  expect(connector.ads.getName()).toBe(name);
  const closed = askForVideo('booster_1');
  press(app, 'close');
  expect([closed, readAlert(app)?.text]).toEqual([['failure'], 'AdError.Closed']);
  expectGameToGoOn(app);

  pass(NEXT_LOAD_MS);
  const watched = askForVideo('booster_1');
  expect(vandrel.audio.muted).toBe(true);
  pass(VIDEO_MS);
  expect(watched).toEqual(['reward']);
  expect(vandrel.adsLimits.state('booster_1')).toBe(AdsLimits.STATE_LIMITED);
  expect(app.events).toContainEqual(['adcost-booster_1', { value: 0.012 }]);
  expect(app.events).toContainEqual(['ad_limit_reached', { itemId: 'booster_1' }]);
  expectGameToGoOn(app);
});

const troubles: [name: string, choices: AdChoices, waitMs: number, text?: string][] = [
  ['no ad to be had', { 'ads.loading': 'no fill' }, 0, 'AdError.Failed'],
  ['a load that is never answered', { 'ads.loading': 'no answer' }, 10_000, 'AdError.Timeout'],
  ['consent not given yet', { 'ads.consent': 'ask' }, 0, 'AdError.Failed'],
  ['the host believes that an ad runs', { 'ads.video': 'already running' }, 0],
  ['a play that is never answered', { 'ads.video': 'no answer' }, 3 * MINUTE, 'AdError.Unknown'],
];

test.each(troubles)('one failure, no reward, and the game goes on: %s', (_name, choices, waitMs, text) => {
  const app = startWithAds({}, choices);
  const answers = askForVideo('booster_1');
  pass(waitMs + 200);
  // What a host may still send.
  app.phone.send('AppLovinPlugin.onUserRewarded', { name: 'rewarded' });
  app.phone.send('AppLovinPlugin.onAdHidden', { name: 'rewarded' });
  pass(100);
  expect([answers, readAlert(app)?.text]).toEqual([['failure'], text]);
  expect([
    vandrel.adsLimits.getWatchCount('booster_1'),
    vandrel.rewardedAdsManager.totalWatchCounter,
  ]).toEqual([0, 0]);
  expectGameToGoOn(app);
});

test('an ad that loads late does not start by itself; the retry button plays it', () => {
  const app = startWithAds({}, { 'ads.loading': 'late' });
  let second: string[] = [];
  const retry = () =>
    vandrel.rewardedAdsManager.playRewarded('product', () => (second = ['reward']), vi.fn());
  const first = askForVideo('product', retry);
  expect(vandrel.rewardedAdsManager.loadingOverlay).toBe(true);
  pass(LATE_LOAD_MS);
  expect([first, readAlert(app)?.button, app.phone.sheets.isCovering]).toEqual([
    ['failure'],
    'AdError.Retry',
    false,
  ]);
  readAlert(app)!.onPressed!();
  app.closeWindow();
  pass(VIDEO_MS + 100);
  expect([first, second]).toEqual([['failure'], ['reward']]);
  expectGameToGoOn(app);
});

test('the way out of a silent ad pays once, whatever the host says afterwards', () => {
  const app = startWithAds({}, { 'ads.video': 'no answer' });
  const answers = askForVideo();
  expect(askForVideo()).toEqual(['failure']);
  connector.ads.finishAd('rewarded');
  app.phone.send('AppLovinPlugin.onUserRewarded', { name: 'rewarded' });
  app.phone.send('AppLovinPlugin.onAdHidden', { name: 'rewarded' });
  pass(100);
  expect([answers, vandrel.rewardedAdsManager.totalWatchCounter]).toEqual([['reward'], 1]);
  expectGameToGoOn(app);
});

test('the fifth reward is told to advertisers, counted over restarts', () => {
  startWithAds({ stored: { quillery_adviews: 4 } }, { 'ads.video': 'finish' });
  const track = vi.spyOn(connector.conversions, 'trackEvent');
  askForVideo();
  expect(track.mock.calls.map(([name]) => name)).toEqual(['adreach5', 'adimpression']);
});

test('an app that ended under an ad says so once; one that ended under the banner does not', () => {
  const app = startWithAds();
  const countFrozen = () => {
    app.restart();
    app.showMap();
    pass(2000);
    return listEvents(app).filter((name) => name === 'ad_frozen-local').length;
  };
  askForVideo();
  pass(2000);
  expect(countFrozen()).toBe(1);
  app.phone.send('AppLovinPlugin.onAdDisplayed', { name: 'sticky', networkName: 'local' });
  pass(2000);
  expect(countFrozen()).toBe(0);
});

test('an interstitial is shown once in its window, and its caller always goes on', () => {
  const app = startWithAds();
  const done = vi.fn();
  const show = () =>
    vandrel.rewardedAdsManager.showInterstitial({ limit: 'interstitial', placement: 'inter_play' }, done);
  show();
  pass(100);
  expect(done).not.toHaveBeenCalled();
  press(app, 'close');
  show();
  expect(done).toHaveBeenCalledTimes(2);
  expect(app.events).toContainEqual(['ad_limit_skip', { itemId: 'inter_play' }]);
  expectGameToGoOn(app);
});

test('after an interstitial that failed the next one waits half a minute', () => {
  const app = startWithAds({}, { 'country.code': 'RU', 'ads.video': 'fail' });
  const done = vi.fn();
  vandrel.rewardedAdsManager.showInterstitial('interstitial', done);
  pass(29_000);
  expect([done.mock.calls.length, app.window]).toEqual([1, undefined]);
  expect(vandrel.adsLimits.state('interstitial')).toBe(AdsLimits.STATE_NOT_LOADED);
  pass(2000);
  expect(vandrel.adsLimits.state('interstitial')).toBe(AdsLimits.STATE_READY);
});

test('a snapshot tells of the ad before the first scene', () => {
  const app = startWithAds({ level: 60 });
  const readStatus = () => SnapshotAdapters.ads!.getInfo!();
  vandrel.rewardedAdsManager.showInterstitial(AdsLimits.TYPES.PREROLL);
  pass(100);
  expect(readStatus()).toMatchObject({ running: false, prerollStatus: undefined });
  press(app, 'close');
  expect(readStatus()).toMatchObject({ running: false, prerollStatus: 'shown' });
});

const lateEnds: [listener: string, choices: AdChoices, shown: string, rewarded: string, closed: string][] = [
  ['AppLovinPlugin', {}, 'onAdDisplayed', 'onUserRewarded', 'onAdHidden'],
  ['YandexAppAds', { 'country.code': 'RU' }, 'onAdImpression', 'onRewarded', 'onAdDismissed'],
  ['AdMobAds', { 'configuration.appLovin': 'absent' }, 'onPaidEvent', 'onReward', 'onAdClosed'],
];

test.each(lateEnds)(
  '%s: what is told late of a video that was left neither pays nor ends the next one',
  (listener, choices, ...[shown, rewarded, closed]) => {
    const app = startWithAds({}, { ...choices, 'ads.video': 'no answer' });
    const tell = (...events: string[]) => {
      for (const event of events)
        app.phone.send(`${listener}.${event}` as 'AdMobAds.on', { name: 'rewarded' });
      pass(100);
    };
    const left = askForVideo();
    connector.ads.finishAd('rewarded');
    pass(NEXT_LOAD_MS);
    const next = askForVideo();
    tell(rewarded, closed);
    expect([left, next]).toEqual([['reward'], []]);
    tell(shown, rewarded, closed);
    expect(next).toEqual(['reward']);
    expectGameToGoOn(app);
  },
);

test.each(lateEnds)(
  '%s: a video that the host has refused keeps neither reward nor end from the next one',
  (listener, choices, _shown, rewarded, closed) => {
    const app = startWithAds({}, { ...choices, 'ads.video': 'already running' });
    const refused = askForVideo();
    app.phone.controls.use('ads.video', 'no answer');
    pass(NEXT_LOAD_MS);
    const next = askForVideo();
    for (const event of [rewarded, closed])
      app.phone.send(`${listener}.${event}` as 'AdMobAds.on', { name: 'rewarded' });
    pass(100);
    expect([refused, next]).toEqual([['failure'], ['reward']]);
    expectGameToGoOn(app);
  },
);

test.each(NETWORKS.slice(0, 2))(
  '%s: one that breaks after a silent one ends by itself, unpaid',
  (_name, choices) => {
    const app = startWithAds({}, { ...choices, 'ads.video': 'no answer' });
    askForVideo();
    connector.ads.finishAd('rewarded');
    pass(NEXT_LOAD_MS);
    app.phone.controls.use('ads.video', 'fail');
    expect(askForVideo()).toEqual(['failure']);
    expectGameToGoOn(app);
  },
);

test('a kit that throws when it is to show a video ends it, unpaid', () => {
  startWithAds();
  const { callNative } = globalThis.AndroidNative!;
  globalThis.AndroidNative!.callNative = (method, record) => {
    if (method === 'AppLovinPlugin.show') throw new Error('no activity');
    callNative(method, record);
  };
  let answers: string[] = [];
  const errors = collectErrors(() => {
    answers = askForVideo();
  });
  expect([answers, errors]).toEqual([['failure'], [expect.stringContaining('no activity')]]);
});

test.each(lateEnds)(
  '%s: an event without a name is no error, and ends nothing',
  (listener, choices, ...events) => {
    const app = startWithAds({}, { ...choices, 'ads.video': 'no answer' });
    const tell = (data: object) => {
      for (const event of events)
        app.phone.send(`${listener}.${event}` as 'AdMobAds.on', data as { name: 'sticky' });
      pass(100);
    };
    tell({});
    const answers = askForVideo();
    tell({});
    expect(answers).toEqual([]);
    tell({ name: 'rewarded' });
    expect(answers).toEqual(['reward']);
  },
);

test('a video that breaks down on the screen is followed by another', () => {
  const app = startWithAds();
  const answers = askForVideo();
  press(app, 'fail');
  expect(app.phone.sheets.isCovering).toBe(true);
  press(app, 'finish');
  expect(answers).toEqual(['reward']);
});

test('the late end of an interstitial pays no video', () => {
  const app = startWithAds({}, { 'ads.video': 'no answer' });
  vandrel.rewardedAdsManager.showInterstitial('interstitial');
  pass(100);
  connector.ads.finishAd('interstitial');
  pass(NEXT_LOAD_MS);
  const video = askForVideo();
  app.phone.send('AppLovinPlugin.onAdHidden', { name: 'interstitial' });
  pass(100);
  expect(video).toEqual([]);
});
