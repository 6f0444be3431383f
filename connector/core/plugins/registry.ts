import type { AdsPlugin } from '../../ads/AdsPlugin';
import { AdMobAds } from '../../ads/networks/AdMobAds';
import { AppLovinAds } from '../../ads/networks/AppLovinAds';
import { YandexAppAds } from '../../ads/networks/YandexAppAds';
import type { Payments } from '../../payments/Payments';
import { RuStorePayments } from '../../payments/plugins/RuStorePayments';
import { WebViewPayments } from '../../payments/plugins/WebViewPayments';
import { YooKassaPayments } from '../../payments/plugins/YooKassaPayments';
import { AndroidSocial } from '../../social/AndroidSocial';
import { SelectSocial } from '../../social/SelectSocial';
import type { Social } from '../../social/Social';
import { WebViewFacebook } from '../../social/WebViewFacebook';
import { AndroidPlatform } from '../platform/AndroidPlatform';
import type { Platform } from '../platform/Platform';
import { Rustore } from '../platform/Rustore';
import type { PluginClass } from './PluginsManager';

/** A service plugin says itself where it fits. */
export type ServiceClass<P extends Payments | AdsPlugin> = PluginClass<P> & { isAppropriate(): boolean };
export type SocialClass = PluginClass<Social> & { isAvailable?(): boolean };

/**
 * The plugin classes of this build, by name. The detectors know many more names and pass over what is not here: a new
 * plugin starts to count when it is entered.
 */
export const PLATFORMS: Record<string, PluginClass<Platform>> = { AndroidPlatform, Rustore };
export const SOCIALS: Record<string, SocialClass> = { AndroidSocial, WebViewFacebook, SelectSocial };
export const PAYMENTS: Record<string, ServiceClass<Payments>> = {
  RuStorePayments,
  YooKassaPayments,
  WebViewPayments,
};
export const ADS: Record<string, ServiceClass<AdsPlugin>> = { YandexAppAds, AppLovinAds, AdMobAds };
