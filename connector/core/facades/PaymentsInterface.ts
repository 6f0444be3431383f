/*
 * Gives the game access to purchases, with the current payments manager doing the work. Queries
 * are forwarded or read through getters; purchase, consume and restore each exist with a callback
 * and as a promise, the second built on the first. The promises may resolve with undefined, so a
 * caller has to check the result before using it.
 */
import type { ConsumeResult, PurchaseRecord, PurchaseRequest, PurchaseResult } from '../../payments/types';
import { connector } from '../connector';
import { forward, SHARED, settle } from './forward';

const findManager = () => connector._paymentsManager;

type ResultCallback = (result?: PurchaseResult) => void;

/**
 * The type follows from the factory, so a name added to the forward list or to the record appears
 * here by itself.
 */
export interface PaymentsInterface extends ReturnType<typeof createPaymentsInterface> {}

export function createPaymentsInterface() {
  const methods = forward(
    findManager,
    ...SHARED,
    'stopCurrentPurchase',
    'getInfo',
    'updateInfo',
    'getPaymentContext',
    'getPurchaseState',
    'loadProductsThrottled',
    'getTextPrice',
    'canDeliverLate',
    'convertPrice',
    'getExchangeRate',
    'restoreCompletedTransactions',
    'isVirtualCurrency',
    'getSubscriptionStatus',
    'listSubscriptionTokens',
    'notifyActive',
  );

  const facade = {
    ...methods,
    // Asks the manager afresh on each read, so a list taken earlier does not stand for the current
    // catalog.
    get products() {
      return findManager().getLocalizedCatalog();
    },
    get isAvailable() {
      return findManager().isAvailable();
    },
    get isLoginRequired() {
      return findManager().isLoginRequired();
    },
    get isEmailRequired() {
      return findManager().isEmailRequired();
    },
    get isSubscriptionsAvailable() {
      return findManager().isSubscriptionsAvailable();
    },

    isConsumed: (purchase: PurchaseRecord) => findManager().isPurchaseConsumed(purchase),
    getProduct: (id: string) => findManager().getLocalizedProduct(id),

    purchaseCallback: (request: PurchaseRequest, callback: ResultCallback) =>
      findManager().purchase(request, callback),
    purchase: (request: PurchaseRequest) =>
      settle<PurchaseResult | undefined>((callback) => facade.purchaseCallback(request, callback)),

    // The callback may be left out here, unlike in purchaseCallback and restoreCallback.
    consumeCallback: (purchase: PurchaseRecord, callback?: (result?: ConsumeResult) => void) =>
      findManager().consume(purchase, callback),
    consume: (purchase: PurchaseRecord) =>
      settle<ConsumeResult | undefined>((callback) => facade.consumeCallback(purchase, callback)),

    restoreCallback: (callback: (purchase?: PurchaseRecord) => void) => findManager().restore(callback),
    restore: () => settle<PurchaseRecord | undefined>((callback) => facade.restoreCallback(callback)),
  };
  return facade;
}
