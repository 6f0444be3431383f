/*
 * Offers the game one record for rewarded, interstitial and sticky ads, with the current ads
 * manager doing the work. Plain methods are forwarded by name, states are getters, and the
 * operations written out here come in pairs: a form with a callback and a form with a promise. The
 * promise form runs the callback form and resolves with what that reports.
 */
import { connector } from '../connector';
import { forward, SHARED, settle } from './forward';

/**
 * Looked up at every use and not kept, so a manager that is replaced later is picked up without
 * rebuilding the facade.
 */
const findManager = () => connector._adsManager;

export interface AdsInterface extends ReturnType<typeof createAdsInterface> {}

export function createAdsInterface() {
  const methods = forward(
    findManager,
    ...SHARED,
    'isNoAdsProductAvailable',
    'getStickySize',
    'askPermission',
    'finishAd',
  );

  const facade = {
    ...methods,
    // Has to stay a getter: a plain value would freeze the answer at the moment the facade was
    // created.
    get isRewardedSupported() {
      return findManager().isRewardedSupported();
    },
    get isRewardedAvailable() {
      return findManager().isRewardedAvailable();
    },
    get isRewardedPlaying() {
      return findManager().isPlaying('rewarded');
    },
    get isInterstitialSupported() {
      return findManager().isInterstitialSupported();
    },
    get isInterstitialAvailable() {
      return findManager().isInterstitialAvailable();
    },
    get isInterstitialPlaying() {
      return findManager().isPlaying('interstitial');
    },
    get isStickySupported() {
      return findManager().isStickySupported();
    },
    get isStickyAvailable() {
      return findManager().isStickyAvailable();
    },
    get isStickyPlaying() {
      return findManager().isStickyPlaying();
    },
    get isAdBlockEnabled() {
      return findManager().isAdBlockEnabled;
    },

    showRewardedVideoCallback: (callback: (isRewarded: boolean) => void) =>
      findManager().showRewarded(callback),
    // The resolve function of the promise serves as the callback, so the promise stays pending
    // until the manager calls it.
    showRewardedVideo: () => settle(facade.showRewardedVideoCallback),

    showInterstitialCallback: (callback: (isShown: boolean) => void) =>
      findManager().showInterstitial(callback),
    showInterstitial: () => settle(facade.showInterstitialCallback),

    checkAdBlockCallback: (callback: (isFound: boolean) => void) => findManager().checkAdBlock(callback),
    checkAdBlock: () => settle(facade.checkAdBlockCallback),

    showStickyCallback: (options?: object, callback?: () => void) =>
      findManager().enableSticky(options, callback),
    // Needs a wrapper because the options come before the callback, while settle passes the
    // callback alone.
    showSticky: (options?: object) =>
      settle<void>((callback) => facade.showStickyCallback(options, callback)),

    refreshStickyCallback: (callback?: () => void) => findManager().refreshSticky(callback),
    refreshSticky: () => settle<void>(facade.refreshStickyCallback),

    closeStickyCallback: (callback?: () => void) => findManager().disableSticky(callback),
    closeSticky: () => settle<void>(facade.closeStickyCallback),
  };
  return facade;
}
