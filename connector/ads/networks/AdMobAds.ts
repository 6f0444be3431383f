/*
 * Connects the AdMob ads of the native app to the common `HostAds` flow. The ad units from the
 * config decide whether the plugin is used at all and which videos it offers. Loading and playing
 * are left to the base class, while native events come in through `onNativeEvent`, which handles
 * reward, closing and payment itself and passes the others on.
 */
import { connector } from '../../core/connector';
import { PLUGIN_IDS } from '../../core/constants';
import type { StatusCallback } from '../../core/plugins/BasePlugin';
import type { AdUnits } from '../../core/start/ConnectorConfig';
import type { AdType, PlayCallback } from '../AdsPlugin';
import { findAdUnits, type HostAdEvent, HostAds, STORE_APPS } from './HostAds';

/** Test ads earn nothing, and an impression without a value is not reported. */
const DEBUG_COST_USD = 0.000001;

/** Has no banner. */
export class AdMobAds extends HostAds {
  /**
   * In debug mode only the debug units count: if they are absent there is no fallback to the
   * regular ones, and `isAppropriate` is false.
   */
  static getConfig(): AdUnits | undefined {
    const { debugMode, debug } = connector.config;
    return debugMode ? debug?.adMob : findAdUnits('adMob');
  }

  static isAppropriate(): boolean {
    return connector.platform.oneOf(STORE_APPS) && Boolean(AdMobAds.getConfig());
  }

  constructor() {
    super(PLUGIN_IDS.AD_MOB, 'AdMobPlugin', 'AdMobAds');
  }

  protected override getInitOptions(): object {
    const { debugMode, debug } = connector.config;
    // Test devices are listed by `connector.info.source` and read in debug mode only; two entries
    // "a" and "b" go to the host as "a,b".
    const devices = debugMode ? debug?.adMob?.devices?.[connector.info.source] : undefined;
    return { adMob: AdMobAds.getConfig(), isTest: Boolean(debugMode), testDevices: devices?.join(',') ?? '' };
  }

  override _connect(callback: StatusCallback): void {
    console.log('AdMobAds.init');
    super._connect((status) => {
      console.log('AdMobAds.onInit');
      callback(status);
    });
  }

  override _askPermission(callback: () => void): void {
    connector.platform.callNative('GDPRPlugin.askPermission', (code) => {
      // The code is only logged: whatever the player answers, the call-back runs and connecting
      // can go on.
      console.log(`GDPR setStatus ${code}`);
      callback();
    });
  }

  /**
   * A missing interstitial unit makes the format unsupported, while a missing rewarded unit makes
   * it unconfigured; the waterfall moves on to the next network after either result.
   */
  override isInterstitialSupported(): boolean {
    return Boolean(AdMobAds.getConfig()?.interstitial);
  }

  override isRewardedConfigured(): boolean {
    return Boolean(AdMobAds.getConfig()?.rewarded);
  }

  override _playAd(type: AdType, cached: unknown, callback: PlayCallback): void {
    console.log('AdMobAds._playAd');
    super._playAd(type, cached, callback);
  }

  override onNativeEvent(event: string, { name, cost }: HostAdEvent): void {
    console.log(`AdMobAds.onNativeEvent - ${event}`);
    switch (event) {
      case 'onReward':
        this.onRewarded();
        break;
      case 'onAdClosed':
        this.onClosed(name);
        break;
      case 'onPaidEvent':
        this.onShown(name);
        // A cost of "0.002" is reported as 0.002. A missing, zero or unreadable one becomes
        // 0.000001 in debug mode and 0 otherwise.
        this.reportImpression(name, Number(cost) || (connector.config.debugMode ? DEBUG_COST_USD : 0));
        break;
      default:
        this.onCommonEvent(event, name);
    }
  }
}
