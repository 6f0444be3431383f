import { randomUUID } from 'node:crypto';
import { isExchangeRates } from '../../connector/payments/tables/exchangeRates';
import { isProductTable, listEntries } from '../../connector/payments/tables/products';
import type { PurchaseRecord } from '../../connector/payments/types';
import { Action, Choice, Listing } from '../controls';
import type { MakersServers } from './MakersServers';
import { ACCEPTED, type Request, route, type Service, showPage, succeed } from './Service';
import { FINISH_PAGE, WIDGET_PAGE } from './yooKassaPages';

/** What the player can do in the widget, and what the service and the widget then say. */
const OUTCOMES = {
  pay: { status: 'succeeded', purchaseState: 'success' },
  cancel: { status: 'canceled', purchaseState: 'cancel' },
  fail: { status: 'pending', purchaseState: 'fail' },
};
const OUTCOME_NAMES = ['pay', 'cancel', 'fail'] as const;
type Outcome = keyof typeof OUTCOMES;

const EMAIL = /^[^@\s]+@[^@\s]+\.[^@\s]+$/;
const OK = { code: 'ok' };

export interface CardPayment extends Pick<PurchaseRecord, 'userId' | 'productId' | 'price'> {
  paymentId: string;
  status: string;
  purchaseState?: string;
  /** How often the page has consumed it. */
  consumed: number;
}

/** Card payments: pending, then succeeded or canceled, then consumed. */
export function yooKassa(servers: MakersServers) {
  const ledger = servers.openStore<CardPayment>('yookassa');
  const outcome = new Choice('Next payment, without the widget', ['ask', ...OUTCOME_NAMES]);
  const email = new Choice('Email addresses are', ['taken', 'refused']);
  const listPayments = () => ledger.list().map(([, payment]) => payment);
  const getToken = (paymentId: string) => `confirm.${paymentId}`;

  /** In roubles, for a product that is sold. The page sends a price too, but it could name any. */
  function findPrice(productId: string, user: string): number | undefined {
    const { findFile, isTester } = servers.services.configuration;
    const products = findFile('quillery/products.json');
    const rates = findFile('common/exchangerates.json');
    if (!isProductTable(products) || !isExchangeRates(rates)) return undefined;
    const [, product] = listEntries(products).find(([itemId]) => itemId === productId) ?? [];
    const rate = rates.platformOverrides?.yookassa?.RUB ?? rates.exchangeRates.RUB;
    if (!product || !rate) return undefined;
    return isTester(user) ? 1 : Math.max(1, Math.floor(product.price * rate + 0.01));
  }

  function settle(payment: CardPayment | undefined, chosen: Outcome): void {
    if (payment?.status === 'pending') ledger.set(payment.paymentId, { ...payment, ...OUTCOMES[chosen] });
  }

  function findPaid(user: string, { json }: Request): CardPayment | undefined {
    const { paymentId, productId } = json<{ purchase: PurchaseRecord }>().purchase;
    const payment = ledger.get(String(paymentId));
    // Paid by this player, and for this product.
    const isMeant = payment?.userId === user && payment.productId === productId;
    return isMeant && payment.status === 'succeeded' ? payment : undefined;
  }

  return {
    title: 'YooKassa',
    controls: {
      outcome,
      email,
      settle: new Action('Settle the newest payment', { outcome: OUTCOME_NAMES }, (form) =>
        settle(listPayments().at(-1), form.outcome),
      ),
      payments: new Listing('Card payments', listPayments),
    },
    listPayments,
    routes: [
      route('POST /yookassapayments/create', (_parts, { json }) => {
        const body = json<{ purchase: PurchaseRecord; email?: string }>();
        if (email.get() === 'refused' || !EMAIL.test(body.email ?? '')) {
          return succeed({ error: 'invalid_request', parameter: 'receipt.customer.email' });
        }
        const { userId, productId } = body.purchase;
        const price = findPrice(productId, userId);
        if (price === undefined) return succeed({ error: 'unknown_product' });
        const paymentId = `card-${randomUUID()}`;
        const payment = { paymentId, userId, productId, price, status: 'pending', consumed: 0 };
        ledger.set(paymentId, payment);
        const chosen = outcome.get();
        if (chosen !== 'ask') settle(payment, chosen);
        return succeed({
          payment: { ...payment, confirmation: { confirmation_token: getToken(paymentId) } },
        });
      }),
      route('GET /yookassapayments/get/:id', ({ id }) => {
        const { price, status, purchaseState } = ledger.get(id) ?? {};
        return succeed(status ? { payment: { price, status, purchaseState } } : { error: 'not_found' });
      }),

      route('GET /res/yookassa/yookassa-widget.html', () => showPage(WIDGET_PAGE)),
      // In place of the payment service, which asks for real money. A real server believes that service alone.
      route('POST /yookassapayments/widget/:id', ({ id }, { json }) => {
        const told = json<{ token: string; outcome: Outcome }>();
        if (told.token !== getToken(id) || !OUTCOME_NAMES.includes(told.outcome))
          throw new Error('Not from its widget.');
        settle(ledger.get(id), told.outcome);
        return ACCEPTED;
      }),
      route('GET /yookassapayments/finish/:user', () => showPage(FINISH_PAGE)),

      route('POST /payments/validate/:source/:user', ({ user }, request) => {
        const payment = findPaid(user, request);
        return succeed(payment ? { ...OK, data: { paymentId: payment.paymentId } } : { code: 'not_paid' });
      }),
      route('POST /payments/consume/:source/:user', ({ user }, request) => {
        const payment = findPaid(user, request);
        if (!payment) return succeed({ code: 'not_paid' });
        ledger.set(payment.paymentId, { ...payment, consumed: payment.consumed + 1 });
        return succeed(OK);
      }),
      route('POST /payments/restore/:source/:user', ({ user }) => {
        const open = listPayments().find(
          ({ userId, status, consumed }) => userId === user && status === 'succeeded' && !consumed,
        );
        return succeed(open ? { productId: open.productId, paymentId: open.paymentId, payload: {} } : {});
      }),
    ],
  } satisfies Service;
}
