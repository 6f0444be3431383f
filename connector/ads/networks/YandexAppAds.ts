/*
 * Joins Yandex's kit to the shared flow of HostAds for the stores and the country where it
 * applies. The base class sends the orders; the events that come back here either end, reward or
 * count the running play, or go on to the common handler. Debug mode and testers get demonstration
 * units at the start.
 */
import { connector } from '../../core/connector';
import { PLUGIN_IDS, SOURCES } from '../../core/constants';
import { CountryManager } from '../../core/environment/CountryManager';
import { type AdUnits, findSection } from '../../core/start/ConnectorConfig';
import { AdsPlugin } from '../AdsPlugin';
import { SHOW_ERRORS } from '../AdUnit';
import { type HostAdEvent, HostAds } from './HostAds';

/** Asks for no consent, and does not tell the height of its banner: the host keeps that room free. */
export class YandexAppAds extends HostAds {
  static getConfig(): AdUnits | undefined {
    return findSection(connector.config, connector.info.source)?.yandexAds;
  }

  static isAppropriate(): boolean {
    const { platform, _countryManager } = connector;
    // The country matters for Android's store only; under RUSTORE configured units are enough.
    const isInRussia = platform.oneOf(SOURCES.ANDROID) && _countryManager.country === CountryManager.RU;
    return (isInRussia || platform.oneOf(SOURCES.RUSTORE)) && Boolean(YandexAppAds.getConfig());
  }

  constructor() {
    super(PLUGIN_IDS.YANDEX_APP_ADS, 'YandexAdsPlugin', 'YandexAppAds');
  }

  /** The network bans accounts whose own people watch their ads. */
  protected override getInitOptions(): object | undefined {
    const { config, platform } = connector;
    const units = YandexAppAds.getConfig();
    if (!units || !(config.debugMode || platform.isTester())) return units;
    for (const kind of ['rewarded', 'interstitial', 'banner'] as const) {
      const demonstration = config.debug?.yandex?.[`${kind}_yandex`];
      // A kind without a demonstration unit keeps its real one.
      if (demonstration) units[kind] = demonstration;
    }
    return units;
  }

  override isStickySupported(): boolean {
    return true;
  }

  override isStickyConfigured(): boolean {
    return Boolean(YandexAppAds.getConfig()?.banner);
  }

  override onNativeEvent(event: string, { name, revenueUSD }: HostAdEvent): void {
    switch (event) {
      case 'onAdFailedToShow':
        // This goes past onClosed, so the play ends as UNKNOWN even if its reward was already
        // told.
        if (name !== AdsPlugin.STICKY) this.endPlay(name, SHOW_ERRORS[name].UNKNOWN);
        break;
      case 'onRewarded':
        this.onRewarded();
        break;
      case 'onAdImpression':
        // The impression doubles as the sign that the video is on the screen, which onClosed needs
        // to tell an early close from a failure. For a banner onShown does nothing.
        this.onShown(name);
        // "0.0031" is reported as 0.0031; a missing text, zero or no number becomes undefined.
        this.reportImpression(name, Number.parseFloat(revenueUSD ?? '') || undefined);
        break;
      case 'onAdDismissed':
        this.onClosed(name);
        break;
      default:
        this.onCommonEvent(event, name);
    }
  }
}
