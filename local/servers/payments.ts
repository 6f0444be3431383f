import type { PurchaseRecord } from '../../connector/payments/types';
import { Choice, Journal, Listing } from '../controls';
import type { MakersServers } from './MakersServers';
import { ACCEPTED, type Request, route, type Service, succeed } from './Service';

/** A consumed purchase, and how often the page has told of it. */
interface Booking extends Pick<PurchaseRecord, 'paymentId' | 'productId' | 'price' | 'currency' | 'state'> {
  user: string;
  times: number;
}

/** Checks the receipts of both app stores, and keeps the books of what they have sold. */
export function payments(servers: MakersServers) {
  const books = servers.openStore<Booking>('payments');
  const verdict = new Choice('Receipts are', ['valid', 'rejected', 'not known yet']);
  const validations = new Journal<string>('Receipts seen');
  const listBookings = () => books.list().map(([, booking]) => booking);

  /** The local phone's proofs are a word, the product and the order's id, with points between them. */
  function judge({ json }: Request, proofField: string) {
    const { purchase } = json<{ purchase: PurchaseRecord }>();
    const [, productId, orderId] = /^\w+\.(\w+)\.(.+)/.exec(String(purchase.payload[proofField])) ?? [];
    // A receipt proves one payment, for one product.
    const found = orderId && productId === purchase.productId ? verdict.get() : 'rejected';
    validations.add(`${orderId} ${purchase.productId}: ${found}`);
    return { orderId, found };
  }

  return {
    title: 'Payments',
    controls: { verdict, validations, books: new Listing('Consumed purchases', listBookings) },
    listBookings,
    routes: [
      route('POST /purchasevalidator/validate', (_parts, request) => {
        const { orderId, found } = judge(request, 'receipt');
        if (found === 'valid') return succeed({ order: { orderId } });
        return succeed(
          found === 'rejected' ? { error: 'invalid receipt' } : { error: 'store is busy', transient: true },
        );
      }),
      route('POST /rustorepayments/validate', (_parts, request) => {
        const { found } = judge(request, 'invoiceId');
        // Every error that this path answers is final, so "not yet" has to be a status.
        if (found === 'not known yet') return { status: 503, body: 'store is busy' };
        return succeed(found === 'valid' ? { code: 'OK' } : { error: 'invalid invoice' });
      }),
      route('POST /payments/add/:source/:user', ({ user }, { json }) => {
        const { paymentId, productId, price, currency, state } = json<{ purchase: PurchaseRecord }>()
          .purchase;
        const known = books.get(String(paymentId));
        const booking = known ?? { user, paymentId, productId, price, currency, state, times: 0 };
        books.set(String(paymentId), { ...booking, times: booking.times + 1 });
        return ACCEPTED;
      }),
    ],
  } satisfies Service;
}
