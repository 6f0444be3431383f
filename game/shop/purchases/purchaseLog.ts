/** What is kept of a purchase, as money that the player has paid, and what the statistics hear of it. */
import type { PurchaseRecord } from '#connector';
import { attempt } from '../../core/callbacks';
import { throwAsync } from '../../core/errors';
import { vandrelEvents } from '../../core/vandrelEvents';
import { noteBought } from '../../player/sync/boughtGoods';
import { vandrel } from '../../vandrel';
import type { Product } from '../products/Product';
import { contextForLog, type PurchaseContext, readContext } from '../products/PurchaseContext';

const { STATS } = vandrelEvents;
const LTV_DAYS = [1, 3, 7, 30];
const LONGEST_AB_ITEM_ID = 40;

/** Fresh or restored. A subscription is no payment: it enters neither the history nor the sums. */
export function logPurchase(product: Product, purchase: PurchaseRecord): void {
  const { paymentsHistory } = vandrel;
  const context = readContext(purchase.context) ?? product.context;
  const isPayment = !product.isSubscription();
  // First what the player's goods hang on: whoever fails below must not cost them the record.
  if (isPayment) {
    paymentsHistory.enterPayment(product);
    const parcelsOf = context?.type === 'supplies_sale' ? context.offer : undefined;
    noteBought(purchase.paymentId, context?.reward ?? product.reward ?? product.restoreReward, parcelsOf);
  }
  attempt(() => tellStatistics(product, purchase, context));
  if (isPayment) paymentsHistory.tellListeners();
}

/** They count the payment under the class that the player was in before it. */
function tellStatistics(product: Product, purchase: PurchaseRecord, context?: PurchaseContext): void {
  const { metrics, kpi } = vandrel;
  const { realPrice, paymentId, method, payload } = purchase;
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
