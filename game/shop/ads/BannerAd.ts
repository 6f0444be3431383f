import type { AdCode, StickySize } from '#connector';
import type { Rect } from '#engine';
import { accumulate } from '../../core/callbacks';
import { parseInterval } from '../../core/intervals';
import { vandrelEvents } from '../../core/vandrelEvents';
import { vandrel } from '../../vandrel';
import { AdsLimits } from './AdsLimits';
import { isToolMode } from './RewardedAdsManager';

const { ADS, STATS } = vandrelEvents;
const RESIZE_CHECK_MS = 300;

/** Decides again and again whether the banner belongs at the bottom of the screen, and keeps the game clear of it. */
export class BannerAd {
  static readonly CHECK_INTERVAL = '1 minute';
  static readonly PAUSE_AFTER_CLOSE = '30 seconds';
  static get PAUSE_AFTER_ERROR(): string {
    return vandrel.config.debugMode ? '15 seconds' : '5 minutes';
  }

  closeTime = 0;
  errorTime = 0;
  /** In CSS pixels, while one is shown. */
  bannerSize?: StickySize;
  /** The test platform keeps the banner's room free also while there is none: its layout never jumps. */
  readonly stableMode = connector.info.source === connector.TEST;
  /** The room that it keeps. */
  private reservedSize?: StickySize;
  readonly doResize = accumulate(RESIZE_CHECK_MS, () => this.check());
  /** The banner should have gone and has not. */
  private isStuck = false;

  constructor() {
    const { ads, platform } = connector;
    const check = () => this.check();
    vandrel.timeouts.setInterval(check, parseInterval(BannerAd.CHECK_INTERVAL));
    ads.on('sticky:start', (size) => this.onStart(size));
    ads.on('sticky:close', () => this.onClose());
    ads.on('error:showSticky', (code) => this.onError(code));
    ads.on('error:closeSticky', () => this.onStuck());
    ads.on('changeStatus', check);
    platform.on('gameplayStart', check);
    platform.on('gameplayStop', check);
    // On a first run the country may come late, and take the player out of a tier with banners.
    vandrel.country.on('update', check);
  }

  canShow(): boolean {
    const { adsLimits, noAds, environment, resolution, config } = vandrel;
    const now = Date.now();
    if (isToolMode()) return false;
    if (now - this.errorTime < parseInterval(BannerAd.PAUSE_AFTER_ERROR)) return false;
    if (now - this.closeTime < parseInterval(BannerAd.PAUSE_AFTER_CLOSE)) return false;
    if (adsLimits.state(AdsLimits.TYPES.BANNER) !== AdsLimits.STATE_READY || noAds?.getState()) return false;
    if (environment.isChatScene() || environment.isAtlasAnalyzerScene() || environment.isSceneWithPreview())
      return false;
    // A phone on its side has no height to spare.
    const isLow = resolution.isLandscapeOrientation() || config.orientation === 'horizontal';
    return !(connector.info.isMobile && isLow);
  }

  check(): void {
    const canShow = this.canShow();
    tellDeveloper(`Banner: ${canShow ? 'show' : 'close'}`);
    if (canShow) connector.ads.showStickyCallback();
    else connector.ads.closeStickyCallback();
  }

  getSafePadding(): { bottom: number } | undefined {
    const { bannerSize, reservedSize } = this;
    if (this.stableMode) return reservedSize && { bottom: reservedSize.height };
    return bannerSize && (this.isStuck || this.canShow()) ? { bottom: bannerSize.height } : undefined;
  }

  getGlobalBoundingBox(): Rect | undefined {
    const { bannerSize } = this;
    if (!bannerSize || !connector.ads.isStickyPlaying) return undefined;
    const { resolution } = vandrel;
    const bgWidth = resolution.getBgSize().width;
    const width = bannerSize.width ? (bannerSize.width * bgWidth) / resolution.frameWidth : bgWidth;
    return { x: (bgWidth - width) / 2, y: 0, width, height: bannerSize.height };
  }

  /** With a new scene, and when the banner is paid away. */
  updateStablePadding(): void {
    if (!this.stableMode) return;
    const { adsLimits, noAds, resolution } = vandrel;
    const isEver = adsLimits.state(AdsLimits.TYPES.BANNER) !== AdsLimits.STATE_DISABLED && !noAds?.getState();
    const size = isEver ? connector.ads.getStickySize() : undefined;
    if (size?.height === this.reservedSize?.height) return;
    this.reservedSize = size;
    resolution.checkResize();
  }

  private onStart(size?: StickySize): void {
    const { metrics, playSession } = vandrel;
    if (connector.ads.isAdBlockEnabled) metrics.logEvent(ADS.AD_BLOCK_STICKY_SUCCESS);
    this.setSize(size);
    tellDeveloper(`Banner: ${size?.width} x ${size?.height}`);
    metrics.logEvent(STATS.BANNER.SHOWN);
    playSession.logEventOnce(STATS.BANNER.DAU);
    this.check();
  }

  private onClose(): void {
    this.closeTime = Date.now();
    this.setSize(undefined);
    vandrel.timeouts.setTimeout(() => this.check(), parseInterval(BannerAd.PAUSE_AFTER_CLOSE));
    vandrel.metrics.logEvent(STATS.BANNER.HIDDEN);
  }

  private onError(code: AdCode): void {
    if (code === connector.ERRORS.NOT_CONNECTED) return;
    if (connector.ads.isAdBlockEnabled) vandrel.metrics.logEvent(ADS.AD_BLOCK_STICKY_FAIL);
    this.errorTime = Date.now();
    this.setSize(undefined);
  }

  private onStuck(): void {
    this.isStuck = true;
    vandrel.resolution.checkResize();
  }

  private setSize(size?: StickySize): void {
    this.isStuck = false;
    this.bannerSize = size;
    vandrel.resolution.checkResize();
  }
}

/** The app has no console to look at. */
function tellDeveloper(text: string): void {
  if (vandrel.config.debugMode && connector.info.isNative) vandrel.notification.create(text);
}
