import { attempt } from '../../core/callbacks';
import { compactTime, expandTime, parseInterval, withoutFuture } from '../../core/intervals';
import { isObject } from '../../core/records';
import { readAs, type Shape, shape, type ValueOf } from '../../core/shapes';
import { TYPES } from '../../player/store/storageKeys';
import { KEPT_PAYMENTS } from '../../player/sync/boughtGoods';
import { registerSyncTable, storeTable } from '../../player/sync/SyncAdapters';
import { vandrel } from '../../vandrel';

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    paymentshistory: Payments;
  }
}

/** Three lists of one length, oldest first. In milliseconds and dollars; when stored, in compact time and cents. */
export interface Payments {
  ids: string[];
  time: number[];
  price: number[];
}

const MONTH_MS = parseInterval('1 month');
const SUBSCRIPTION_DOLLARS = 9.99;
/** Sums of prices are not exact. */
const TOLERANCE = 0.001;

/** When payments that lie ahead were first looked at, by their compact time. */
const FIRST_LOOKS = shape.table(shape.amount());

/** A list whose places count: a damaged item takes its default and stays in its place. */
function column<T>(item: Shape<T>) {
  return shape.optional(
    shape.list<T>({
      ...item,
      fits: () => true,
      take: (value, path, onDamage) => readAs(item, value, () => onDamage(path)),
    }),
  );
}

const OLD_PAYMENT = shape.record({
  time: shape.amount(0),
  productId: shape.record({ facebook: shape.text('') }),
});

const FIELDS = shape.record({
  ids: column(shape.text('')),
  time: column(shape.amount(0)),
  price: column(shape.amount(0)),
  payments: shape.optional(shape.list(OLD_PAYMENT)),
});

/** The oldest form is the bare list of `payments`. */
const RECORD: typeof FIELDS = {
  ...FIELDS,
  fits: isObject,
  take: (value, path, onDamage) =>
    FIELDS.take(Array.isArray(value) ? { payments: value } : value, path, onDamage),
};

/** The player's last payments, and what follows from them: whether and how much they pay. */
export class PaymentsHistory implements Payments {
  static readonly BRACKET_NONE = 0;
  static readonly BRACKET_WEAK = 1;
  static readonly BRACKET_MEDIUM = 2;
  static readonly BRACKET_WHALE = 3;
  static readonly BRACKET_BIGWHALE = 4;
  /** Dollars in a month, up to which each bracket reaches. */
  static readonly BRACKETS = [2.99, 9.99, 29.99, 99.99];
  static readonly STORAGE_LIMIT = KEPT_PAYMENTS;

  ids: string[] = [];
  time: number[] = [];
  price: number[] = [];
  /** Each under its owner's name; called after every change. */
  readonly onAddPaymentListeners: Record<string, () => void> = {};

  constructor() {
    this.load();
  }

  static classify({ price, time, subscription }: Payments & { subscription?: boolean }): number {
    const cutOff = Date.now() - MONTH_MS;
    let dollars = subscription ? SUBSCRIPTION_DOLLARS : 0;
    for (let index = time.length - 1; index >= 0 && time[index]! >= cutOff; index--)
      dollars += price[index] || 0;
    const bracket = PaymentsHistory.BRACKETS.findIndex((bound) => dollars < bound + TOLERANCE);
    return bracket < 0 ? PaymentsHistory.BRACKET_BIGWHALE : bracket;
  }

  /** The bracket of the last 30 days. */
  classify(): number {
    const { ids, price } = this;
    const time = this.listTimes();
    // Start-up asks before it has made the subscription.
    return PaymentsHistory.classify({ ids, time, price, subscription: vandrel.subscription?.isActive() });
  }

  isPayer(): boolean {
    return this.ids.length > 0;
  }

  getLastPaymentTime(): number | undefined {
    return this.listTimes()[this.time.length - 1];
  }

  /** Whoever has paid so many dollars within 30 days is a VIP for 30 days from the last of these payments. */
  getVipEnd(thresholdDollars: number): number | undefined {
    const { price } = this;
    const time = this.listTimes();
    const cutOff = Date.now() - MONTH_MS;
    let newest = time.length - 1;
    let dollars = 0;
    for (let oldest = newest; oldest >= 0 && time[oldest]! + MONTH_MS >= cutOff; oldest--) {
      dollars += price[oldest]!;
      while (time[newest]! - time[oldest]! > MONTH_MS) dollars -= price[newest--]!;
      if (time[newest]! < cutOff) break;
      if (dollars >= thresholdDollars) return time[newest]! + MONTH_MS;
    }
    return undefined;
  }

  /**
   * What was paid on a clock ahead of time would count until that day: it counts from the first look at it. Its own time
   * stays, since copies of the progress are matched by it, and it may be this clock that has gone back.
   */
  private listTimes(): number[] {
    const now = Date.now();
    if (!this.time.some((time) => time > now)) return this.time;
    const { dataLoader } = vandrel;
    const known = dataLoader.read(TYPES.PAYMENTS_AHEAD, FIRST_LOOKS);
    const looks: typeof known = {};
    const times = this.time.map((time) => {
      if (time <= now) return time;
      const minutes = compactTime(time);
      looks[minutes] = withoutFuture(known[minutes] ?? now);
      return looks[minutes];
    });
    if (JSON.stringify(looks) !== JSON.stringify(known)) dataLoader.save(TYPES.PAYMENTS_AHEAD, looks);
    return times;
  }

  checkAvailable(rule?: { forPayer?: unknown }): boolean {
    return !rule?.forPayer || this.isPayer();
  }

  addPayment(product: { itemId: string; priceUSD?: number }): void {
    this.enterPayment(product);
    this.tellListeners();
  }

  /** For a caller that has something to do before the player counts as one who pays more: it tells the listeners. */
  enterPayment({ itemId, priceUSD }: { itemId: string; priceUSD?: number }): void {
    this.ids.push(itemId);
    this.time.push(Date.now());
    this.price.push(priceUSD || 0);
    this.save();
  }

  // What is stored

  load(record?: unknown): void {
    const {
      ids,
      time = [],
      price,
      payments,
    } = record === undefined
      ? vandrel.dataLoader.read(TYPES.PAYMENTS_HISTORY, RECORD)
      : readAs(RECORD, record);
    if (payments) this.migrate(payments);
    else if (ids) {
      this.ids = ids;
      this.time = time.map((minutes) => expandTime(minutes));
      this.price = price?.map((cents) => cents / 100) ?? ids.map(findCataloguePrice);
      this.trim();
    }
  }

  save(isFromServer?: boolean): void {
    this.trim();
    storeTable('paymentshistory', TYPES.PAYMENTS_HISTORY, this.getInfo(), isFromServer);
  }

  getInfo(): Payments {
    return {
      time: this.time.map((time) => compactTime(time)),
      ids: [...this.ids],
      price: this.price.map((dollars) => Math.floor(dollars * 100)),
    };
  }

  updateInfo(record: unknown): void {
    let isDamaged = false;
    readAs(RECORD, record, () => (isDamaged = true));
    // The lists belong together: half of the server's and half of the device's would be neither.
    if (!record || isDamaged) return;
    this.load(record);
    this.save(true);
    this.tellListeners();
  }

  /** Keeps the newest. The lists end together, so one that is too short lacks its oldest. */
  trim(): void {
    this.ids = this.ids.slice(-PaymentsHistory.STORAGE_LIMIT);
    const align = (list: number[]) =>
      this.ids.map((_, index) => list[list.length - this.ids.length + index] ?? 0);
    this.time = align(this.time);
    this.price = align(this.price);
  }

  private migrate(payments: ValueOf<typeof OLD_PAYMENT>[]): void {
    const named = payments
      .map(({ time, productId }) => ({ time, id: productId.facebook.split('/').pop()! }))
      .filter(({ id }) => id);
    this.ids = named.map(({ id }) => connector.payments.getProduct(id)?.itemId ?? id);
    this.time = named.map(({ time }) => time);
    this.price = this.ids.map(findCataloguePrice);
    this.save();
  }

  /** A listener that fails must not keep a purchase from being delivered. */
  tellListeners(): void {
    for (const listener of Object.values(this.onAddPaymentListeners)) attempt(listener);
  }
}

function findCataloguePrice(itemId: string): number {
  return connector.payments.getProduct(itemId)?.priceUSD ?? 0;
}

registerSyncTable('paymentshistory', {
  blank: { ids: [], time: [], price: [] },
  getInfo: () => vandrel.paymentsHistory.getInfo(),
  updateInfo: (record) => vandrel.paymentsHistory.updateInfo(record),
});
