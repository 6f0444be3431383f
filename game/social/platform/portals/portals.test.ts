import { expect, onTestFinished, test, vi } from 'vitest';
import { imageDecoding, requestLimit } from '#engine';
import * as page from '../../../core/page';
import { WebViewConsole } from '../../../core/WebViewConsole';
import { OUTCOMES } from '../../../levels/outcome/outcomes';
import { ReportLevelOutcomeAction } from '../../../levels/outcome/ReportLevelOutcomeAction';
import { TYPES } from '../../../player/store/storageKeys';
import {
  type App,
  collectErrors,
  type GameStart,
  pass,
  provide,
  skip,
  startGame,
} from '../../../testing/startGame';
import { levels, vandrel } from '../../../vandrel';
import { FriendRequests } from '../../friends/FriendRequests';
import { PlatformLogic } from '../PlatformLogic';
import type { OKLogic } from './OKLogic';
import './index';

const LOGICS = { ...PlatformLogic.LOGICS };
const MINUTE = 60_000;

interface PortalStart extends GameStart {
  query?: string;
  /** Just before the logic is made. */
  arrange?(): void;
}

/** The app's phone with a portal's logic. `kits` are the page's globals that the portal would bring. */
function startOn(source: string, kits: object = {}, options: PortalStart = {}): App {
  const create = vi.spyOn(PlatformLogic, 'create').mockImplementation(() => {
    connector.info.source = source;
    location.search = options.query ?? '';
    options.arrange?.();
    return new LOGICS[source]!();
  });
  onTestFinished(() => create.mockRestore());
  for (const [name, kit] of Object.entries(kits)) vi.stubGlobal(name, kit);
  return startGame({ level: 56, ...options });
}

/** Lets promises and the one-second delays of reports run out. */
async function settle(): Promise<void> {
  for (let turn = 0; turn < 3; turn++) {
    await vi.advanceTimersByTimeAsync(0);
    pass(1000);
  }
}

function endLevel(outcome: (typeof OUTCOMES)[keyof typeof OUTCOMES] = OUTCOMES.VICTORY): Promise<void> {
  ReportLevelOutcomeAction({ outcome }, () => {});
  return settle();
}

const listEvents = (app: App, start: string) =>
  app.events.map(([name]) => name).filter((name) => name.startsWith(start));

function createInstant(entryData: object | null = null) {
  return {
    endTime: Number.POSITIVE_INFINITY,
    postSessionScoreAsync: vi.fn(async (_score: number) => {}),
    async getTournamentAsync() {
      return { getID: () => 77, getEndTime: () => this.endTime };
    },
    getEntryPointAsync: async () => 'feed',
    getEntryPointData: () => entryData,
    getPlatform: () => null,
    player: { canSubscribeBotAsync: async () => true, subscribeBotAsync: async () => {} },
  };
}

test('in the app the end of a level reports nothing and stores nothing', async () => {
  startGame({ level: 56 });
  await endLevel();
  expect(vandrel.dataLoader.data.get(TYPES.SCORE) ?? undefined).toBeUndefined();
});

test('a score goes out once for several requests, again after a failure, and then not for ten minutes', async () => {
  const setScoreAsync = vi.fn().mockRejectedValueOnce('offline');
  const app = startOn('samsung', { GSInstant: { setScoreAsync } });
  await settle();
  expect(setScoreAsync).not.toHaveBeenCalled();
  vandrel.scoreTracker.report();
  await endLevel();
  await endLevel();
  app.restart();
  skip(5 * MINUTE);
  await endLevel();
  expect(setScoreAsync.mock.calls).toEqual([[733], [733]]);
  skip(5 * MINUTE);
  await endLevel();
  expect(setScoreAsync).toHaveBeenCalledTimes(3);
});

test('with a dialog, a score goes out at round numbers and only during a tournament', async () => {
  const FBInstant = createInstant();
  startOn('instant', { FBInstant }, { stored: { quillery_instcup: { score: 733, lastReport: 1 } } });
  const calcScore = vi.spyOn(vandrel.scoreTracker, 'calcScore').mockReturnValue(750);
  await endLevel();
  skip(MINUTE);
  for (const score of [749, 750]) {
    calcScore.mockReturnValue(score);
    await endLevel();
  }
  expect([FBInstant.postSessionScoreAsync.mock.calls, vandrel.instantTournament.id]).toEqual([[[750]], '77']);
  skip(10 * MINUTE);
  FBInstant.endTime = Date.now() / 1000;
  calcScore.mockReturnValue(900);
  await endLevel();
  expect(FBInstant.postSessionScoreAsync).toHaveBeenCalledTimes(1);
  expect(vandrel.instantTournament.isInTournament()).toBe(false);
});

test('a portal that follows the levels hears of a victory and of a defeat', async () => {
  const heard: unknown[] = [];
  const game = { levelComplete: (level: number) => heard.push(level), gameOver: () => heard.push('over') };
  startOn('gamesnack', { GameSnacks: { game, score: { update: (score: number) => heard.push(score) } } });
  await endLevel();
  await endLevel(OUTCOMES.LOST);
  expect(heard).toEqual([55, 733, 'over', 733]);
});

test.each([
  ['vk', '?ref_notification_id=6', {}, 'free_chest'],
  ['vk', '?ref_notification_id=spring', {}, 'spring'],
  ['msstart', '?notificationPayload={"push_code":"cup"}', {}, 'cup'],
  ['msstart', '?notificationPayload={', {}, undefined],
  ['vandrel', '?push_code=cup', {}, 'cup'],
  ['ok', '', { custom_args: 'a=1&push_code=cup' }, 'cup'],
  ['ok', '', { custom_args: '6' }, 'free_chest'],
])('%s opened with %s %j counts the push %s', (source, query, parameters, code) => {
  const app = startOn(source, { FAPI: { Util: { getRequestParameters: () => parameters } } }, { query });
  expect(listEvents(app, 'push_click')).toEqual(code ? [`push_click-${code}`] : []);
});

test('a launch tells where it came from, brings its gift once, and offers the bot every three days', async () => {
  // The app's social network has no requests, and would throw this one away.
  vi.spyOn(FriendRequests.prototype, 'deleteFakeRequests').mockImplementation(() => {});
  const app = startOn('instant', {
    FBInstant: createInstant({ id: 'r1', friendId: 'ben', request_type: 13 }),
  });
  await settle();
  expect(listEvents(app, 'insta').sort()).toEqual([
    'instabot',
    'instabot_show',
    'instabot_want',
    'instant_epoint-feed',
    'instant_platform-empty',
  ]);
  expect(levels.friendRequests.existRequestFrom('ben')).toBe(true);
  levels.friendRequests.processById('r1');
  app.restart();
  expect([levels.friendRequests.existRequestFrom('ben'), listEvents(app, 'instabot')]).toEqual([false, []]);
});

test('an older id is remembered, and its progress asked for until the server has answered', () => {
  const app = startOn(
    'instant',
    { FBInstant: createInstant({ canvasUserId: 'elder' }) },
    { isOnline: false },
  );
  pass(30_000);
  expect([listEvents(app, 'old_user'), vandrel.userIdsHistory.ids]).toEqual([
    ['old_user_load-other'],
    ['elder'],
  ]);
  expect(vandrel.platformLogic.oldUserId).toBe('elder');
  vi.spyOn(vandrel.RestClient, 'post').mockImplementation((path, _body, onSuccess) => {
    if (path.endsWith('/elder')) onSuccess!({});
  });
  skip(MINUTE);
  vandrel.placements.run(vandrel.Placements.SYSTEM_FAULT);
  expect(vandrel.platformLogic.oldUserId).toBeUndefined();
});

const errors: [event: string, details: unknown[], metrics: string[], report?: string][] = [
  [
    'instant:purchase',
    [{ code: 'USER_INPUT' }],
    ['instant_payment-USER_INPUT', 'instant_payment-USER_INPUT'],
  ],
  [
    'instant:loadProducts',
    [{ code: 'X', message: 'm' }],
    ['instant_catalog-OTHER'],
    'instant_catalog-X message: m',
  ],
  ['instant:consume', [{ code: 'INVALID_PARAM' }, { productId: 'a', paymentId: 'b' }], [], 'a paymentId: b'],
  ['instant:showRewarded', [{ code: 'X' }], ['instantr-X', 'instantr-X'], 'rewarded {"code":"X"}'],
  ['instant:cacheAd:interstitial', [{ code: 'ADS_NO_FILL' }], []],
  ['msstart:play', ['X', { extra: { adBlockerDetected: true } }], ['msstart_adblock', 'msstart_adblock']],
  [
    'msstart:cache',
    ['X', { code: 'Y' }],
    ['msstart_load-OTHER', 'msstart_load-OTHER'],
    'msstart_load-Y message',
  ],
  ['yandex:showInterstitial', ['no'], [], 'ADS_PLAY_UNKNOWN_YANDEX interstitial "no"'],
];
test.each(errors)('the error %s, twice', (event, details, metrics, report) => {
  const app = startOn(event.split(':')[0]!, { FBInstant: createInstant() });
  const isPayment = /purchase|Products|consume/.test(event);
  const manager: { trigger(event: `error:details:${string}`, ...details: unknown[]): void } = isPayment
    ? connector._paymentsManager
    : connector._adsManager;
  app.events = [];
  const reports = collectErrors(() => {
    for (const _ of [1, 2]) manager.trigger(`error:details:${event}`, ...details);
  });
  expect(listEvents(app, '')).toEqual(metrics);
  expect(reports[0]).toEqual(report && expect.stringContaining(report));
});

test('the sign-in screen holds the first scene until the player is in, and never comes again', () => {
  startOn('sp_mbga');
  const done = vi.fn();
  vandrel.platformLogic.showLoginScreen!(done);
  expect(done).not.toHaveBeenCalled();
  connector._socialManager.trigger('login', { oldId: 'a', newId: 'a' });
  vandrel.platformLogic.showLoginScreen!(done);
  expect(done).toHaveBeenCalledTimes(2);
});

const olderPages: [source: string, key: string, text: string, metrics: string[]][] = [
  ['vandrel', 'quillery_xsolla', '{"id":7,"episode":9,"level":0}', ['old_user_load-other-better']],
  ['vandrel', 'quillery_xsolla', '{', []],
  ['vandrel', 'quillery_other', '{"id":7}', ['old_user_load-empty']],
  ['ombrisk', 'quillery', '{"id":"7","episode":3,"level":10}', ['old_user_load-other-equals']],
];
test.each(olderPages)(
  'on %s the record %s of an older page, %s, ends in %j',
  (source, key, text, metrics) => {
    const app = startOn(source);
    vandrel.platformLogic.oldUserId = undefined;
    vi.spyOn(connector.dataLoader.getLocalStorage(), 'getItem').mockImplementation((name) =>
      name === key ? text : null,
    );
    app.events = [];
    vandrel.OldUserPlacements.load();
    expect(listEvents(app, 'old_user')).toEqual(metrics);
    expect(vandrel.userIdsHistory.ids.includes('7')).toBe(/other/.test(metrics.join()));
  },
);

test.each([
  [{ quillery: '{"id":"elder","episode":0,"level":1}' }, 'other-worse'],
  [{ quillery: '{' }, 'empty'],
  [undefined, 'error'],
])("the answer %j of the older origin's frame ends in %s", (data, result) => {
  vi.spyOn(page, 'getFrameData').mockImplementation((_address, { callback }) => callback(data));
  expect(listEvents(startOn('gdcom'), 'old_user')).toEqual([`old_user_load-${result}`]);
});

test.each([
  ['skellan', 'https://partner.test/games', true],
  ['skellan', 'https://other.test/', false],
  ['quillery', 'https://partner.test/games', false],
])('%s in a frame of %s speaks only English: %s', (name, referrer, isLocked) => {
  startGame();
  Object.assign(vandrel.config, { name, englishOnlyHosts: ['partner.test'] });
  Object.assign(document, { referrer });
  new LOGICS.gdcom!();
  expect(vandrel.config.languages.join() === 'en').toBe(isLocked);
});

function createOK() {
  const UI = { getPageInfo: vi.fn(), setWindowSize: vi.fn() };
  return { UI, Util: { getRequestParameters: () => ({}) }, Client: { call: vi.fn() } };
}

test.each([
  ['{"innerHeight":900}', 825],
  ['{"innerHeight":500}', 600],
  ['{', 840],
])('on a desktop the page info %s makes the game %i high', (answer, height) => {
  const FAPI = createOK();
  startOn('ok', { FAPI }, { arrange: () => Object.assign(connector.info, { isMobile: false }) });
  pass(61_000);
  expect(FAPI.UI.getPageInfo).toHaveBeenCalledTimes(5);
  connector.sdk.trigger('sdkEvent', 'ok', 'showPayment', 'ok', answer);
  connector.sdk.trigger('sdkEvent', 'ok', 'getPageInfo', 'ok', answer);
  expect(FAPI.UI.setWindowSize.mock.calls).toEqual([[760, height]]);
  expect(vandrel.resolution.setupDesignResolution).toHaveBeenLastCalledWith({ width: 412, height });
});

test.each([
  ['ok', undefined, 'set_status_ok', undefined],
  ['error', {}, 'set_status_error', undefined],
  ['error', { code: 4 }, 'set_status_error', `event: 'level' status: '5' error: {"code":4}`],
])('a status that is answered with %s %j counts %s', (answer, error, metric, report) => {
  const FAPI = createOK();
  FAPI.Client.call.mockImplementation((_request, done) => done(answer, null, error));
  const app = startOn('ok', { FAPI });
  const reports = collectErrors(() => (vandrel.platformLogic as OKLogic).reportStatus('level', '5'));
  expect([listEvents(app, 'set_status'), reports[0]]).toEqual([
    [metric],
    report && expect.stringContaining(report),
  ]);
});

test("the tag of the desktop store's ads hears what the player allows, also at the next start", () => {
  const heard: unknown[] = [];
  const listenToTag = () => {
    vi.spyOn(connector.conversions, 'setConsent').mockImplementation((consents) => heard.push(consents));
  };
  const app = startOn('microsoft', {}, { arrange: listenToTag });
  expect(heard).toEqual([]);
  vandrel.uetConsent!.setConsent(true);
  vandrel.dataLoader.processSaveQueue();
  app.restart();
  expect(heard).toEqual([{ uet: 'granted' }, { uet: 'granted' }]);
});

const switches: [source: string, read: () => unknown, inApp: unknown, there: unknown][] = [
  ['samsung', () => requestLimit.parallel, Number.POSITIVE_INFINITY, 6],
  ['fotostrana', () => vandrel.SETUP_RESOLUTION_MIN_FRAME_SIZE, 150, 350],
  ['youtube', () => Boolean(vandrel.flags.get('largeTextHotfix')), false, true],
  ['wechat', () => imageDecoding.ENABLE_CREATE_IMAGE_BITMAP, true, false],
  ['ios', () => vi.mocked(WebViewConsole.init).mock.calls.length, 0, 1],
  ['instant', () => vandrel.SelectFriendWindow!.MAX_SELECTED, 10, 1],
];
test.each(switches)('the start on %s changes what the app leaves alone', (source, read, inApp, there) => {
  requestLimit.parallel = Number.POSITIVE_INFINITY;
  vi.spyOn(WebViewConsole, 'init').mockReturnValue();
  vi.stubGlobal('createImageBitmap', () => {});
  provide({ SelectFriendWindow: { MAX_SELECTED: 10 } });
  startGame();
  const before = read();
  startOn(source, {
    FBInstant: createInstant(),
    wx: { getSystemInfoSync: () => ({ platform: 'devtools' }) },
  });
  expect([before, read()]).toEqual([inApp, there]);
});

test("on WeChat the clipboard and the news of a new frame are the runtime's own", () => {
  const wx = {
    getSystemInfoSync: () => ({ platform: 'android' }),
    setClipboardData: vi.fn((request: { data: string; success(): void }) => request.success()),
    onWindowResize: vi.fn<(listener: () => void) => void>(),
  };
  startOn('wechat', { wx });
  const [onCopied, onResize] = [vi.fn(), vi.fn()];
  page.copyToClipboard('__42', onCopied);
  expect(wx.setClipboardData.mock.lastCall![0].data).toBe('__42');
  expect(onCopied).toHaveBeenCalledOnce();

  window.addEventListener('resize', onResize);
  wx.onWindowResize.mock.lastCall![0]();
  expect(onResize).toHaveBeenCalledOnce();
});

test('completed achievements are marked again once the portal is connected', () => {
  const marked: unknown[] = [];
  provide({ achievements: { listCompleted: () => ['first', 'second'] } });
  const arrange = () =>
    Object.assign(connector.social, { markAchievement: (done: unknown) => marked.push(done) });
  startOn('kongregate', {}, { arrange });
  expect(marked).toEqual(['first', 'second']);
});

test.each([
  [undefined, false],
  [20, true],
])("a player of level %s on a shared device keeps the last one's opponents: %s", (level, areKept) => {
  const arrange = () =>
    connector.dataLoader
      .getLocalStorage()
      .setItem('quillery_competition_players', '[{"id":"b","name":"Old Ben"}]');
  startOn('gamesnack', {}, { level, arrange, isOnline: false });
  expect(vandrel.bots.listBots(1)[0]!.name === 'Old Ben').toBe(areKept);
});

test('a portal that counts rounds of play hears the score, and that one level has given way to the next', async () => {
  const heard: string[] = [];
  const hear = (what: string) => (value: unknown) => void heard.push(`${what} ${value}`);
  startOn('arkadium', { ArkadiumSDK: { lifecycle: { onChangeScore: hear('score') } } });
  Object.assign(connector.platform, { gameplayStop: hear('stop'), gameplayStart: hear('start') });
  provide({ gameLevel: { getLevel: () => 8 } as typeof vandrel.gameLevel });
  await endLevel();
  expect(heard).toEqual(['stop 7', 'start 8', 'score 733']);
});

test.each([
  [false, true, 0],
  [true, false, 0],
  [true, true, 733],
])('signed in: %s, taken by the portal: %s; the reported score is %i', async (isIn, isTaken, score) => {
  startOn('msstart', { $msstart: { submitGameResultsAsync: async () => isTaken } });
  vi.spyOn(connector.social, 'isLoggedIn').mockReturnValue(isIn);
  await endLevel();
  expect(vandrel.scoreTracker.score).toBe(score);
});
