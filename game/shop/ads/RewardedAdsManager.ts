import type { AdCode, AdType } from '#connector';
import { Messages } from '../../bundles/Messages';
import { EMPTY_FUNCTION, once, waitNoMore, whenGameActive } from '../../core/callbacks';
import { throwAsync } from '../../core/errors';
import { parseInterval } from '../../core/intervals';
import { listen } from '../../core/listen';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { LongTimeout } from '../../hud/timers/LongTimeout';
import { getRunningScene } from '../../media/runningScene';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';
import { NoAdsWindow } from '../noads/NoAdsWindow';
import { AdReports, isLoadError, REWARDED_NOADS_TIMEOUT, shortenLoadError } from './AdReports';
import { AdsLimits } from './AdsLimits';
import { ERROR_WINDOWS, getErrorWindowKey, showAdError, WATCHED_TIMEOUT } from './adErrors';
import { RewardedAdOverlay } from './RewardedAdOverlay';
import { showStacked } from './showStacked';

type Callback = () => void;

/** Exactly one of `onSuccess` and `onFailure` runs. `retry` is offered after errors that may not happen again. */
export type PlayRewarded = (
  limit: string,
  onSuccess: Callback,
  onFailure: Callback,
  retry?: Callback,
) => void;

/** A limit's type, or one with the name under which the metrics are to know this ad. */
export type InterstitialRequest = string | { limit: string; placement?: string };

const { ADS, DEBUG } = vandrelEvents;
const PREROLL_CONNECT_MS = 5000;
const FROZEN = shape.optional(shape.record({ networkName: shape.text('') }));
/** Other game types call their lives energy. */
const PLACEMENT_NAMES: Record<string, string> = { energy_short: 'lives_short', energy: 'lives' };

/** Tools show no ads, and pay as if they had. */
export function isToolMode(): boolean {
  return Boolean(vandrel.config.adminMode || vandrel.config.editorMode);
}

/** The game's only way to videos, rewarded ones and interstitials: one at a time, and every request gets its answer. */
export class RewardedAdsManager {
  static readonly REWARDED = 'rewarded';
  static readonly INTERSTITIAL = 'interstitial';
  static readonly PREROL_SHOWING = 'showing';
  static readonly PREROL_SHOWN = 'shown';
  static readonly REWARDED_NOADS_TIMEOUT = REWARDED_NOADS_TIMEOUT;
  static readonly WATCHED_TIMEOUT = WATCHED_TIMEOUT;
  /** A request without a result fails after this. It is game time, which stands still under a video. */
  static readonly RESULT_TIMEOUT = '3 minutes';
  static readonly ERROR_WINDOWS = ERROR_WINDOWS;

  /** Rewards of this run. */
  baseWatchCounter = 0;
  /** Rewards ever on this device. */
  totalWatchCounter = vandrel.dataLoader.read(TYPES.AD_WATCH_COUNTER, shape.count(0));
  /** The placement of the running or the last ad. */
  lastAdStarter?: string;
  runningAdLimit?: string;
  /** Also while a VIP's countdown runs. */
  _isAdRunning = false;
  /** The spinner is shown on our behalf. */
  loadingOverlay = false;
  rewardOverlay?: { view: RewardedAdOverlay; release: Callback };
  /** Snapshots tell it. */
  prerollStatus?: 'showing' | 'shown';
  /** `VipAdsAdapter` puts its countdown in this place. */
  playRewarded: PlayRewarded = (...request) => this.playRewardedVideo(...request);

  readonly showAdError = showAdError;
  readonly getErrorWindowKey = getErrorWindowKey;
  private readonly reports = new AdReports(() => this.lastAdStarter);
  /** The last request has failed for want of a result: whatever the connector still says of it is no reward. */
  private isGivenUp = false;

  constructor() {
    const { ads } = connector;
    for (const kind of ['rewarded', 'interstitial'] as const) {
      ads.on(`${kind}:loading`, () => this.setLoading(true));
      ads.on(`${kind}:loaded`, () => this.setLoading(false));
      ads.on(`${kind}:begin`, () => this.onBegin(kind));
      ads.on(`${kind}:end`, () => this.onEnd());
    }
    ads.on('rewarded:reward', () => this.countReward());
    ads.on('error:showRewarded', (code) => {
      const key = `AdError.${code}`;
      if (!ERROR_WINDOWS[code] && Messages.has(key)) vandrel.notification.create(Messages.get(key));
    });
    ads.on('applovin:displayed', (kind, { networkName }) => {
      // No result follows a banner, so nothing would take its marker away.
      if (kind === 'sticky') return;
      vandrel.dataLoader.save(TYPES.AD_FROZEN, { networkName });
      // The game is paused under the ad, and its store with it.
      vandrel.dataLoader.processSaveQueue();
    });
    this.reportFrozen();
  }

  adIsRunning(): boolean {
    return this._isAdRunning;
  }

  getRunningAdLimit(): string | undefined {
    return this._isAdRunning ? this.runningAdLimit : undefined;
  }

  /** Runs while no video has loaded yet. */
  get noadsTimeout(): LongTimeout | undefined {
    return this.reports.noadsTimeout;
  }

  getLastAdStarter(name = 'none'): string {
    return PLACEMENT_NAMES[name] ?? name;
  }

  onRewardedRefresh(listener: Callback, owner: object): void {
    listen(connector.ads, 'rewarded:refresh', listener, owner);
  }

  onInterstitialRefresh(listener: Callback, owner: object): void {
    listen(connector.ads, 'interstitial:refresh', listener, owner);
  }

  // Rewarded videos

  /** Answers a request that needs no ad or can have none. False when one is to be played. */
  answerAtOnce(onSuccess: Callback, onFailure: Callback): boolean {
    if (isToolMode()) onSuccess();
    else if (this.adIsRunning()) {
      onFailure();
      vandrel.notification.create(Messages.get('AdsRunning'));
    } else return false;
    return true;
  }

  playRewardedVideo(limit: string, onSuccess: Callback, onFailure: Callback, retry?: Callback): void {
    if (this.answerAtOnce(onSuccess, onFailure)) return;
    const { metrics, adsLimits, vipAdsAdapter } = vandrel;
    const { ads } = connector;
    const itemId = this.begin(limit, limit);
    metrics.logEvent(ADS.PLACEMENT_REWARDED, { itemId });

    whenGameActive(() => {
      if (vipAdsAdapter.isVIP()) throwAsync('trying to show rewarded for vip user');
      const wasLoaded = adsLimits.state(limit) !== AdsLimits.STATE_NOT_LOADED;
      const stopFollowing = followRewarded();
      const onResult = (isRewarded: boolean) => {
        const { error, loadingError, startTime, waitedMs } = stopFollowing();
        if (!wasLoaded) {
          const reason = startTime === undefined ? shortenLoadError(loadingError ?? error ?? '') : '';
          const value = Math.round(waitedMs / 1000);
          metrics.logEvent(ADS.CLICK_LOAD, { itemId, plugin: ads.getName(), error: reason, value });
        }
        if (ads.isAdBlockEnabled) {
          metrics.logEvent(isRewarded ? ADS.AD_BLOCK_REWARDED_SUCCESS : ADS.AD_BLOCK_REWARDED_FAIL);
        }
        if (isRewarded) {
          this.countWatch(limit);
          onSuccess();
          return;
        }
        const { UNKNOWN } = connector.ERRORS.SHOW_REWARDED;
        const key = this.isGivenUp ? UNKNOWN : getErrorWindowKey(error, loadingError, startTime);
        onFailure();
        showAdError(key, retry);
      };
      ads.showRewardedVideoCallback(this.awaitResult('rewarded', onResult));
    });
  }

  private countReward(): void {
    if (this.isGivenUp) return;
    this.reports.reportReward(++this.baseWatchCounter, ++this.totalWatchCounter);
    vandrel.dataLoader.save(TYPES.AD_WATCH_COUNTER, this.totalWatchCounter);
    vandrel.eventBus.trigger('taskEvent', 'WATCH_ADS');
  }

  // Interstitials

  /** `done` runs once, whether an ad was shown or not. */
  showInterstitial(request: InterstitialRequest, done: Callback = EMPTY_FUNCTION): void {
    const { limit, placement } =
      typeof request === 'string' ? { limit: request, placement: request } : request;
    if (!this.admitInterstitial(limit, placement)) {
      done();
      return;
    }
    const { ads } = connector;
    const isPreroll = limit === AdsLimits.TYPES.PREROLL;
    const onResult = (isShown: boolean) => {
      if (isPreroll) this.prerollStatus = isShown ? RewardedAdsManager.PREROL_SHOWN : undefined;
      if (isShown) this.countWatch(limit);
      else vandrel.adsLimits.noHammerDeadNetwork();
      if (isShown && !isPreroll) nudgeToNoAds(done);
      else done();
    };
    const show = () => {
      if (vandrel.vipAdsAdapter.isVIP()) throwAsync('trying to show interstitial for vip user');
      ads.showInterstitialCallback(this.awaitResult('interstitial', onResult));
    };
    this.begin(limit, placement);
    if (isPreroll) this.prerollStatus = RewardedAdsManager.PREROL_SHOWING;
    whenGameActive(() => {
      if (!isPreroll || ads.isConnected()) {
        show();
        return;
      }
      ads.once('changeStatus', waitNoMore(PREROLL_CONNECT_MS, show));
      ads.connect();
    });
  }

  /** The interstitial before the first scene. Two of the networks forbid one. */
  showPreroll(done: Callback): void {
    const isUnasked = connector.platform.oneOf(connector.TEST) && !vandrel.gameModes.prerollEnabled;
    if (isUnasked || connector.ads.oneOf(connector.APP_LOVIN, connector.YANDEX_APP_ADS)) done();
    else this.showInterstitial(AdsLimits.TYPES.PREROLL, done);
  }

  private admitInterstitial(limit: string, placement?: string): boolean {
    const { environment, noAds, adsLimits, metrics } = vandrel;
    if (isToolMode() || environment.isAtlasAnalyzerScene() || environment.isChatScene()) return false;
    if (!connector.ads.isInterstitialSupported || this.adIsRunning() || noAds?.getState()) return false;
    const state = adsLimits.state(limit);
    if (state === AdsLimits.STATE_LIMITED)
      metrics.logEvent(ADS.LIMIT_SKIP, { itemId: this.getLastAdStarter(placement) });
    // So early nothing is loaded yet: the connector loads a preroll on demand.
    const isEarly = state === AdsLimits.STATE_UNAVAILABLE || state === AdsLimits.STATE_NOT_LOADED;
    return state === AdsLimits.STATE_READY || (limit === AdsLimits.TYPES.PREROLL && isEarly);
  }

  // The life of a request

  /** Returns the name of its placement. */
  private begin(limit: string, placement?: string): string {
    this._isAdRunning = true;
    this.isGivenUp = false;
    this.runningAdLimit = limit;
    this.lastAdStarter = this.getLastAdStarter(placement);
    return this.lastAdStarter;
  }

  /** The call-back for the connector. `onResult` runs once: with its answer, or with false when none comes. */
  private awaitResult(kind: AdType, onResult: (isShown: boolean) => void): (isShown: boolean) => void {
    const { timeouts } = vandrel;
    const finish = once((isShown: boolean) => {
      timeouts.clearTimeout(cap);
      this.removeFrozen();
      this._isAdRunning = false;
      onResult(isShown && !this.isGivenUp);
    });
    const cap = timeouts.setTimeout(() => {
      this.isGivenUp = true;
      this.setLoading(false);
      this.onEnd();
      // Or the connector would refuse every later ad.
      connector.ads.finishAd(kind);
      finish(false);
    }, parseInterval(RewardedAdsManager.RESULT_TIMEOUT));
    return finish;
  }

  private countWatch(limit: string): void {
    const { adsLimits, metrics } = vandrel;
    adsLimits.watch(limit);
    if (adsLimits.state(limit) === AdsLimits.STATE_LIMITED) {
      metrics.logEvent(ADS.LIMIT_REACHED, { itemId: this.lastAdStarter });
    }
  }

  // The screen meanwhile

  private setLoading(isLoading: boolean): void {
    if (isLoading === this.loadingOverlay) return;
    this.loadingOverlay = isLoading;
    if (isLoading) vandrel.loading.show();
    else vandrel.loading.hide();
  }

  private onBegin(kind: AdType): void {
    const { audio, focusManager, eventBus } = vandrel;
    audio.mute();
    const action = (release: Callback) => {
      this.rewardOverlay = { view: new RewardedAdOverlay(kind), release };
      getRunningScene()!.addChild(this.rewardOverlay.view);
    };
    focusManager.display({ focus: 'AdOverlay', stack: true, keepControls: true, action });
    if (kind === 'interstitial') eventBus.trigger('taskEvent', 'WATCH_ADS');
  }

  private onEnd(): void {
    const { platform } = connector;
    if (!platform.hasAudioControls || platform.isAudioEnabled) vandrel.audio.unmute();
    const overlay = this.rewardOverlay;
    this.rewardOverlay = undefined;
    overlay?.view.removeFromParent();
    overlay?.release();
  }

  // An ad that froze the app leaves its marker behind.

  removeFrozen(): void {
    vandrel.dataLoader.remove(TYPES.AD_FROZEN);
  }

  private reportFrozen(): void {
    const marker = vandrel.dataLoader.read(TYPES.AD_FROZEN, FROZEN);
    if (!marker) return;
    this.removeFrozen();
    vandrel.metrics.logEvent(DEBUG.AD_FROZEN + marker.networkName);
  }
}

/** Notes what the connector tells of one rewarded request, until the returned function is called. */
function followRewarded() {
  const { ads } = connector;
  const requestTime = Date.now();
  const seen: { error?: AdCode; loadingError?: AdCode; startTime?: number } = {};
  const subscriptions = [
    ads.on('error:showRewarded', (error) => Object.assign(seen, { error })),
    ads.on('rewarded:cached', (code) => isLoadError(code) && Object.assign(seen, { loadingError: code })),
    ads.on('rewarded:start', () => Object.assign(seen, { startTime: Date.now() })),
  ];
  return () => {
    for (const subscription of subscriptions) subscription.clear();
    return { ...seen, waitedMs: (seen.startTime ?? Date.now()) - requestTime };
  };
}

function nudgeToNoAds(done: Callback): void {
  const offer = vandrel.noAds?.findOffer();
  if (!offer?.logic.needToNudge()) done();
  else showStacked('NoAdsWindowAfterInterstitialForNoOutcomeGames', () => new NoAdsWindow(offer), done);
}
