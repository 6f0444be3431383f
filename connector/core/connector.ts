import type { AdsManager } from '../ads/AdsManager';
import type { AdUnit } from '../ads/AdUnit';
import type { AdMobAds } from '../ads/networks/AdMobAds';
import type { AppLovinAds } from '../ads/networks/AppLovinAds';
import type { YandexAppAds } from '../ads/networks/YandexAppAds';
import type { Conversions } from '../metrics/Conversions';
import type { EventQueue } from '../metrics/EventQueue';
import type { EVENTS } from '../metrics/events';
import type { Metrics } from '../metrics/Metrics';
import type { PredictionManager } from '../metrics/PredictionManager';
import type { Multiplayer } from '../multiplayer/Multiplayer';
import type { PaymentsManager } from '../payments/PaymentsManager';
import type { Notifications } from '../pushes/Notifications';
import type { ExternalURL } from '../social/ExternalURL';
import type { PlayerManager } from '../social/PlayerManager';
import type { SocialManager } from '../social/SocialManager';
import type { ConnectorTimeouts } from './ConnectorTimeouts';
import type { CloudStorage } from './cloud/CloudStorage';
import type { CODES, PLUGIN_IDS, SDK_NAME, SOURCES, STATUSES, version } from './constants';
import type { CountryManager } from './environment/CountryManager';
import type { InfoInterface } from './environment/InfoInterface';
import type { LANGUAGES, SYSTEMS } from './environment/systems';
import type { ERRORS } from './errors';
import type { Facades } from './facades';
import type { PlatformManager } from './plugins/PlatformManager';
import type { SdkManager } from './plugins/SdkManager';
import type { ConnectorConfig } from './start/ConnectorConfig';
import type { loadConfig } from './start/loadConfig';
import type { HtmlLocalStorage } from './storage/HtmlLocalStorage';
import type { PlatformStorage } from './storage/PlatformStorage';
import type { SimpleDataLoader } from './storage/SimpleDataLoader';
import type { SYNC_STATUS, Synchronizer } from './sync/Synchronizer';
import type { utils } from './utils';

type Constants = typeof SOURCES &
  typeof PLUGIN_IDS &
  typeof CODES &
  typeof STATUSES &
  typeof SYSTEMS &
  typeof LANGUAGES;

/**
 * The page global `connector`, and the way in which the connector's own modules reach each other's services.
 * `Table` lets a game name its sync tables.
 */
export interface Connector<Table extends string = string> extends Constants, Facades {
  // There as soon as the script has run.
  SDK_NAME: typeof SDK_NAME;
  version: typeof version;
  ERRORS: typeof ERRORS;
  EVENTS: typeof EVENTS;
  SYNC_STATUS: typeof SYNC_STATUS;
  HtmlLocalStorage: typeof HtmlLocalStorage;
  EventQueue: typeof EventQueue;
  AdUnit: typeof AdUnit;
  AppLovinAds: typeof AppLovinAds;
  YandexAppAds: typeof YandexAppAds;
  AdMobAds: typeof AdMobAds;
  utils: typeof utils;
  sdk: SdkManager;
  info: InfoInterface;
  _platformManager: PlatformManager;
  _socialManager: SocialManager;
  _paymentsManager: PaymentsManager;
  _adsManager: AdsManager;
  _playerManager: PlayerManager;
  _platformStorage: PlatformStorage;
  _externalURL: ExternalURL;
  notifications: Notifications;
  multi: Multiplayer;
  synchronizer: Synchronizer<Table>;
  /** The host's way into the page: a plugin's name, a point and an event's name. */
  onNativeEvent(name: string, data: string): void;
  /** The player has touched the page or pressed a key. */
  notifyActive(): void;
  /** The payments server's address up to its last "/". */
  calcBaseUrl(): string;
  initialize(): void;
  _loadConfig: typeof loadConfig;
  _initialize(): void;

  // There once the configuration is loaded: before the page flag `connectorInitStarted`.
  config: ConnectorConfig;
  dataLoader: SimpleDataLoader;
  timeouts: ConnectorTimeouts;
  _cloudStorage: CloudStorage;
  _metrics: Metrics;

  // There before the page flag `connectorInited`.
  _predictionManager: PredictionManager;
  _conversions: Conversions;
  _countryManager: CountryManager;
}

export const connector = {} as Connector;
