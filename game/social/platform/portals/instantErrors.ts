import { once } from '../../../core/callbacks';
import { throwAsync } from '../../../core/errors';
import { vandrelEvents } from '../../../core/vandrelEvents';
import { vandrel } from '../../../vandrel';
import { AD_KINDS, classify, onPortalError, type PortalError, reportAdError } from './portalErrors';

const { INSTANT } = vandrelEvents.STATS;

const UNREACHABLE = ['CLIENT_UNSUPPORTED_OPERATION', 'NETWORK_FAILURE'];
const NO_PAYMENTS = [...UNREACHABLE, 'PAYMENTS_NOT_INITIALIZED'];
const CATALOG = [...NO_PAYMENTS, 'PENDING_REQUEST'];
const CHECKOUT = [...NO_PAYMENTS, 'INVALID_PARAM', 'INVALID_OPERATION', 'USER_INPUT'];
const PURCHASE = [...CHECKOUT, 'PAYMENTS_USER_CANCELLED', 'PAYMENTS_PURCHASE_CREATION_FAILED'];
const DELIVERY = [...NO_PAYMENTS, 'UNKNOWN'];

const ANY_AD = ['INVALID_PARAM', 'INVALID_OPERATION', 'NETWORK_FAILURE', 'UNKNOWN'];
const AD_PLAY = [
  ...ANY_AD,
  'USER_INPUT',
  'PENDING_REQUEST',
  'ADS_NOT_LOADED',
  'RATE_LIMITED',
  'PAYMENTS_NOT_INITIALIZED',
  'ADS_EXPIRED',
];
const AD_LOAD = [
  ...ANY_AD,
  'ADS_NO_FILL',
  'ADS_FREQUENT_LOAD',
  'ADS_TOO_MANY_INSTANCES',
  'CLIENT_UNSUPPORTED_OPERATION',
];

const classifier =
  (prefix: string, expected: readonly string[]) =>
  ({ code, message }: PortalError = {}) =>
    classify(prefix, expected, code, `${code} message: ${message}`);

export function watchInstantPayments(): void {
  const on = <Details extends unknown[]>(operation: string, listener: (...details: Details) => void) =>
    onPortalError('payments', `instant:${operation}`, listener);
  on('getSubscriptionStatus', classifier(INSTANT.SUBSCRIPTION_LIST, UNREACHABLE));
  // The lists are asked for again and again until they come.
  on('loadProducts', once(classifier(INSTANT.CATALOG, CATALOG)));
  on('loadSubscriptions', once(classifier(INSTANT.SUBSCRIPTION_CATALOG, CATALOG)));
  on('openSubscription', classifier(INSTANT.SUBSCRIPTION, CHECKOUT));
  on('purchase', classifier(INSTANT.PAYMENT, PURCHASE));
  on('consume', (error?: PortalError, purchase?: { productId?: string; paymentId?: string }) => {
    const ids = `productId: ${purchase?.productId} paymentId: ${purchase?.paymentId}`;
    if (error?.code === 'INVALID_PARAM') throwAsync(`Instant consume INVALID_PARAM ${ids}`);
    else classifier(INSTANT.CONSUME, DELIVERY)(error);
  });
  on('restore', (error?: PortalError) => {
    if (error?.code === 'INVALID_PARAM') throwAsync('Instant restore INVALID_PARAM');
    else classifier(INSTANT.RESTORE, DELIVERY)(error);
  });
}

export function watchInstantAds(): void {
  for (const [operation, kind] of Object.entries(AD_KINDS)) {
    const prefix = kind === 'rewarded' ? INSTANT.ADS_ERROR_REWARDED : INSTANT.ADS_ERROR_INTERSTITIAL;
    onPortalError('ads', `instant:${operation}`, (error: PortalError = {}) => {
      vandrel.metrics.logEvent(`${prefix}-${error.code}`);
      if (!AD_PLAY.includes(error.code!)) reportAdError('ads_play_unknown_instant', kind, error);
    });
    onPortalError('ads', `instant:cacheAd:${kind}`, (error: PortalError = {}) => {
      if (!AD_LOAD.includes(error.code!)) reportAdError('ads_loading_unknown_instant', kind, error);
    });
  }
}
