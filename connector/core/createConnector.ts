/*
 * Builds the connector by filling the one shared object that the other modules import, so they see
 * each service as soon as it is assigned. Constants, classes and functions go in first, then the
 * error handler and the built-in tables, and last the managers in a fixed order. What depends on
 * the loaded configuration is not made here; `_loadConfig` and `_initialize` are only attached.
 * The small functions at the end look their services up at the time of the call.
 */
import { AdsManager } from '../ads/AdsManager';
import { AdUnit } from '../ads/AdUnit';
import { builtInECPM } from '../ads/ecpm';
import { AdMobAds } from '../ads/networks/AdMobAds';
import { AppLovinAds } from '../ads/networks/AppLovinAds';
import { YandexAppAds } from '../ads/networks/YandexAppAds';
import { EventQueue } from '../metrics/EventQueue';
import { EVENTS } from '../metrics/events';
import { builtInAdjust } from '../metrics/loggers/adjustTable';
import { Multiplayer } from '../multiplayer/Multiplayer';
import { PaymentsManager } from '../payments/PaymentsManager';
import { builtInExchangeRates } from '../payments/tables/exchangeRates';
import { builtInProducts } from '../payments/tables/products';
import { Notifications } from '../pushes/Notifications';
import { ExternalURL } from '../social/ExternalURL';
import { PlayerManager } from '../social/PlayerManager';
import { SocialManager } from '../social/SocialManager';
import { ConnectorErrorHandler } from './ConnectorErrorHandler';
import { type Connector, connector } from './connector';
import { CODES, PLUGIN_IDS, SDK_NAME, SOURCES, STATUSES, version } from './constants';
import { LANGUAGES, SYSTEMS } from './environment/systems';
import { ERRORS } from './errors';
import { createFacades } from './facades';
import { PlatformManager } from './plugins/PlatformManager';
import { SdkManager } from './plugins/SdkManager';
import { initialize } from './start/initialize';
import { loadConfig } from './start/loadConfig';
import { startServices } from './start/startServices';
import { HtmlLocalStorage } from './storage/HtmlLocalStorage';
import { PlatformStorage } from './storage/PlatformStorage';
import { SYNC_STATUS, Synchronizer } from './sync/Synchronizer';
import { utils } from './utils';

/** Fills the page global with everything that needs no configuration. */
export function createConnector(): Connector {
  // On a name that occurs twice, the later argument wins without a warning, so a new constant must
  // not share its name with another table's or with a member listed here.
  Object.assign(connector, SOURCES, PLUGIN_IDS, CODES, STATUSES, SYSTEMS, LANGUAGES, {
    SDK_NAME,
    version,
    ERRORS,
    EVENTS,
    SYNC_STATUS,
    HtmlLocalStorage,
    EventQueue,
    AdUnit,
    AppLovinAds,
    YandexAppAds,
    AdMobAds,
    utils,
    onNativeEvent,
    notifyActive,
    calcBaseUrl,
    initialize,
    _loadConfig: loadConfig,
    _initialize: startServices,
  });
  // Installed before the managers, so that it is in place while their constructors run.
  ConnectorErrorHandler.install();
  // These globals are overwritten without a check: a table of the page's own must be set after
  // this call to last.
  globalThis.CONNECTOR_PRODUCTS = builtInProducts;
  globalThis.CONNECTOR_ADJUST = builtInAdjust;
  globalThis.CONNECTOR_ECPM = builtInECPM;
  globalThis.CONNECTOR_EXCHANGE_RATES = builtInExchangeRates;

  // One by one, since a manager may use what was made before it.
  connector.sdk = new SdkManager();
  // The managers' constructors may reach for a facade, so these follow `sdk` and precede the
  // managers.
  Object.assign(connector, createFacades());
  connector._platformManager = new PlatformManager();
  connector._socialManager = new SocialManager();
  connector._paymentsManager = new PaymentsManager();
  connector._adsManager = new AdsManager();
  connector._playerManager = new PlayerManager();
  connector._platformStorage = new PlatformStorage();
  connector._externalURL = new ExternalURL();
  connector.notifications = new Notifications();
  connector.multi = new Multiplayer();
  connector.synchronizer = new Synchronizer();
  return connector;
}

/** Does nothing before there is a platform: the host may be earlier than the page. */
function onNativeEvent(name: string, data: string): void {
  // An event without a plugin to take it is dropped, not kept for later.
  connector._platformManager.getPlugin()?.nativeEvent(name, data);
}

function notifyActive(): void {
  connector.payments.notifyActive();
  connector.social.notifyActive();
  // `_metrics` exists only once the configuration is loaded, so this function must not be called
  // earlier.
  connector._metrics.registerInput();
}

function calcBaseUrl(): string {
  // Cuts after the last slash: "a/b/c" gives "a/b/", and a text without a slash gives an empty
  // one, as -1 + 1 is 0. `payApiURL` must be set by then.
  const address = connector.config.payApiURL!;
  return address.slice(0, address.lastIndexOf('/') + 1);
}
