/** What the statistics hear of purchases. */
import type { PurchaseRecord } from '#connector';
import { throwAsync } from '../../core/errors';
import { vandrelEvents } from '../../core/vandrelEvents';
import { noteBought } from '../../player/sync/boughtGoods';
import { vandrel } from '../../vandrel';
import type { Product } from '../products/Product';
import { contextForLog, readContext } from '../products/PurchaseContext';

const { STATS } = vandrelEvents;
const LTV_DAYS = [1, 3, 7, 30];
const LONGEST_AB_ITEM_ID = 40;

/** Fresh or restored. A subscription is no payment: it enters neither the history nor the sums. */
export function logPurchase(product: Product, purchase: PurchaseRecord): void {
  const { metrics, paymentsHistory, kpi } = vandrel;
  const { realPrice, paymentId, method, payload } = purchase;
  const context = readContext(purchase.context) ?? product.context;
  const payment = {
    productId: product.itemId,
    price: realPrice,
    textPrice: `${purchase.price} ${purchase.currency}`,
    paymentId,
    itemId: product.getBuyEventFromContext(),
    method,
    details: {
      context: contextForLog(context),
      environment: payload?.environment,
      storeUserId: payload?.storeUserId,
    },
  };
  if (!Number.isFinite(realPrice)) throwAsync(`Purchase error: invalid price - ${JSON.stringify(payment)}`);
  if (product.isSubscription()) {
    metrics.logEvent(vandrelEvents.SUBSCRIPTION_BOUGHT, payment);
    return;
  }
  metrics.logEvent(STATS.PAYMENTS, payment);
  connector.conversions.trackEvent(`buy_${product.itemId}`, {
    value: realPrice,
    loggers: ['adjust', 'metrics'],
  });
  logForExperiments(product, realPrice);
  paymentsHistory.addPayment(product);
  const parcelsOf = context?.type === 'supplies_sale' ? context.offer : undefined;
  noteBought(paymentId, context?.reward ?? product.reward ?? product.restoreReward, parcelsOf);
  kpi.logPurchase(realPrice);
}

function logForExperiments(product: Product, value: number): void {
  const { abExperiments, user } = vandrel;
  const payment = { value, productId: product.itemId };
  for (const days of LTV_DAYS.filter((days) => user.getDaysSinceRegistration() < days)) {
    abExperiments.allLogEvent(STATS.LTV + days, { ...payment, event: user.registered });
  }
  const itemId = product.getSpentEventFromContext({ compact: true })?.slice(0, LONGEST_AB_ITEM_ID) ?? '';
  abExperiments.allLogEvent(STATS.PAYMENTS, { ...payment, itemId });
  if (connector.social.isLoggedIn()) abExperiments.allLogEvent(`${STATS.PAYMENTS}_logged_in`, payment);
}

/** Nothing waits for the answer: what the store has not consumed comes back as a restore, and is consumed again. */
export function consumeWithEvents(purchase: PurchaseRecord, itemId: string): void {
  const { CONSUME_START, CONSUME_SUCCESS, CONSUME_FAILURE } = STATS.PRODUCT;
  const context = contextForLog(readContext(purchase.context));
  const log = (event: string) =>
    vandrel.metrics.logEvent(event, {
      productId: itemId,
      details: { paymentId: purchase.paymentId, context },
    });
  log(CONSUME_START);
  connector.payments.consumeCallback(purchase, (result) => log(result ? CONSUME_SUCCESS : CONSUME_FAILURE));
}

/** The id itself where the catalogue does not know it. */
export function toItemId(storeId: string): string {
  return connector.payments.getProduct(storeId)?.itemId ?? storeId;
}
