import type { AdCode } from '#connector';
import { parseInterval } from '../../core/intervals';
import { AlertWindow } from '../../scenes/windows/AlertWindow';
import { showStacked } from './showStacked';

export interface AdErrorWindow {
  /** A frame of the bundle "ad_error". */
  icon: string;
  title?: string;
  text: string;
  /** Another try may well succeed. */
  retry?: boolean;
  /** The network has no ad for this player. */
  noFill?: boolean;
}

/** Who closes an ad later than this has probably seen it all. */
export const WATCHED_TIMEOUT = '30 seconds';

const FAILED = { icon: 'failed', text: 'AdError.Failed' };
const THROTTLED = { icon: 'throttled', title: 'AdError.ThrottledTitle', text: 'AdError.Throttled' };
const UNKNOWN = { icon: 'unknown', title: 'AdError.UnknownTitle', text: 'AdError.Unknown' };

/** By the connector's error and loading codes, and two keys of the game's own for ads that the player closed. */
export const ERROR_WINDOWS: Record<AdCode, AdErrorWindow> = {
  ads_loading_no_ads: { icon: 'no_ads', title: 'AdError.NoAdsTitle', text: 'AdError.NoAds', noFill: true },
  ads_loading_failed: FAILED,
  not_connected: FAILED,
  ads_loading_timeout: {
    icon: 'timeout',
    title: 'AdError.TimeoutTitle',
    text: 'AdError.Timeout',
    retry: true,
  },
  ads_loading_abandoned: {
    icon: 'abandoned',
    title: 'AdError.AbandonedTitle',
    text: 'AdError.Abandoned',
    retry: true,
  },
  ads_loading_network_failure: {
    icon: 'no_internet',
    title: 'AdError.NoInternetTitle',
    text: 'AdError.NoInternet',
    retry: true,
  },
  rewarded_ad_block: { icon: 'ad_block', title: 'AdError.AdBlockTitle', text: 'AdError.AdBlock' },
  ads_loading_ads_frequent_load: THROTTLED,
  ads_loading_ads_too_many_instances: THROTTLED,
  rewarded_throttled: THROTTLED,
  rewarded_not_found: {
    icon: 'not_found',
    title: 'AdError.NotFoundTitle',
    text: 'AdError.NotFound',
    retry: true,
  },
  rewarded_expired_error: {
    icon: 'expired',
    title: 'AdError.ExpiredTitle',
    text: 'AdError.Expired',
    retry: true,
  },
  rewarded_unknown_error: UNKNOWN,
  interstitial_unknown_error: UNKNOWN,
  closed_by_user: { icon: 'closed', title: 'AdError.ClosedTitle', text: 'AdError.Closed' },
  closed_late: { icon: 'closed_late', title: 'AdError.ClosedTitle', text: 'AdError.ClosedLate' },
};

/** Which window explains a failed video. `startTime` is absent when none began to play. */
export function getErrorWindowKey(error?: AdCode, loadingError?: AdCode, startTime?: number): AdCode {
  const { ads, ERRORS, AD_MOB, APP_LOVIN, YANDEX_APP_ADS } = connector;
  const { UNKNOWN, NO_ADS, AD_BLOCK, CLOSED_BY_USER } = ERRORS.SHOW_REWARDED;
  const hasStarted = startTime !== undefined;
  // These networks report an ad that the player closed like one that broke.
  const looksClosed =
    (error === UNKNOWN || error === NO_ADS) && hasStarted && ads.oneOf(AD_MOB, APP_LOVIN, YANDEX_APP_ADS);
  if (error === undefined || looksClosed) {
    return hasStarted && Date.now() - startTime >= parseInterval(WATCHED_TIMEOUT)
      ? 'closed_late'
      : CLOSED_BY_USER;
  }
  if (error !== NO_ADS || hasStarted) return error;
  if (ads.isAdBlockEnabled) return AD_BLOCK;
  return loadingError !== undefined && ERROR_WINDOWS[loadingError] ? loadingError : 'ads_loading_failed';
}

export function showAdError(key: AdCode, retry?: () => void): void {
  const error = ERROR_WINDOWS[key];
  if (!error) return;
  const offeredRetry = error.retry ? retry : undefined;
  let isPressed = false;
  const open = () =>
    new AlertWindow({
      icons: 'ad_error',
      icon: error.icon,
      title: error.title ?? 'AdError.Title',
      text: error.text,
      button: offeredRetry ? 'AdError.Retry' : 'OK',
      onPressed() {
        isPressed = true;
      },
    });
  showStacked('AdError', open, () => isPressed && offeredRetry?.());
}
