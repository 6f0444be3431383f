export const SDK_NAME = 'connector';
export const version = '1.0.28';

/** The platforms that the page can run on. The platform plugin of a source has the source's id as its name. */
export const SOURCES = {
  AMAZON: 'amazon',
  ANDROID: 'android',
  VANDREL: 'vandrel',
  OMBRISK: 'ombrisk',
  CRAZY: 'crazy',
  DRAUGIEM: 'draugiem',
  FOTOSTRANA: 'fotostrana',
  GDCOM: 'gdcom',
  COOLMATHGAMES: 'coolmath',
  GPG: 'gpg',
  INSTANT: 'instant',
  IOS: 'ios',
  KONGREGATE: 'kongregate',
  MACOS: 'macos',
  MICROSOFT: 'microsoft',
  MSIX: 'msix',
  PCSTORE: 'pcstore',
  MOBAGE: 'mbga',
  SP_MOBAGE: 'sp_mbga',
  MSSTART: 'msstart',
  MYGAMES: 'mygames',
  MM: 'mm',
  OK: 'ok',
  OKBRIDGE: 'okbridge',
  DIGITAL: 'digital',
  DIGITALWEB: 'digitalweb',
  EPICGAMES: 'epicgames',
  PLINGA: 'plng',
  PWA: 'pwa',
  RUSTORE: 'rustore',
  ONESTORE: 'onestore',
  SAMSUNG: 'samsung',
  TEST: 'test',
  VK: 'vk',
  WECHAT: 'wechat',
  XIAOMI: 'xiaomi',
  YANDEX: 'yandex',
  YOUTUBE: 'youtube',
  GAMESNACK: 'gamesnack',
  DISCORD: 'discord',
  TELEGRAM: 'telegram',
  MSPWA: 'mspwa',
  REDDIT: 'reddit',
  TIKTOK: 'tiktok',
  ARKADIUM: 'arkadium',
  ADDICTINGGAMES: 'addicting',
  POGO: 'pogo',
} as const;

/** Plugins that are no platform. */
export const PLUGIN_IDS = {
  FACEBOOK: 'facebook',
  XSOLLA: 'xsolla',
  IAP: 'iap',
  YOOKASSA: 'yookassa',
  ROBOKASSA: 'robokassa',
  AD_MOB: 'ad_mob',
  APP_LOVIN: 'app_lovin',
  GOOGLE_ADS: 'google_ads',
  VANDREL_GOOGLE_ADS: 'vandrel_google_ads',
  PORTAL_YANDEX_ADS: 'portal_yandex_ads',
  YANDEX_APP_ADS: 'yandex_app_ads',
  YANDEX_WEB_ADS: 'yandex_web_ads',
  TEST_FALLBACK: 'test_fallback',
  MULTI_SOCIAL: 'multi_social',
  APPLE: 'apple',
  /** The empty plugin of every kind. */
  NONE: 'none',
} as const;

/** How an operation ended. The game uses the same four values. */
export const CODES = {
  CODE_SUCCEED: 0,
  CODE_FAILED: 1,
  CODE_CANCELLED: 2,
  CODE_PENDING: 3,
} as const;

export const { CODE_SUCCEED, CODE_FAILED, CODE_CANCELLED, CODE_PENDING } = CODES;

export const STATUSES = {
  STATUS_CONNECTED: 'connected',
  STATUS_DISCONNECTED: 'disconnected',
  /** The plugin cannot work here: nobody tries again. */
  STATUS_DISABLED: 'disabled',
} as const;

export const { STATUS_CONNECTED, STATUS_DISCONNECTED, STATUS_DISABLED } = STATUSES;

export type Status = (typeof STATUSES)[keyof typeof STATUSES];
