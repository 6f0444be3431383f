import { connector } from '../../core/connector';
import { CODE_SUCCEED, SOURCES, STATUS_CONNECTED } from '../../core/constants';
import { ERRORS } from '../../core/errors';
import type { StatusCallback } from '../../core/plugins/BasePlugin';
import { type AdUnits, findSection } from '../../core/start/ConnectorConfig';
import {
  type AdCode,
  type AdFormat,
  AdsPlugin,
  type AdType,
  type CodeCallback,
  type DisplayDetails,
  type LoadCallback,
  type PlayCallback,
  type StickyCallback,
} from '../AdsPlugin';
import { SHOW_ERRORS } from '../AdUnit';

/** What the host sends with an event. */
export interface HostAdEvent extends DisplayDetails {
  name: AdFormat;
  bannerHeight?: number;
  /** US dollars for this one impression. */
  cost?: number;
  revenueUSD?: string;
}

export const STORE_APPS = [SOURCES.ANDROID, SOURCES.AMAZON, SOURCES.IOS];

/** The ad units of the running source. Amazon's store has Android's, unless it has its own. */
export function findAdUnits(network: 'appLovin' | 'adMob'): AdUnits | undefined {
  const { config, info } = connector;
  const own = findSection(config, info.source)?.[network];
  return own ?? (info.source === SOURCES.AMAZON ? config.android?.[network] : undefined);
}

/** One video, from its order on. */
interface Play {
  readonly type: AdType;
  readonly callback: PlayCallback;
  /** The network has told that it is on the screen. */
  isShown: boolean;
  /** The network has said that its reward is earned. */
  success: boolean;
  /** Its closing event has not come yet. */
  isOpen: boolean;
}

/** A network whose kit the app carries: orders go to a plugin of the host, results come back as its events. */
export abstract class HostAds extends AdsPlugin {
  /** Who waits for the load of each type. A new load takes the place of an older one. */
  readonly onAdLoadedCallback: Partial<Record<AdFormat, LoadCallback>> = {};
  /** The last one that was ordered. */
  private play?: Play;
  /** The player has left this one, which was silent, for the last. Its events may still come. */
  private left?: Play;
  private isRemoved = false;

  constructor(
    pluginName: string,
    private readonly hostPlugin: string,
    private readonly listenerName: string,
  ) {
    super(pluginName, {
      cantLoadAndPlayInParallel: true,
      cantLoadAfterPlay: true,
      customImpressionEvent: true,
    });
  }

  protected abstract getInitOptions(): object | undefined;

  abstract onNativeEvent(event: string, data: HostAdEvent): void;

  /** Any answer will do: a kit that has not started fails its loads. */
  override _connect(callback: StatusCallback): void {
    const { platform } = connector;
    platform.callNative(`${this.hostPlugin}.init`, this.getInitOptions(), () => {
      if (this.isRemoved) return;
      platform.subscribeNative(this.listenerName, (event, data) => this.onNativeEvent(event, Object(data)));
      callback(STATUS_CONNECTED);
    });
  }

  override onRemoved(): void {
    this.isRemoved = true;
    connector.platform.unsubscribeNative(this.listenerName);
    // Unanswered, it would hold up the banner of the next network.
    this.onAdLoadResult(AdsPlugin.STICKY, ERRORS.NOT_CONNECTED);
  }

  override isNoAdsProductAvailable(): boolean {
    return true;
  }

  override _cacheAd(type: AdType, callback: LoadCallback): void {
    this.onAdLoadedCallback[type] = callback;
    const method = type === AdsPlugin.REWARDED ? 'cacheRewarded' : 'cacheInterstitial';
    connector.platform.callNative(`${this.hostPlugin}.${method}`);
  }

  override _playAd(type: AdType, _cached: unknown, callback: PlayCallback): void {
    if (this.play?.isOpen) this.left = this.play;
    this.play = { type, callback, isShown: false, success: false, isOpen: true };
    const isAsked = connector.platform.callNative(`${this.hostPlugin}.show`, { name: type });
    // Or the player would be paid for waiting, as under a network that went silent.
    if (!isAsked) this.endPlay(type, SHOW_ERRORS[type].UNKNOWN);
  }

  override showSticky(callback: StickyCallback): void {
    this.onAdLoadedCallback.sticky = callback as LoadCallback;
    connector.platform.callNative(`${this.hostPlugin}.showBanner`);
  }

  override closeSticky(callback: CodeCallback): void {
    connector.platform.callNative(`${this.hostPlugin}.hideBanner`, (code) => callback(code));
  }

  // What the events of all networks come down to

  onAdLoadResult(type: AdFormat, code: AdCode, bannerHeight = 0): void {
    const callback = this.onAdLoadedCallback[type];
    delete this.onAdLoadedCallback[type];
    callback?.(code, type === AdsPlugin.STICKY ? { width: 0, height: bannerHeight } : true);
  }

  protected onLoadFailed(type: AdFormat): void {
    const code = type === AdsPlugin.STICKY ? ERRORS.SHOW_STICKY.UNKNOWN : AdsPlugin.ERROR_LOADING_FAILED;
    this.onAdLoadResult(type, code);
  }

  /** Two videos never share the screen: what is told from here on is told of the last one. */
  protected onShown(type: AdFormat): void {
    const { play } = this;
    if (!play || type !== play.type) return;
    play.isShown = true;
    this.left = undefined;
  }

  protected onRewarded(): void {
    if (this.play && this.left?.type !== AdsPlugin.REWARDED) this.play.success = true;
  }

  /** The host tells of the reward before it tells of the end. */
  protected onClosed(type: AdFormat, isBroken = false): void {
    const { play, left } = this;
    if (!play) return;
    // A video that could not be shown is the one that was asked for last.
    if (left && type === left.type && !isBroken) {
      this.left = undefined;
      // Or a network that never tells what it shows would lose the end of every ad from here on.
      play.isOpen = false;
      return;
    }
    const { CLOSED_BY_USER, UNKNOWN } = ERRORS.SHOW_REWARDED;
    // After a video that breaks another one is tried. Who has closed theirs early would take that for a punishment.
    const failure = play.isShown && !isBroken ? CLOSED_BY_USER : UNKNOWN;
    const isCompleted = play.success || type === AdsPlugin.INTERSTITIAL;
    this.endPlay(type, isCompleted ? CODE_SUCCEED : failure);
  }

  /** A banner, or a video of the other type that was left, must not end the one that runs. */
  protected endPlay(type: AdFormat, code: AdCode): void {
    const { play } = this;
    if (!play || type !== play.type) return;
    this.left = undefined;
    play.isOpen = false;
    play.callback(code);
  }

  /** No closing event follows, and whatever runs in its place may still tell of its own. */
  private onRefused(): void {
    const { play } = this;
    if (!play) return;
    play.isOpen = false;
    play.callback(ERRORS.SHOW_REWARDED.AD_ALREADY_RUNNING);
  }

  /** The events that several networks call the same. */
  protected onCommonEvent(event: string, type: AdFormat): void {
    if (event === 'onAdLoaded') this.onAdLoadResult(type, CODE_SUCCEED);
    if (event === 'onAdFailedToLoad') this.onLoadFailed(type);
    if (event === 'onAdAlreadyLoading') console.log(`[connector] ${this.pluginName} ${type} already loading`);
    if (event === 'onAdAlreadyRunning' && type !== AdsPlugin.STICKY) this.onRefused();
  }

  /** Without a value the table's estimate counts. */
  protected reportImpression(type: AdFormat, valueUSD?: number): void {
    connector._adsManager.onImpressionEvent(this, type, valueUSD);
  }
}
