/*
 * Holds the state of one ad slot: loading an ad through the plugin, keeping it, and playing it.
 * `cache` decides whether to join a running load, answer at once or start `load`, whose answer
 * turns the unit ready or notes an error that pauses further loads. `play` takes the kept ad out
 * and hands it to the plugin. State changes are raised as events, and `loadId` tells a current
 * load from one that was given up.
 */
import { ConnectorEventEmitter } from '../core/ConnectorEventEmitter';
import { CODE_FAILED, CODE_SUCCEED } from '../core/constants';
import { ERRORS } from '../core/errors';
import { once } from '../core/utils/callbacks';
import { parseInterval } from '../core/utils/values';
import { type AdCode, AdsPlugin, type AdType, type CodeCallback, type PlayCallback } from './AdsPlugin';

export type LoaderState = (typeof AdUnit.LOADER_STATE)[keyof typeof AdUnit.LOADER_STATE];
export type VideoState = (typeof AdUnit.VIDEO_STATE)[keyof typeof AdUnit.VIDEO_STATE];

export const SHOW_ERRORS = { rewarded: ERRORS.SHOW_REWARDED, interstitial: ERRORS.SHOW_INTERSTITIAL };

interface AdUnitEvents {
  /** The loader state has changed. */
  refresh: [];
  changeVideoState: [type: AdType, state: VideoState];
  caching: [pluginName: string];
  /** A load has ended, timed out or was abandoned. */
  cached: [code: AdCode, pluginName: string];
}

/** The life of one loaded ad of one type at one network. Its timers follow the wall clock, also in the background. */
export class AdUnit extends ConnectorEventEmitter<AdUnitEvents> {
  /** Pending: the load is overdue, and nobody waits for it any more. */
  static readonly LOADER_STATE = {
    IDLE: 'idle',
    LOADING: 'loading',
    PENDING: 'pending',
    READY: 'ready',
  } as const;
  static readonly VIDEO_STATE = { IDLE: 'idle', PLAYING: 'playing' } as const;

  static readonly TRY_LOADING_TIMEOUT = '10 seconds';
  static readonly ABANDON_LOADING_TIMEOUT = '90 seconds';
  static readonly LOAD_AFTER_PLAY_TIME = '15 seconds';
  static readonly LOAD_AFTER_ERROR_TIME = '2 minutes';
  /**
   * How long a unit rests after a failed load, by its code; a code that is not listed takes
   * `LOAD_AFTER_ERROR_TIME`.
   */
  static readonly LOAD_ERROR_TIMEOUTS: Record<AdCode, string> = {
    [AdsPlugin.ERROR_LOADING_ABANDONED]: '30 seconds',
    ads_loading_network_failure: '15 seconds',
    ads_loading_ads_frequent_load: '3 minutes',
    ads_loading_ads_too_many_instances: '3 minutes',
  };

  /** After these results of a play, another ad is loaded and played. */
  static readonly RETRY_CODES: readonly unknown[] = [
    ERRORS.SHOW_REWARDED.AD_EXPIRED,
    ERRORS.SHOW_REWARDED.UNKNOWN,
    ERRORS.SHOW_REWARDED.NO_ADS,
    ERRORS.SHOW_INTERSTITIAL.UNKNOWN,
    ERRORS.SHOW_INTERSTITIAL.NO_ADS,
  ];

  loaderState: LoaderState = 'idle';
  videoState: VideoState = 'idle';
  /** What the plugin gave with its loaded ad. */
  cached?: unknown;
  cachedErrorTime?: number;
  cachedErrorCode?: AdCode;
  /** The answer of a load counts only while this is the number that the load was given. */
  loadId = 0;
  /**
   * Set from outside while the plugin's other unit is loading or pending, for networks that load
   * one ad at a time.
   */
  loadingBlocked = false;
  stopPlay?: (code?: AdCode) => void;
  /** When the last play ended for good. */
  finishTime?: number;

  constructor(
    readonly plugin: AdsPlugin,
    readonly name: AdType,
  ) {
    super();
  }

  isLoading(): boolean {
    return this.loaderState === 'loading';
  }
  isPending(): boolean {
    return this.loaderState === 'pending';
  }
  isCached(): boolean {
    return this.loaderState === 'ready';
  }
  isRunning(): boolean {
    return this.videoState === 'playing';
  }

  setLoaderState(state: LoaderState): void {
    this.loaderState = state;
    console.log('[connector]', this.plugin.pluginName, 'setLoaderState', this.name, state);
    this.trigger('refresh');
  }

  setVideoState(state: VideoState): void {
    this.videoState = state;
    console.log('[connector]', this.plugin.pluginName, 'setVideoState', this.name, state);
    this.trigger('changeVideoState', this.name, state);
  }

  setLoadingBlocked(isBlocked: boolean): void {
    this.loadingBlocked = isBlocked;
  }

  // Loading

  canCache(): boolean {
    const { plugin } = this;
    if (!plugin.isConnected() || !this.isSupported() || this.loadingBlocked) return false;
    if (plugin.cantLoadAndPlayInParallel && this.isRunning()) return false;
    if (plugin.cantLoadAfterPlay && isWithin(this.finishTime, parseInterval(AdUnit.LOAD_AFTER_PLAY_TIME)))
      return false;
    // A pending load still belongs to the plugin, so no second one starts before it answers or is
    // abandoned. Without a noted error `isWithin` is false and the error pause does not apply.
    return (
      !this.isPending() && !isWithin(this.cachedErrorTime, this.getLoadErrorTimeout(this.cachedErrorCode))
    );
  }

  getLoadErrorTimeout(code: AdCode = ''): number {
    return parseInterval(AdUnit.LOAD_ERROR_TIMEOUTS[code] ?? AdUnit.LOAD_AFTER_ERROR_TIME);
  }

  /** Sees to it that an ad is loaded, and answers within `TRY_LOADING_TIMEOUT` whether one is. */
  cache(callback: CodeCallback = () => {}): void {
    const { plugin } = this;
    // A load in progress is joined through its `cached` event, which also comes when the load is
    // overdue, so the wait ends there at the latest.
    if (this.isLoading()) this.once('cached', (code) => callback(code));
    else if (plugin.isConnected() && this.isCached() && !plugin.isAdExpired(this.name))
      callback(CODE_SUCCEED);
    else if (this.canCache()) this.load(callback);
    else callback(CODE_FAILED);
  }

  load(callback: CodeCallback): void {
    const { plugin, name } = this;
    const answer = once(callback);
    this.setLoaderState('loading');
    this.trigger('caching', plugin.pluginName);
    const id = ++this.loadId;

    // After 10 seconds the caller is answered but the number stays valid, so an ad that arrives at
    // second 20 is still kept and turns the unit from pending to ready.
    const overdue = setTimeout(() => {
      if (id === this.loadId) {
        this.setLoaderState('pending');
        this.trigger('cached', AdsPlugin.ERROR_LOADING_TIMEOUT, plugin.pluginName);
      }
      answer(AdsPlugin.ERROR_LOADING_TIMEOUT);
    }, parseInterval(AdUnit.TRY_LOADING_TIMEOUT));

    const abandon = setTimeout(() => {
      if (id !== this.loadId) return;
      // The number moves on first, so whatever the plugin answers during or after `_abandonAd` is
      // dropped.
      this.loadId++;
      this.noteLoadError(AdsPlugin.ERROR_LOADING_ABANDONED);
      plugin._abandonAd(name);
      this.trigger('cached', AdsPlugin.ERROR_LOADING_ABANDONED, plugin.pluginName);
    }, parseInterval(AdUnit.ABANDON_LOADING_TIMEOUT));

    const onLoaded = (code: AdCode, cached?: unknown) => {
      if (id !== this.loadId) return;
      // Both timers must go: a success leaves `loadId` as it is, and they would otherwise turn a
      // ready unit to pending or abandon its ad.
      clearTimeout(overdue);
      clearTimeout(abandon);
      if (code === CODE_SUCCEED) {
        this.cached = cached;
        this.cachedErrorTime = undefined;
        this.setLoaderState('ready');
      } else this.noteLoadError(code);
      this.trigger('cached', code, plugin.pluginName);
      // Has no effect if the overdue timer has already answered.
      answer(code);
    };
    plugin._cacheAd(name, once(onLoaded));
  }

  private noteLoadError(code: AdCode): void {
    // Time and code are set before the state, because a `refresh` listener may ask `canCache` and
    // has to find the pause in force.
    this.cachedErrorTime = Date.now();
    this.cachedErrorCode = code;
    this.setLoaderState('idle');
  }

  // Playing

  consumeCachedAd(): unknown {
    const { cached } = this;
    this.cached = undefined;
    this.cachedErrorTime = undefined;
    this.setLoaderState('idle');
    return cached;
  }

  /** The call-back hears every answer of the plugin, also a repeated one. */
  play(callback: PlayCallback): void {
    // The ad leaves the unit before it plays, so the unit is idle and can load the next one
    // meanwhile, unless the plugin forbids that.
    const cached = this.consumeCachedAd();
    this.setVideoState('playing');
    // Runs for the first answer or for `stop`, whichever comes first.
    const end = once((code?: AdCode) => {
      this.stopPlay = undefined;
      // A result that calls for another ad sets no finish time; otherwise `cantLoadAfterPlay`
      // would block the reload for 15 seconds.
      if (!AdUnit.RETRY_CODES.includes(code)) this.finishTime = Date.now();
      this.setVideoState('idle');
    });
    // Set before `_playAd`, since a plugin may answer at once and `end` has to clear it.
    this.stopPlay = end;
    this.plugin._playAd(this.name, cached, (code, raw) => {
      end(code);
      callback(code, raw);
    });
  }

  /** Without the call-back of the play. */
  stop(): void {
    this.stopPlay?.();
  }

  // Status

  isThrottled(): boolean {
    const { interstitialInterval, lastAdStartTime } = this.plugin;
    // Without an interval the limit is 0, and no distance is below 0, so nothing is throttled.
    return this.name === 'interstitial' && isWithin(lastAdStartTime, interstitialInterval ?? 0);
  }

  isSupported(): boolean {
    const { plugin } = this;
    return this.name === 'rewarded' ? plugin.isRewardedSupported() : plugin.isInterstitialSupported();
  }

  isConfigured(): boolean {
    const { plugin } = this;
    return this.name === 'rewarded' ? plugin.isRewardedConfigured() : plugin.isInterstitialConfigured();
  }

  /**
   * The first obstacle in this order wins: a supported network that has neither an ad nor a
   * configuration reports NO_ADS, unless it is throttled.
   */
  getStatus(): AdCode {
    const errors = SHOW_ERRORS[this.name];
    if (!this.isSupported()) return errors.NOT_SUPPORTED;
    if (this.isThrottled()) return errors.THROTTLED;
    if (!this.isCached()) return errors.NO_ADS;
    return this.isConfigured() ? CODE_SUCCEED : errors.NOT_CONFIGURED;
  }
}

/** A start on a clock that was ahead of time holds nothing back. */
function isWithin(start: number | undefined, ms: number): boolean {
  // The distance counts in both directions: a start 24 hours ahead is far more than 2 minutes away
  // and so does not hold.
  return start !== undefined && Math.abs(Date.now() - start) < ms;
}
