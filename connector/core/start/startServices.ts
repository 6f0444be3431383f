import { Conversions } from '../../metrics/Conversions';
import { EVENTS } from '../../metrics/events';
import { Metrics } from '../../metrics/Metrics';
import { PredictionManager } from '../../metrics/PredictionManager';
import { ConnectorActionPlayer, type Step } from '../ConnectorActionPlayer';
import { ConnectorTimeouts } from '../ConnectorTimeouts';
import { CloudStorage } from '../cloud/CloudStorage';
import { connector } from '../connector';
import { CountryManager } from '../environment/CountryManager';
import { Info } from '../environment/Info';
import type { BasePlugin } from '../plugins/BasePlugin';
import type { PluginsManager } from '../plugins/PluginsManager';
import { SimpleDataLoader } from '../storage/SimpleDataLoader';
import { waitNoMore } from '../utils/callbacks';
import { orFailStart } from './orFailStart';

const METRICS_LATEST_MS = 10000;
/** With a host that answers, all steps before the store is read take less than a second. */
const HOST_LATEST_MS = 10000;

declare global {
  /** The platform is about to start. The game may set a function to hear of it. */
  var connectorInitStarted: boolean | undefined;
  var onConnectorInitStart: (() => void) | undefined;
  /** Everything but the logins, the shop and the ads is there. */
  var connectorInited: boolean | undefined;
  var onConnectorInit: (() => void) | undefined;
}

/** Starts the services in the order in which they need each other. */
export function startServices(): void {
  connector.dataLoader = new SimpleDataLoader();
  Info.initialize();
  connector._cloudStorage = new CloudStorage();
  installDetected(connector._platformManager);
  connector.timeouts = new ConnectorTimeouts();
  connector._metrics = new Metrics();

  const onHostAnswered = watchHost();
  const steps: Step[] = [
    (next) => {
      globalThis.connectorInitStarted = true;
      callLater(globalThis.onConnectorInitStart);
      next();
    },
    (next) => getPlatform().initialize(next),
    (next) => {
      connector.platform.connect();
      SimpleDataLoader.InitTypes();
      next();
    },
    (next) => {
      const storage = connector.dataLoader.getLocalStorage();
      if (storage.initialize) storage.initialize(next);
      else next();
    },
    (next) => {
      onHostAnswered();
      connector._cloudStorage.initialize(next);
    },
  ];
  new ConnectorActionPlayer(steps.map(orFailStart)).play(orFailStart(startWithStorage));
}

/**
 * The steps ask a silent or failing host again for as long as it takes. Meanwhile the page says that something is wrong,
 * for the game can show nothing yet.
 */
function watchHost(): () => void {
  let isLate = false;
  const timer = setTimeout(() => {
    isLate = true;
    window.dispatchEvent(new Event('connector:startFailed'));
    throw new Error(`The app has not answered what the start needs within ${HOST_LATEST_MS} ms`);
  }, HOST_LATEST_MS);
  return () => {
    clearTimeout(timer);
    if (isLate) window.dispatchEvent(new Event('connector:startResumed'));
  };
}

/** From here on the stored records can be read. */
function startWithStorage(): void {
  const { config, _platformManager, _socialManager, _paymentsManager, _adsManager, synchronizer } = connector;
  if (config.migrateLocalStorage) SimpleDataLoader.Migrate();
  const isNewUser = getPlatform().loadUserId();

  connector._predictionManager = new PredictionManager();
  connector._metrics.load(isNewUser);
  connector._conversions = new Conversions();
  connector._countryManager = new CountryManager();

  _paymentsManager.initialize();
  _adsManager.initialize();
  connector._platformStorage.start();
  installDetected(_socialManager);
  installDetected(_paymentsManager);
  installDetected(_adsManager);
  connector.notifications.initialize();
  synchronizer.initialize();
  synchronizer.connect();

  globalThis.connectorInited = true;
  callLater(globalThis.onConnectorInit);

  connector.social.connect();
  connector.payments.connect();
  connector.ads.connect();
  getPlatform().subscribeToBrowserEvents();
  if (!config.manualStartMetrics) {
    connector.platform.whenConnected(waitNoMore(METRICS_LATEST_MS, () => connector._metrics.start()));
  }
  connector.metrics.logEvent(EVENTS.STATS.CONNECTOR_INITIALIZE);

  connector.platform.on('resume', () => {
    for (const manager of [_platformManager, _socialManager, _paymentsManager, _adsManager]) manager.retry();
  });
}

function getPlatform() {
  return connector._platformManager.getPlugin()!;
}

function installDetected<P extends BasePlugin>(manager: PluginsManager<P>): void {
  manager.installPlugins(manager.detectPlugins().map((PluginType) => new PluginType()));
}

function callLater(callback?: () => void): void {
  if (callback) setTimeout(callback, 0);
}
