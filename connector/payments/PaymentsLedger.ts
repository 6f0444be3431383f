import { connector } from '../core/connector';
import { SimpleDataLoader } from '../core/storage/SimpleDataLoader';
import { isRecord, isText, parseInterval } from '../core/utils/values';
import type { Payments } from './Payments';
import { PaymentsCatalog } from './PaymentsCatalog';
import { findFinalId, readId } from './paymentIds';
import { reportRevenue } from './reports';
import type {
  PaymentsInfo,
  PendingMatch,
  PendingPurchaseContext,
  PendingSummary,
  PurchaseRecord,
} from './types';

const MINUTE_MS = 60_000;

/** Second link of `PaymentsManager`: all that outlives the app. What was begun, what is consumed, what is counted. */
export class PaymentsLedger extends PaymentsCatalog {
  static readonly PENDING_STORAGE_LIMIT = 30;
  static readonly PENDING_LIFETIME = '30 days';
  static readonly CONSUMED_STORAGE_LIMIT = 30;
  static readonly LOGGED_STORAGE_LIMIT = 30;

  /** All oldest first. They are cut only when they are written. */
  pending: PendingPurchaseContext[] = [];
  consumed: string[] = [];
  logged: string[] = [];

  // The stored record, which is also the sync table "payments"

  load(): void {
    const stored = connector.dataLoader.read(SimpleDataLoader.TYPES.PAYMENTS, isRecord);
    if (stored) this.updateInfo(stored);
  }

  save(noSync?: boolean): void {
    connector.dataLoader.save(SimpleDataLoader.TYPES.PAYMENTS, this.getInfo());
    if (!noSync) connector.synchronizer.addSendTask('payments');
  }

  getInfo(): PaymentsInfo {
    return {
      pending: this.pending.slice(-PaymentsLedger.PENDING_STORAGE_LIMIT),
      consumed: this.consumed.slice(-PaymentsLedger.CONSUMED_STORAGE_LIMIT),
      logged: this.logged.slice(-PaymentsLedger.LOGGED_STORAGE_LIMIT),
    };
  }

  /** Item by item: one damaged entry must not make a consumed purchase look new. */
  updateInfo(info?: unknown): void {
    const record = isRecord(info) ? info : {};
    this.pending = this.freshPending(toList(record.pending));
    this.consumed = toList(record.consumed).flatMap((id) => readId(id) ?? []);
    this.logged = toList(record.logged).flatMap((id) => readId(id) ?? []);
    this.save(true);
  }

  freshPending(list: unknown[]): PendingPurchaseContext[] {
    const now = Date.now();
    const expiredTime = now - parseInterval(PaymentsLedger.PENDING_LIFETIME);
    return list
      .filter(isRecord)
      .flatMap(
        ({ productId, context, time: storedTime, method, paymentId, guestId, isAwaited, isRefused }) => {
          const time = Number(storedTime) || now;
          if (!isText(productId) || time <= expiredTime) return [];
          return {
            productId,
            context,
            time,
            method: readId(method),
            paymentId: readId(paymentId),
            guestId: readId(guestId),
            ...(isAwaited === true && { isAwaited }),
            ...(isRefused === true && { isRefused }),
          };
        },
      );
  }

  // Pending contexts: how a purchase that comes late finds out what it was for

  savePendingPurchaseContext(productId: string, context: unknown): PendingPurchaseContext {
    const { platform } = connector;
    const isGuest = platform.withTmpID() || platform.withDeviceID();
    const guestId = isGuest ? platform.getUserID() : undefined;
    const entry = { productId, context, time: Date.now(), method: this.getName(), guestId };
    this.pending.push(entry);
    this.save();
    return entry;
  }

  attachPendingPaymentId(entry: PendingPurchaseContext, purchase?: PurchaseRecord): void {
    const paymentId = purchase && findFinalId(purchase);
    if (!paymentId || paymentId === entry.paymentId) return;
    entry.paymentId = paymentId;
    this.keepPending(entry);
  }

  /**
   * Sellers share products, and a store refuses to sell one again while its last payment is open. As the newest entry,
   * the refused attempt would decide what that payment buys.
   */
  noteRefused(entry: PendingPurchaseContext): void {
    entry.isRefused = true;
    this.keepPending(entry);
  }

  noteAwaited(entry: PendingPurchaseContext): void {
    entry.isAwaited = true;
    this.keepPending(entry);
  }

  /** Stores what has changed in an entry, though the server's copy may have replaced the list meanwhile. */
  private keepPending(entry: PendingPurchaseContext): void {
    if (!this.pending.includes(entry) && !this.isConsumed(entry.paymentId)) {
      const isItsCopy = ({ productId, time }: PendingPurchaseContext) =>
        productId === entry.productId && time === entry.time;
      this.pending = [...this.pending.filter((other) => !isItsCopy(other)), entry];
    }
    this.save();
  }

  /**
   * The entry of its payment id, or else its product's newest that belongs to no other payment. One whose payment the store
   * has announced comes first: until it is paid the store sells the product to no later one. Those that the store has
   * refused come last: such a payment may still go through, but seldom does.
   */
  indexOfPendingPurchaseContext(purchase: PurchaseRecord): number {
    const paymentId = findFinalId(purchase);
    let byProduct = -1;
    for (let index = this.pending.length - 1; index >= 0; index--) {
      const entry = this.pending[index]!;
      if (paymentId && entry.paymentId === paymentId) return index;
      const isBound = entry.paymentId && paymentId && this.plugin.isPaymentIdStable();
      const isOfStore = !entry.method || !purchase.method || entry.method === purchase.method;
      if (entry.productId !== purchase.productId || isBound || !isOfStore) continue;
      if (byProduct < 0 || rank(entry) > rank(this.pending[byProduct]!)) byProduct = index;
    }
    return byProduct;
  }

  findPendingPurchaseContext(purchase: PurchaseRecord): PendingPurchaseContext | undefined {
    return this.pending[this.indexOfPendingPurchaseContext(purchase)];
  }

  /** Guests who have begun a purchase there: its payment stays theirs when they sign in. */
  protected listFormerGuests({ pluginName }: Payments): string[] {
    const begun = this.pending.filter(({ method }) => method === pluginName);
    const ids = new Set(begun.flatMap(({ guestId }) => guestId ?? []));
    ids.delete(String(connector.platform.getUserID()));
    return [...ids];
  }

  /** Those that were left by a change of country while a purchase was open there. */
  protected listFormerStores(): Payments[] {
    const open = this.pending.filter(
      ({ method, isRefused, paymentId }) =>
        method && method !== this.getName() && !isRefused && !this.isConsumed(paymentId),
    );
    return [...new Set(open.map(({ method }) => method!))].flatMap(
      (method) => this.formerStores.open(method) ?? [],
    );
  }

  removePendingPurchaseContext(purchase: PurchaseRecord): void {
    const index = this.indexOfPendingPurchaseContext(purchase);
    if (index < 0) return;
    this.pending.splice(index, 1);
    this.save();
  }

  getPaymentContext(purchase: PurchaseRecord): unknown {
    return purchase.context ?? this.findPendingPurchaseContext(purchase)?.context;
  }

  describePendingMatch(purchase: PurchaseRecord): PendingMatch {
    const entry = this.findPendingPurchaseContext(purchase);
    const isById = entry?.paymentId !== undefined && entry.paymentId === findFinalId(purchase);
    const choices = this.pending.filter(({ productId }) => productId === purchase.productId).reverse();
    const unconsumed = choices.find(({ paymentId }) => !this.isConsumed(paymentId));
    return {
      by: isById ? 'id' : entry ? 'product' : 'none',
      entry: entry && summarize(entry),
      choices: choices.length,
      choiceTypes: choices.map((choice) => summarize(choice).type ?? 'no_context'),
      unconsumed: unconsumed && unconsumed !== entry ? summarize(unconsumed) : undefined,
    };
  }

  // Consumed and counted payments

  isConsumed(paymentId?: string): boolean {
    return paymentId !== undefined && this.consumed.includes(paymentId);
  }

  isPurchaseConsumed(purchase: PurchaseRecord): boolean {
    return this.isConsumed(purchase.paymentId);
  }

  protected markConsumed(purchase: PurchaseRecord): void {
    if (!purchase.paymentId || this.isPurchaseConsumed(purchase)) return;
    // The id first: a record that has lost the context but lacks the id would deliver the purchase again.
    this.consumed.push(purchase.paymentId);
    this.save();
    this.removePendingPurchaseContext(purchase);
  }

  /** Counts the revenue, once for each payment id. */
  logPurchase(purchase: PurchaseRecord): void {
    const { paymentId } = purchase;
    const product = this.getLocalizedProduct(purchase.productId);
    if (!product || (paymentId && this.logged.includes(paymentId))) return;
    reportRevenue(product, purchase);
    if (!paymentId) return;
    this.logged.push(paymentId);
    this.save();
  }
}

function rank({ isAwaited, isRefused }: PendingPurchaseContext): number {
  if (isRefused) return 0;
  return isAwaited ? 2 : 1;
}

function toList(value: unknown): unknown[] {
  return Array.isArray(value) ? value : [];
}

function summarize({ context, paymentId, time }: PendingPurchaseContext): PendingSummary {
  const type = isRecord(context) && isText(context.type) ? context.type : undefined;
  return { type, paymentId, age: Math.round((Date.now() - time) / MINUTE_MS) };
}
