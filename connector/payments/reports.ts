/** What metrics, predictions and trackers hear of purchases. */
import { connector } from '../core/connector';
import { CODE_SUCCEED } from '../core/constants';
import { ERRORS } from '../core/errors';
import { stringify } from '../core/utils/values';
import { EVENTS } from '../metrics/events';
import type { FailureDetails, PaymentCode, PurchaseRecord, StoreProduct } from './types';

const MAX_RAW_CHARS = 200;
/** The events that ad networks are to bid for, as they know them. */
const PAYMENT_NICKNAMES = 'd180a_payments,d7a_payments,day7_payment,d14a_payments,d30a_payments';

export function reportRevenue(product: StoreProduct, purchase: PurchaseRecord): void {
  const { config, metrics, _conversions, _paymentsManager, _predictionManager } = connector;
  const { paymentId, price, currency, realPrice } = purchase;
  // The setting holds back this one event only. Predictions, the purchase event and the trackers
  // below are served either way.
  if (!config.manualLogPayments) {
    // `price` is the revenue in dollars, while `textPrice` keeps what was paid: 179 roubles with a
    // `realPrice` of 2.18 are logged as 2.18 and "179 RUB".
    metrics.logEvent(EVENTS.STATS.PAYMENTS, {
      productId: product.itemId,
      price: realPrice,
      textPrice: `${price} ${currency}`,
      paymentId,
      episode: -1,
      level: -1,
    });
  }
  _predictionManager.processPrediction(EVENTS.PREDICTIONS.PAYMENTS, realPrice);
  metrics.logEvent(EVENTS.STATS.PURCHASE);

  // Trackers know no portal's own currency.
  const paid = _paymentsManager.isVirtualCurrency()
    ? { price: realPrice, currency: 'USD' }
    : { price, currency };
  // `paid` carries amount and currency as a pair, so that a dollar amount is not sent with a
  // portal's currency.
  _conversions.trackPurchase(product, purchase, { transactionId: paymentId, ...paid });
  _conversions.trackEvent(EVENTS.CONVERSIONS.PAYMENT, { value: realPrice, nickname: PAYMENT_NICKNAMES });
}

export function reportFailure(
  product: StoreProduct | undefined,
  code: PaymentCode,
  details?: FailureDetails,
): void {
  const { PAYMENTS_CANCEL, PAYMENTS_ERROR } = EVENTS.STATS;
  // Without a product, or with a dollar price of 0, there is nothing to calculate and `usd` stays
  // undefined. A result that is not finite is dropped below.
  const usd = product?.priceUSD ? connector._paymentsManager.calcRealUSDPrice(product) : undefined;
  // A cancellation has an event name of its own; any other code becomes the end of the error
  // event's name.
  connector.metrics.logEvent(code === ERRORS.PURCHASE.CANCEL ? PAYMENTS_CANCEL : PAYMENTS_ERROR + code, {
    ...describeSale(product),
    error: toText(details?.error),
    details: { raw: quoteMessage(details), usd: Number.isFinite(usd) ? usd : undefined },
  });
}

/** The store has answered after the purchase was given up. */
export function reportLateAnswer(
  product: StoreProduct,
  code: PaymentCode,
  purchase?: PurchaseRecord,
  details?: FailureDetails,
): void {
  const failure = code === ERRORS.PURCHASE.CANCEL ? 'cancel' : 'error';
  const outcome = code === CODE_SUCCEED ? 'success' : failure;
  // The event name tells only success, cancel or error, so the code itself is put into `error`
  // when the store gave no error of its own.
  connector.metrics.logEvent(EVENTS.STATS.PAYMENTS_LATE + outcome, {
    ...describeSale(product),
    error: toText(details?.error) ?? (outcome === 'error' ? String(code) : undefined),
    details: { raw: quoteMessage(details), paymentId: purchase?.paymentId },
  });
}

/**
 * Shares its event name with a late success from the store; `stage` tells the two apart.
 */
export function reportLateValidation({ itemId }: StoreProduct, { paymentId }: PurchaseRecord): void {
  connector.metrics.logEvent(`${EVENTS.STATS.PAYMENTS_LATE}success`, {
    productId: itemId,
    details: { paymentId, stage: 'validate' },
  });
}

/**
 * The method is the name of the plugin in use when the event is logged, not one taken from the
 * purchase.
 */
function describeSale(product?: StoreProduct) {
  return { productId: product?.itemId, textPrice: product?.textPrice, method: connector.payments.getName() };
}

/**
 * Cuts after the conversion to text, so the limit of 200 characters holds for objects too.
 */
function quoteMessage(details?: FailureDetails): string | undefined {
  return toText(details?.message)?.slice(0, MAX_RAW_CHARS);
}

/**
 * Only null and undefined count as absent; 0, false and an empty text are still reported.
 */
function toText(value: unknown): string | undefined {
  return value === undefined || value === null ? undefined : stringify(value);
}
