/*
 * Chooses the platform and the social, payments and ads plugins for the current source from the
 * classes registered in this build. Preference tables supply names and their order, and the
 * registry supplies the classes. `PlatformDetector` needs `connector.config` and `connector.info`;
 * social detection also asks `connector.platform`, so a platform must be in place before it runs.
 * A service without a match gets its "No" class, whereas a missing platform throws.
 */
import type { AdsPlugin } from '../../ads/AdsPlugin';
import { NoAdsPlugin } from '../../ads/NoAdsPlugin';
import { NoPayments } from '../../payments/NoPayments';
import type { Payments } from '../../payments/Payments';
import { NoSocial } from '../../social/NoSocial';
import type { Social } from '../../social/Social';
import { connector } from '../connector';
import { SOURCES } from '../constants';
import type { Platform } from '../platform/Platform';
import { MARKERS } from '../settings';
import { findSection } from '../start/ConnectorConfig';
import type { PluginClass } from './PluginsManager';
import {
  ADS_CLASSES,
  EXCLUSIVE_ADS,
  PAYMENTS_CLASSES,
  PLATFORM_CLASSES,
  SOCIAL_CLASSES,
} from './preferences';
import { ADS, PAYMENTS, PLATFORMS, SOCIALS } from './registry';

/** Sources on which nobody signs in. */
const WITHOUT_LOGIN = [
  SOURCES.DIGITAL,
  SOURCES.DIGITALWEB,
  SOURCES.RUSTORE,
  SOURCES.COOLMATHGAMES,
  SOURCES.XIAOMI,
  SOURCES.YOUTUBE,
  SOURCES.GAMESNACK,
  SOURCES.ONESTORE,
  SOURCES.PCSTORE,
  SOURCES.ADDICTINGGAMES,
];

/**
 * Undefined means either that the source has no entry or that its class is not registered, so a
 * caller can chain a fallback with `??`.
 */
export function findPlatformClass(source: string): PluginClass<Platform> | undefined {
  return PLATFORMS[PLATFORM_CLASSES[source] ?? ''];
}

export function PlatformDetector(): PluginClass<Platform>[] {
  const { config, info } = connector;
  const section = findSection(config, info.source);
  // The source's own value overrides the shared one for later readers of the config. The section
  // follows `info.source`, so a bridged `ok` still takes it from `ok`.
  if (section?.adsense) config.adsense = section.adsense;
  if (section?.xsolla) config.xsolla = section.xsolla;

  const key = info.source === SOURCES.OK && config.ok?.bridge ? SOURCES.OKBRIDGE : info.source;
  const found = findPlatformClass(key) ?? findPlatformClass(SOURCES.VANDREL);
  if (!found) throw new Error(`No platform for source "${key}" in this build`);
  return [found];
}

export function SocialDetector(): PluginClass<Social>[] {
  if (isWithoutSocial()) return [NoSocial];
  const hasOwnLogin = isSocialAvailable('AndroidSocial') || isSocialAvailable('AppleSocial');
  if (SOCIALS.SelectSocial && isSocialAvailable('WebViewFacebook') && hasOwnLogin) {
    return [SOCIALS.SelectSocial];
  }
  // `PlatformDetector` switches to the bridge without changing `info.source`, so the platform is
  // asked first.
  const key = connector.platform.oneOf(SOURCES.OKBRIDGE) ? SOURCES.OKBRIDGE : connector.info.source;
  return [SOCIALS[SOCIAL_CLASSES[key] ?? ''] ?? NoSocial];
}

function isWithoutSocial(): boolean {
  const { platform } = connector;
  const { IOS, MACOS, AMAZON, MICROSOFT, GDCOM, VANDREL } = SOURCES;
  const hasFacebook = isSocialAvailable('WebViewFacebook');
  return (
    platform.oneOf(WITHOUT_LOGIN) ||
    (platform.oneOf(IOS, MACOS) && !hasFacebook && !isSocialAvailable('AppleSocial')) ||
    (platform.oneOf(AMAZON) && !hasFacebook) ||
    (platform.oneOf(MICROSOFT) && !isSocialAvailable('MicrosoftFacebook')) ||
    (platform.oneOf(GDCOM) && !isSocialAvailable('GDComSocial')) ||
    (platform.oneOf(VANDREL) && location.href.includes(MARKERS.gameWithoutLogin))
  );
}

/**
 * An unregistered class counts as unavailable; a registered one without `isAvailable` counts as
 * available.
 */
function isSocialAvailable(name: string): boolean {
  const found = SOCIALS[name];
  return found !== undefined && (found.isAvailable?.() ?? true);
}

export function PaymentsDetector(): PluginClass<Payments>[] {
  if (connector.config.paymentsDisabled) return [NoPayments];
  // An unregistered name yields undefined and is passed over, so the name found has a class behind
  // it. The order of `PAYMENTS_CLASSES` decides between several that fit.
  const name = PAYMENTS_CLASSES.find((candidate) => PAYMENTS[candidate]?.isAppropriate());
  return [name ? PAYMENTS[name]! : NoPayments];
}

export function AdsDetector(): PluginClass<AdsPlugin>[] {
  const fitting = ADS_CLASSES.filter((name) => ADS[name]?.isAppropriate());
  // Within an exclusive group only the first fitting name stays; a name outside the groups stays
  // regardless. If YandexAppAds, AppLovinAds and VideoAds fit in that order and the first two
  // share a group, AppLovinAds finds YandexAppAds ahead of it and drops out, leaving YandexAppAds
  // and VideoAds.
  const kept = fitting.filter((name) => {
    const group = EXCLUSIVE_ADS.find((names) => names.includes(name));
    return !group || fitting.find((other) => group.includes(other)) === name;
  });
  return kept.length ? kept.map((name) => ADS[name]!) : [NoAdsPlugin];
}
