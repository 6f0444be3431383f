import { vi } from 'vitest';
import shippedRewards from '../../../content/bundles/player/rewardsconfig/rewardsconfig_json';
import { availables } from '../../../page/tables';
import * as neutral from '../../boot/toCome';
import { InitByType } from '../../core/startHooks';
import { Timeouts } from '../../core/Timeouts';
import { rescaleLegacyCoins } from '../../features/legacy_coins/rescaleLegacyCoins';
import { MenuBar } from '../../hud/menubar';
import { CountDownManager } from '../../hud/timers/CountDownManager';
import { Boosters } from '../../levels/boosters/Boosters';
import { ServerFlags } from '../../levels/model/ServerFlags';
import { User } from '../../levels/model/User';
import { UserStatus } from '../../levels/model/UserStatus';
import { Meta } from '../../player/locations/Meta';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import type { Device } from '../../player/testing/createStore';
import { type Start, startPlayer } from '../../player/testing/startPlayer';
import { FocusManager } from '../../scenes/focus/FocusManager';
import { levels, vandrel } from '../../vandrel';
import { Board } from '../board/Board';
import { HoseLocation } from '../map/HoseLocation';
import { publishPacks } from './packs';
import '../startBoard';
import { WordGame } from '../WordGame';

rescaleLegacyCoins(Object.assign(RewardsConfig, structuredClone(shippedRewards)));

const SECOND = 1000;

export interface GameStart extends Start {
  language?: string;
}

/** A start of the app as far as the levels go: the real models on the real store, without a page. */
export function startGame(device: Device, { language = 'en', ...given }: Partial<GameStart> = {}): Start {
  Object.assign(vandrel, { Board, Boosters, HoseLocation, Game: WordGame });
  WordGame.currentGame = undefined;
  const start = startPlayer(device, given, User);
  levels.user = vandrel.user;
  levels.cookieJar = undefined!;
  addServices();
  vandrel.settings.language = language;
  vandrel.user.resetEpisodesAmount();
  vandrel.meta = new Meta();
  vandrel.meta.load();
  vandrel.serverFlags = new ServerFlags();
  vandrel.boosters = new Boosters(vandrel.user.firstSession);
  InitByType.board!(vandrel.user.firstSession);
  vandrel.focusManager.freeFocus('initialize');
  return start;
}

function addServices(): void {
  Object.assign(CountDownManager, { interval: false });
  CountDownManager.listeners.clear();
  Object.assign(connector, {
    conversions: { trackEvent: vi.fn() },
    _metrics: { ...connector._metrics, setVisited() {}, setRegistered() {} },
    platform: { ...connector.platform, gameplayStart: vi.fn(), gameplayStop: vi.fn() },
  });
  Object.assign(vandrel.config, { availables, features: [] });
  const triggerGame = () => WordGame.currentGame?.counter.trigger();
  Object.assign(vandrel, {
    Placements: { ENTRIES: {}, AFTER_GAME_FINISH: 16, FREE_FOCUS_MAIN: 32 },
    placements: { run: vi.fn(), onFocusLostListenerPlacements: triggerGame },
    timeouts: new Timeouts(),
    gameModes: {},
    bundleLoader: { clearUnusedResources() {} },
    environment: { ...vandrel.environment, hasScene: () => false, isSceneWithPreview: () => false },
    audio: { fadeOutAndEject() {} },
    country: { getCountry: () => 'US' },
    resolution: { mode: 0 },
    userStatus: new UserStatus(),
    userIdsHistory: new neutral.UserIdsHistory(),
    centerHint: new neutral.CenterHint(),
    exclamation: {
      ...new neutral.Exclamation(),
      show: vi.fn(),
      getCongratulations: () => ['bravo'],
      remove() {},
    },
    notification: new neutral.Notification(),
    menuBar: new MenuBar(),
    tutorial: new neutral.Tutorial(),
    forces: new neutral.Forces(),
    availableMove: new neutral.AvailableMove(),
    rewardedAdsManager: new neutral.RewardedAdsManager(),
    adsLimits: new neutral.AdsLimits(),
    restoreProgress: new neutral.RestoreProgress(),
    competitionStatistics: new neutral.CompetitionStatistics(),
  });
  vandrel.focusManager = new FocusManager();
}

/** Before and after each test. */
export function setUp(): void {
  vi.useFakeTimers({ now: Date.UTC(2026, 5, 1) });
  vi.spyOn(console, 'log').mockImplementation(() => {});
  publishPacks();
}

export function tearDown(): void {
  vi.clearAllTimers();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
}

/** Frames, the wall clock and the store's flushes go on together. */
export function pass(ms: number): void {
  for (let left = ms; left > 0; left -= 50) {
    vi.advanceTimersByTime(50);
    vandrel.timeouts.update(0.05);
    if (left % SECOND === 0) vandrel.dataLoader.processSaveQueue();
  }
}
