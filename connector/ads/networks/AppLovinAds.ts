/*
 * Joins AppLovin's kit to the shared flow of HostAds. The base class sends the orders to the host,
 * and the host's events come back here to be turned into its steps for loading, showing,
 * rewarding, closing and counting. The ad units are looked up in the configuration at each use and
 * not kept.
 */
import { connector } from '../../core/connector';
import { CODE_SUCCEED, PLUGIN_IDS } from '../../core/constants';
import type { AdUnits } from '../../core/start/ConnectorConfig';
import { findAdUnits, type HostAdEvent, HostAds, STORE_APPS } from './HostAds';

export class AppLovinAds extends HostAds {
  static getConfig(): AdUnits | undefined {
    return findAdUnits('appLovin');
  }

  static isAppropriate(): boolean {
    return Boolean(AppLovinAds.getConfig()) && connector.platform.oneOf(STORE_APPS);
  }

  constructor() {
    super(PLUGIN_IDS.APP_LOVIN, 'AppLovinPlugin', 'AppLovinPlugin');
  }

  protected override getInitOptions(): object | undefined {
    return AppLovinAds.getConfig();
  }

  override _askPermission(callback: () => void): void {
    const { config, platform } = connector;
    // Android's own business name goes before the general one. Without terms for it the three
    // fields are undefined, and the host is asked all the same.
    const { privacy, terms, company } =
      config.terms?.[config.android?.business ?? config.business ?? ''] ?? {};
    const consent = { privacy, terms, company, userID: platform.getUserID() };
    platform.callNative('AppLovinPlugin.askPermission', consent, () => callback());
  }

  override isStickySupported(): boolean {
    return connector.platform.oneOf(STORE_APPS);
  }

  override isStickyConfigured(): boolean {
    return Boolean(AppLovinAds.getConfig()?.banner);
  }

  override onNativeEvent(event: string, data: HostAdEvent): void {
    console.log(`AppLovinAds.onNativeEvent - ${event}`);
    const { name } = data;
    switch (event) {
      case 'onAdLoaded':
        // A missing height would become NaN, so it counts as 0; "50" becomes 50.
        this.onAdLoadResult(name, CODE_SUCCEED, Number(data.bannerHeight) || 0);
        break;
      case 'onAdLoadFailed':
        this.onLoadFailed(name);
        break;
      case 'onAdDisplayed': {
        // Without this mark a later onAdHidden that brought no reward would end as UNKNOWN and not
        // as CLOSED_BY_USER.
        this.onShown(name);
        const { adUnitId, networkName, placement, creativeId, dspName } = data;
        console.log(`[connector] ${this.pluginName} ${name} displayed by ${networkName}`);
        this.trigger('applovin:displayed', name, { adUnitId, networkName, placement, creativeId, dspName });
        break;
      }
      case 'onUserRewarded':
        this.onRewarded();
        break;
      case 'onAdHidden':
      case 'onAdDisplayFailed':
        // The flag makes onClosed pass over a video that was left and end the one ordered last.
        this.onClosed(name, event === 'onAdDisplayFailed');
        break;
      case 'onAdRevenuePaid':
        // A cost of 0, or one that is no number, becomes undefined, which calls for the estimate.
        this.reportImpression(name, Number(data.cost) || undefined);
        break;
      default:
        this.onCommonEvent(event, name);
    }
  }
}
