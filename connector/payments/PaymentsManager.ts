import { connector } from '../core/connector';
import { STATUS_DISABLED } from '../core/constants';
import { ERRORS } from '../core/errors';
import { PaymentsDetector } from '../core/plugins/detectors';
import type { ManagerEvents } from '../core/plugins/events';
import { PluginsManager } from '../core/plugins/PluginsManager';
import { SimpleDataLoader } from '../core/storage/SimpleDataLoader';
import type { Payments } from './Payments';
import type {
  PaymentsEvents,
  PaymentsInfo,
  PurchaseRecord,
  PurchaseRequest,
  PurchaseResult,
  StoreProduct,
  SubscriptionStatus,
} from './types';

export interface PaymentsManagerEvents extends ManagerEvents, PaymentsEvents {}

/** Stands in until payments are built: it has no products and sells none, and every call-back hears so. */
export class PaymentsManager extends PluginsManager<Payments, PaymentsManagerEvents> {
  constructor() {
    super({ detector: PaymentsDetector });
  }

  initialize(): void {}

  getLocalizedCatalog(): StoreProduct[] {
    return [];
  }

  getLocalizedProduct(_id: string): StoreProduct | undefined {
    return undefined;
  }

  isAvailable(): boolean {
    return this.getStatus() !== STATUS_DISABLED;
  }

  isLoginRequired(): boolean {
    return false;
  }

  isEmailRequired(): boolean {
    return false;
  }

  isSubscriptionsAvailable(): boolean {
    return false;
  }

  purchase(request: PurchaseRequest, callback: (result?: PurchaseResult) => void): void {
    this.trigger('error:purchase', ERRORS.NOT_CONNECTED, request);
    callback();
  }

  consume(_purchase: PurchaseRecord, callback: (result?: PurchaseResult) => void): void {
    this.trigger('error:consume', ERRORS.NOT_CONNECTED);
    callback();
  }

  stopCurrentPurchase(): void {}

  /** What another device has bought stays with the player, though nothing can be bought here. */
  getInfo(): PaymentsInfo {
    const stored = connector.dataLoader.load<PaymentsInfo>(SimpleDataLoader.TYPES.PAYMENTS);
    return { pending: [], consumed: [], logged: [], ...stored };
  }

  updateInfo(info: PaymentsInfo): void {
    connector.dataLoader.save(SimpleDataLoader.TYPES.PAYMENTS, info);
  }

  getPaymentContext(purchase: PurchaseRecord): unknown {
    return purchase.context;
  }

  isPurchaseConsumed(purchase: PurchaseRecord): boolean {
    return this.getInfo().consumed.includes(purchase.paymentId ?? '');
  }

  getPurchaseState(): 'purchase' | 'validate' | undefined {
    return undefined;
  }

  loadProductsThrottled(): void {}

  restore(callback: (purchase?: PurchaseRecord) => void): void {
    callback();
  }

  restoreCompletedTransactions(callback: () => void): void {
    callback();
  }

  getTextPrice(price: number): string {
    return `$${price}`;
  }

  canDeliverLate(): boolean {
    return false;
  }

  convertPrice(priceUSD: number): number {
    return priceUSD;
  }

  getExchangeRate(): number {
    return 1;
  }

  isVirtualCurrency(): boolean {
    return false;
  }

  getSubscriptionStatus(_data: { tokens: object }, callback: (status: SubscriptionStatus) => void): void {
    callback({ error: ERRORS.NOT_CONNECTED });
  }

  notifyActive(): void {
    this.getPlugin()?.notifyActive();
  }
}
