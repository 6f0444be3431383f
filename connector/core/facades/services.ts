/*
 * Builds the smaller facades: player, storage, conversions, metrics, external addresses and cloud
 * saves. Each factory has a function that fetches the service from the connector at the moment of
 * use, and the members call it. Members that pass everything on come from forward; others are
 * written out to fill in defaults, to fix a signature or to turn a callback into a promise.
 */
import type { AdDetails, PurchaseDetails } from '../../metrics/Conversions';
import type { MetricParameters, MetricsEvents } from '../../metrics/Metrics';
import type { PurchaseRecord, StoreProduct } from '../../payments/types';
import type { CloudStorageEvents } from '../cloud/CloudStorage';
import { connector } from '../connector';
import { forward, settle } from './forward';

export interface PlayerInterface extends ReturnType<typeof createPlayerInterface> {}

/** The signed-in player's profile: texts stay empty until one has arrived. */
export function createPlayerInterface() {
  // Because the manager is looked up on each call, a listener joins the bus of the manager that is
  // current at that moment.
  const findManager = () => connector._playerManager;
  return {
    ...forward(() => findManager().bus, 'on', 'once'),
    ...forward(findManager, 'whenReady'),
    // Each read calls whenReady again and makes a new promise, so it follows the manager of that
    // moment.
    get ready() {
      return settle<void>((callback) => findManager().whenReady(callback));
    },
    get name() {
      return findManager().name;
    },
    get firstName() {
      return findManager().firstName;
    },
    get lastName() {
      return findManager().lastName;
    },
    get avatar() {
      return findManager().avatar;
    },
    /** Id of the platform, which knows one from the first moment on. */
    get id() {
      // Asks the platform's facade instead of the player manager, so the id does not depend on the
      // profile.
      return connector.platform.getUserID();
    },
  };
}

export interface StorageInterface extends ReturnType<typeof createStorageInterface> {}

/** Values that a portal keeps for the player. */
export function createStorageInterface() {
  const findStorage = () => connector._platformStorage;
  return {
    ...forward(() => findStorage().bus, 'on', 'once'),
    ...forward(findStorage, 'set', 'get', 'getKeys', 'load'),
    get ready() {
      return settle<void>((callback) => findStorage().whenReady(callback));
    },
    get isSupported() {
      return findStorage().isSupported();
    },
  };
}

export interface ConversionsInterface extends ReturnType<typeof createConversionsInterface> {}

/**
 * The signatures are spelled out here instead of forwarded, so the compiler reports it when the
 * service stops accepting these arguments.
 */
export function createConversionsInterface() {
  const findService = () => connector._conversions;
  return {
    // Takes an object or a bare number; when left out, the service gets an empty object.
    trackEvent: (name: string, options: object | number = {}): void =>
      findService().trackEvent(name, options),
    trackPurchase: (product: StoreProduct, purchase: PurchaseRecord, details?: PurchaseDetails): void =>
      findService().trackPurchase(product, purchase, details),
    // The value is passed on as given, so any conversion of currency must come before the call.
    trackAdRevenue: (adType: string, valueUSD: number, details?: AdDetails): void =>
      findService().trackAdRevenue(adType, valueUSD, details),
    trackUserId: (): void => findService().trackUserId(),
    setEnabled: (isEnabled: boolean): void => findService().setEnabled(isEnabled),
    setConsent: (consent: Record<string, unknown>): void => findService().setConsent(consent),
  };
}

export interface MetricsInterface extends ReturnType<typeof createMetricsInterface> {}

export function createMetricsInterface() {
  const findService = () => connector._metrics;
  return {
    ...forward(findService, 'getDaysSinceRegistration', 'setChannel'),
    // The default spares the service an undefined when an event has no parameters.
    logEvent: (name: string, parameters: MetricParameters = {}): void =>
      findService().logEvent(name, parameters),
    /** The listener stays for the whole run. */
    on: <Name extends keyof MetricsEvents>(
      event: Name,
      listener: (...args: MetricsEvents[Name]) => void,
    ): void => {
      // The braces drop whatever the service's own method returns, so the game gets no handle for
      // unsubscribing.
      findService().on(event, listener);
    },
  };
}

export interface ExternalURLInterface extends ReturnType<typeof createExternalURLInterface> {}

export function createExternalURLInterface() {
  // Pure forwarding: a further method of the service becomes reachable for the game only once its
  // name is added to this list.
  return forward(
    () => connector._externalURL,
    'isExternalURLAllowed',
    'open',
    'createTrackingPayload',
    'initialize',
    'reset',
    'onAvailable',
    'onShown',
    'onLaunch',
    'onArrive',
    'onPurchase',
  );
}

export interface CloudStorageInterface extends ReturnType<typeof createCloudStorageInterface> {}

export function createCloudStorageInterface() {
  const findStorage = () => connector._cloudStorage;
  return {
    ...forward(findStorage, 'resolve', 'hasConflict', 'isEnabled', 'getLocalStorage', 'getCloudStorage'),
    /** The listener stays for the whole run. */
    on: <Name extends keyof CloudStorageEvents>(
      event: Name,
      listener: (...args: CloudStorageEvents[Name]) => void,
    ): void => {
      // Subscribes on the storage's bus, whereas the metrics facade subscribes on the service
      // itself.
      findStorage().bus.on(event, listener);
    },
    /** The game's own: what it compares while the player chooses between two saves. */
    conflictData: undefined as unknown,
  };
}
