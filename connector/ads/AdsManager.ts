import { ERRORS } from '../core/errors';
import { AdsDetector } from '../core/plugins/detectors';
import type { ManagerEvents } from '../core/plugins/events';
import { PluginsManager } from '../core/plugins/PluginsManager';
import type { AdsPlugin, StickySize } from './AdsPlugin';

export type AdType = 'rewarded' | 'interstitial';

export interface AdsManagerEvents extends ManagerEvents {
  'error:showRewarded': [code: string];
  'error:showInterstitial': [code: string];
  'error:showSticky': [code: string];
  updateFrameSize: [];
}

/** Stands in until ads are built: none is ever there, and every call-back hears so. */
export class AdsManager extends PluginsManager<AdsPlugin, AdsManagerEvents> {
  /** What the last search for an ad blocker has found. */
  isAdBlockEnabled = false;

  constructor() {
    super({ detector: AdsDetector });
  }

  initialize(): void {}

  isRewardedSupported(): boolean {
    return this.plugins.some((plugin) => plugin.isRewardedSupported());
  }

  isInterstitialSupported(): boolean {
    return this.plugins.some((plugin) => plugin.isInterstitialSupported());
  }

  isNoAdsProductAvailable(): boolean {
    return this.plugins.some((plugin) => plugin.isNoAdsProductAvailable());
  }

  isRewardedAvailable(): boolean {
    return false;
  }

  isInterstitialAvailable(): boolean {
    return false;
  }

  isPlaying(_type: AdType): boolean {
    return false;
  }

  isStickySupported(): boolean {
    return false;
  }

  isStickyAvailable(): boolean {
    return false;
  }

  isStickyPlaying(): boolean {
    return false;
  }

  getStickySize(): StickySize | undefined {
    return undefined;
  }

  showRewarded(callback: (isRewarded: boolean) => void): void {
    this.trigger('error:showRewarded', ERRORS.SHOW_REWARDED.NOT_SUPPORTED);
    callback(false);
  }

  showInterstitial(callback: (isShown: boolean) => void): void {
    this.trigger('error:showInterstitial', ERRORS.SHOW_INTERSTITIAL.NOT_SUPPORTED);
    callback(false);
  }

  enableSticky(_options?: object, callback?: () => void): void {
    this.trigger('error:showSticky', ERRORS.NOT_CONNECTED);
    callback?.();
  }

  refreshSticky(callback?: () => void): void {
    callback?.();
  }

  disableSticky(callback?: () => void): void {
    callback?.();
  }

  checkAdBlock(callback: (isFound: boolean) => void): void {
    callback(false);
  }

  askPermission(callback: () => void): void {
    callback();
  }

  finishAd(_type: AdType): void {}
}
