import { CODE_SUCCEED } from '../core/constants';
import { BasePlugin, type PluginOptions } from '../core/plugins/BasePlugin';
import type { PluginEvents } from '../core/plugins/events';

/** The two kinds of video. */
export type AdType = 'rewarded' | 'interstitial';
/** Whatever earns money: the videos and the banner. */
export type AdFormat = AdType | 'sticky';

/** `CODE_SUCCEED`, or what went wrong. */
export type AdCode = number | string;
export type CodeCallback = (code: AdCode) => void;
/** `cached` stands for the loaded ad. Only its plugin looks into it. */
export type LoadCallback = (code: AdCode, cached?: unknown) => void;
/** `raw` is the network's own answer, for the error metric. */
export type PlayCallback = (code: AdCode, raw?: unknown) => void;
export type StickyCallback = (code: AdCode, size?: StickySize) => void;

export interface StickySize {
  width: number;
  height: number;
}

export interface DisplayDetails {
  adUnitId?: string;
  networkName?: string;
  placement?: string;
  creativeId?: string;
  dspName?: string;
}

/** What the manager passes on from its plugins. */
export interface NetworkEvents {
  'error:showRewarded': [code: AdCode];
  'error:showInterstitial': [code: AdCode];
  'applovin:displayed': [type: AdFormat, details: DisplayDetails];
  'sticky:render': unknown[];
  updateFrameSize: [];
}

export interface AdsPluginOptions extends PluginOptions {
  /** Its units load one at a time. */
  cantLoadInParallel?: boolean;
  cantLoadAndPlayInParallel?: boolean;
  /** A unit rests for a while after its ad. */
  cantLoadAfterPlay?: boolean;
  /** It reports paid impressions itself, so the manager counts none at the end of a play. */
  customImpressionEvent?: boolean;
  /** Milliseconds from the start of any ad until the next interstitial. */
  interstitialInterval?: number;
}

/** An ad network. */
export class AdsPlugin extends BasePlugin<PluginEvents & NetworkEvents> {
  static readonly REWARDED = 'rewarded';
  static readonly INTERSTITIAL = 'interstitial';
  static readonly STICKY = 'sticky';
  /** In the order in which they are loaded. */
  static readonly TYPES = [AdsPlugin.INTERSTITIAL, AdsPlugin.REWARDED] as const;

  static readonly ERROR_LOADING_UNKNOWN = 'ads_loading_unknown';
  static readonly ERROR_LOADING_FAILED = 'ads_loading_failed';
  static readonly ERROR_LOADING_NO_ADS = 'ads_loading_no_ads';
  static readonly ERROR_LOADING_ADBLOCK = 'ads_loading_adblock';
  static readonly ERROR_LOADING_TIMEOUT = 'ads_loading_timeout';
  static readonly ERROR_LOADING_ABANDONED = 'ads_loading_abandoned';

  readonly cantLoadInParallel?: boolean;
  readonly cantLoadAndPlayInParallel?: boolean;
  readonly cantLoadAfterPlay?: boolean;
  readonly customImpressionEvent?: boolean;
  readonly interstitialInterval?: number;
  permissionAsked = false;
  lastAdStartTime?: number;

  // What only some networks have.
  showSticky?(callback: StickyCallback, options?: object): void;
  closeSticky?(callback: CodeCallback): void;
  /** Loads a new banner in the place of the shown one. */
  refreshSticky?(callback: CodeCallback): void;
  checkAdBlock?(callback: (isFound: boolean) => void): void;
  /** Its `checkAdBlock` also holds when the page runs inside another app. */
  checksAdBlockInApp?: boolean;
  stickyRefreshInterval?: number;

  constructor(pluginName: string, options: AdsPluginOptions = {}) {
    super('ads', pluginName, options);
    this.cantLoadInParallel = options.cantLoadInParallel;
    this.cantLoadAndPlayInParallel = options.cantLoadAndPlayInParallel;
    this.cantLoadAfterPlay = options.cantLoadAfterPlay;
    this.customImpressionEvent = options.customImpressionEvent;
    this.interstitialInterval = options.interstitialInterval;
  }

  /** Asks for the player's consent, once before the first connection. */
  _askPermission(callback: () => void): void {
    callback();
  }

  getStickySize(): StickySize | undefined {
    return undefined;
  }
  isStickyAvailable(): boolean {
    return true;
  }

  isRewardedSupported(): boolean {
    return true;
  }
  isInterstitialSupported(): boolean {
    return true;
  }
  isStickySupported(): boolean {
    return false;
  }

  /** Whether the game may sell the product that removes ads. */
  isNoAdsProductAvailable(): boolean {
    return false;
  }

  isRewardedConfigured(): boolean {
    return true;
  }
  isInterstitialConfigured(): boolean {
    return true;
  }
  isStickyConfigured(): boolean {
    return true;
  }

  /** May answer at any later time: the unit decides whether the answer still counts. */
  _cacheAd(_type: AdType, callback: LoadCallback): void {
    callback(CODE_SUCCEED, true);
  }

  /** The running load was given up. */
  _abandonAd(_type: AdType): void {}

  isAdExpired(_type: AdType): boolean {
    return false;
  }

  hasPreload(_type: AdType): boolean {
    return true;
  }

  /** Succeeds when the ad was shown to its end; a rewarded one, when the reward was earned. */
  _playAd(_type: AdType, _cached: unknown, callback: PlayCallback): void {
    callback(CODE_SUCCEED);
  }
}
