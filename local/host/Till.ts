import { CODE_CANCELLED, CODE_PENDING } from '../../connector/core/constants';
import { findListedProduct } from '../catalogue';
import { Action, Choice, Listing } from '../controls';
import type { Store } from '../Store';
import {
  type Answer,
  FAILED,
  type HostMethod,
  type LateAnswer,
  LONGEST_WAIT_MS,
  SUCCEEDED,
} from './HostPlugin';
import type { PhoneHost, Reaction } from './PhoneHost';

declare module './HostPlugin' {
  interface HostEvents {
    'WebViewPayments.updateConnected': { connected: boolean };
    'WebViewPayments.requestRestore': undefined;
  }
}

const PENDING_MS = 60_000;
const OWNED = 'The account has this product already.';
const BUTTONS = { pay: 'Pay', cancel: 'Cancel', pending: 'Pay in a minute', fail: 'Decline the card' };

/** What the page gets of a purchase that was paid. */
const DELIVERIES = {
  'at once': [{}],
  'after 4 minutes': [{ delayMs: 240_000 }],
  twice: [{}, { delayMs: 500 }],
  unreadable: [{ text: '{"purchase":' }],
  never: [],
} satisfies Record<string, Reaction[]>;

export interface Order {
  orderId: string;
  productId: string;
  /** Ahead while the payment is pending. */
  paidAt: number;
  /** How often the page has consumed it. */
  consumed: number;
  /** Paid with a promotion code. The page is told of no order id then. */
  isRedeemed?: boolean;
}

/** In what one store differs from another. */
export interface Brand {
  /** Name of its host plugin, and of its stores on the phone. */
  plugin: string;
  title: string;
  orderPrefix: string;
  /** The text on the sheet, and the fields that tell it to the page. */
  quote(priceUSD: number): { text: string; fields: object };
  describe(order: Order): object;
}

/** An app store that sells for play money. Its orders belong to the phone's account, so they outlive page and app. */
export class Till {
  readonly controls;
  readonly methods: Record<string, HostMethod>;
  private readonly orders: Store<Order>;
  /** What is bought for good, and known to this installation. */
  private readonly installed: Store<true>;
  private timer?: ReturnType<typeof setTimeout>;
  private awaitedAt?: number;

  constructor(
    private readonly phone: PhoneHost,
    private readonly brand: Brand,
  ) {
    this.orders = phone.openStore(`${brand.plugin}-orders`);
    this.installed = phone.openStore(`${brand.plugin}-installed`, { endsWithApp: true });
    this.controls = {
      connection: new Choice('Connection', ['works', 'fails', 'no answer']),
      outcome: new Choice('Next purchase', ['ask', 'pay', 'cancel', 'pending', 'fail']),
      answer: new Choice('Answer to a payment', [
        'at once',
        'after 4 minutes',
        'twice',
        'unreadable',
        'never',
      ]),
      settle: new Action('Settle pending payments', {}, () => this.settle()),
      plant: new Action('Pay outside of the game', { productId: 'text' }, ({ productId }) => {
        this.sellOutside(productId);
      }),
      orders: new Listing('Orders', () => this.listOrders()),
    };
    const methods: Record<string, HostMethod> = {
      connect: () => this.connect(),
      loadProducts: ({ productIds, nonConsumableProductIds }) =>
        this.quote(`${productIds},${nonConsumableProductIds}`),
      loadSubscriptions: ({ productIds }) => this.quote(String(productIds)),
      loadSubscriptionsTokens: () => this.tellOwned(['subscription']),
      restoreCompletedTransactions: () => this.tellOwned(['subscription', 'nonConsumable']),
      purchase: ({ productId }) => this.sell(String(productId)),
      restore: () => this.restore(),
      consumePurchase: ({ orderId, productId }) => this.consume(String(orderId), productId),
    };
    this.methods = Object.fromEntries(
      Object.entries(methods).map(([name, run]) => [`${brand.plugin}.${name}`, run]),
    );
  }

  /** Oldest first. */
  listOrders(): Order[] {
    return this.orders.list().map(([, order]) => order);
  }

  /** In the store's own app. */
  sellOutside(productId: string, isRedeemed = false): void {
    if (isRedeemed && this.isOwned(productId)) throw new Error(OWNED);
    const order = this.addOrder(productId);
    if (isRedeemed) this.orders.set(order.orderId, { ...order, isRedeemed });
    this.phone.send('WebViewPayments.requestRestore');
  }

  /** Tells the page when the awaited payment has come through, and waits for the next. */
  watchPending(): void {
    const now = Date.now();
    if (this.awaitedAt && this.awaitedAt <= now) this.phone.send('WebViewPayments.requestRestore');
    clearTimeout(this.timer);
    this.awaitedAt = this.listOrders().find(({ paidAt }) => paidAt > now)?.paidAt;
    if (!this.awaitedAt) return;
    const waitMs = Math.min(this.awaitedAt - now, LONGEST_WAIT_MS);
    this.timer = setTimeout(() => this.watchPending(), waitMs);
  }

  private connect(): Answer {
    const connection = this.controls.connection.get();
    if (connection !== 'no answer')
      this.phone.send('WebViewPayments.updateConnected', { connected: connection === 'works' });
    return SUCCEEDED;
  }

  private quote(productIds: string): Answer {
    const products = productIds.split(',').flatMap((productId) => {
      const listed = findListedProduct(productId);
      return listed ? { productId, ...this.brand.quote(listed.price).fields } : [];
    });
    return { data: { products } };
  }

  private sell(productId: string): Answer | LateAnswer {
    const listed = findListedProduct(productId);
    if (!listed) return refuse('item_unavailable', 'The store does not know this product.');
    if (this.isOwned(productId)) return refuse('item_already_owned', OWNED);

    const price = this.brand.quote(listed.price).text + (listed.period ? ` for ${listed.period}` : '');
    const sheet = {
      look: 'dialog',
      title: `${listed.title?.en} · ${price}`,
      text: `${this.brand.title}, ${this.phone.account.name}’s account\nPlay money: nothing is charged.`,
      buttons: BUTTONS,
      back: 'cancel',
      isFullScreen: true,
      outcome: this.controls.outcome.get(),
    } as const;
    return (reply) =>
      this.phone.sheets.show(sheet, (button) => {
        if (button === 'cancel') return reply({ code: CODE_CANCELLED });
        if (button === 'fail') return reply(refuse('payment_declined', 'The card was declined.'));
        const order = this.addOrder(productId, button === 'pending' ? PENDING_MS : 0);
        if (button === 'pending') return reply({ code: CODE_PENDING });
        const data = { purchase: this.brand.describe(order) };
        for (const delivery of DELIVERIES[this.controls.answer.get()]) reply({ data, ...delivery });
      });
  }

  private isOwned(productId: string): boolean {
    const isForGood = findListedProduct(productId)?.type === 'nonConsumable';
    return this.listOrders().some((order) => order.productId === productId && (isForGood || !order.consumed));
  }

  private addOrder(productId: string, pendingMs = 0): Order {
    // The time keeps the ids of a wiped phone apart from those that the servers have seen.
    const number = String(this.listOrders().length + 1).padStart(4, '0');
    const orderId = `${this.brand.orderPrefix}.${number}-${this.phone.account.userId.slice(-10)}-${Date.now()}`;
    const order = { orderId, productId, paidAt: Date.now() + pendingMs, consumed: 0 };
    this.orders.set(orderId, order);
    this.watchPending();
    return order;
  }

  private settle(): void {
    const now = Date.now();
    for (const order of this.listOrders())
      if (order.paidAt > now) this.orders.set(order.orderId, { ...order, paidAt: now });
    this.awaitedAt = now;
    this.watchPending();
  }

  private restore(): Answer {
    const order = this.listOpen()[0];
    return order ? { data: { purchase: this.brand.describe(order) } } : FAILED;
  }

  private consume(toldId: string, toldProduct: unknown): Answer {
    const isMeant = ({ isRedeemed, productId }: Order) => isRedeemed && productId === toldProduct;
    const order = this.orders.get(toldId) ?? this.listOpen().find(isMeant);
    if (!order) return FAILED;
    const { orderId, productId, consumed } = order;
    this.orders.set(orderId, { ...order, consumed: consumed + 1 });
    if (findListedProduct(productId)?.type === 'nonConsumable') this.installed.set(orderId, true);
    return SUCCEEDED;
  }

  /** The newest order of each such product. */
  private tellOwned(types: unknown[]): Answer {
    const owned = this.listPaid().filter(({ productId }) =>
      types.includes(findListedProduct(productId)?.type),
    );
    const newest = new Map(owned.map((order) => [order.productId, order]));
    return { data: { purchases: [...newest.values()].map((order) => this.brand.describe(order)) } };
  }

  /** What was bought for good is offered once more to each new installation. */
  private listOpen(): Order[] {
    const isForGood = ({ productId }: Order) => findListedProduct(productId)?.type === 'nonConsumable';
    return this.listPaid().filter(
      (order) => !order.consumed || (isForGood(order) && !this.installed.get(order.orderId)),
    );
  }

  private listPaid(): Order[] {
    return this.listOrders().filter(({ paidAt }) => paidAt <= Date.now());
  }
}

function refuse(error: string, message: string): Answer {
  return { ...FAILED, data: { error, message } };
}

/** What a store's plugin of the phone has of its till. */
export function openTill(phone: PhoneHost, brand: Brand) {
  const till = new Till(phone, brand);
  const watch = () => till.watchPending();
  const { controls, methods } = till;
  return {
    title: brand.title,
    controls,
    methods,
    onStart: watch,
    onClockMoved: watch,
    listOrders: () => till.listOrders(),
    sellOutside: till.sellOutside.bind(till),
  };
}
