import { ConnectorRestClient } from '../core/ConnectorRestClient';
import { connector } from '../core/connector';
import { CODE_FAILED, CODE_SUCCEED, SOURCES } from '../core/constants';
import { isRecord } from '../core/utils/values';
import { PriceList } from './PriceList';
import type {
  FailureDetails,
  PaymentCode,
  PluginProduct,
  PurchaseRecord,
  PurchaseState,
  StoreProduct,
  SubscriptionStatus,
} from './types';

export type PurchaseCallback = (
  code: PaymentCode,
  purchase?: PurchaseRecord,
  details?: FailureDetails,
) => void;
export type TransactionsCallback = (code?: number, purchases?: unknown[]) => void;

export interface PurchaseOptions {
  email?: string;
  /** The payment has its id, though the player has not paid yet. */
  onCreated?(purchase: PurchaseRecord): void;
}

/** Stores whose subscriptions the server can look up by token only. */
const TOKEN_SOURCES: string[] = [SOURCES.ANDROID, SOURCES.IOS, SOURCES.MACOS];

/** A way to sell the game's products. By itself it sells nothing: a store's plugin replaces these operations. */
export class Payments extends PriceList {
  static readonly ERROR_INVALID_EMAIL = 'INVALID_EMAIL';

  /** Set by the manager. */
  purchaseState?: PurchaseState;

  /** Answer of a plugin that knows better than the manager's list of platforms. */
  isSubscriptionsAvailable?(): boolean;

  setPurchaseState(state?: PurchaseState): void {
    this.purchaseState = state;
  }

  getPurchaseState(): PurchaseState | undefined {
    return this.purchaseState;
  }

  /** Gives one purchase that is paid and not consumed, of the player or of the guest who they were. */
  restore(callback: PurchaseCallback, _guestId?: string): void {
    callback(CODE_FAILED);
  }

  /** Asks the store for all that the account owns, where a store can tell. */
  restoreCompletedTransactions(callback: TransactionsCallback): void {
    callback();
  }

  consume(_purchase: PurchaseRecord, callback: (code: PaymentCode) => void): void {
    callback(CODE_SUCCEED);
  }

  purchase(_product: StoreProduct, callback: PurchaseCallback, _options?: PurchaseOptions): void {
    callback(CODE_FAILED);
  }

  /** `CODE_FAILED` rejects the purchase for good; `CODE_CANCELLED` means "not confirmed yet". */
  validate(purchase: PurchaseRecord, callback: PurchaseCallback): void {
    callback(CODE_SUCCEED, purchase);
  }

  getPriceToBePaid({ price }: { price: number }): number {
    return connector.config.debugMode || connector.platform.isTester() ? 1 : price;
  }

  createPurchase(
    paymentId: string | undefined,
    product: StoreProduct | PluginProduct,
    payload: Record<string, unknown> = {},
  ): PurchaseRecord {
    return {
      userId: String(connector.platform.getUserID()),
      productId: product.productId,
      source: connector.info.source,
      method: this.pluginName,
      price: this.getPriceToBePaid(product),
      realPrice: connector._paymentsManager.calcRealUSDPrice(product),
      currency: product.currency || 'USD',
      type: product.type,
      payload,
      ...(paymentId && { paymentId }),
    };
  }

  /** The call-back hears only of a verdict: whoever waits for it keeps what they knew. */
  getSubscriptionStatus(
    { tokens }: { tokens?: object },
    callback: (status: SubscriptionStatus) => void,
  ): void {
    const { source } = connector.info;
    if (TOKEN_SOURCES.includes(source) && !Object.keys(tokens ?? {}).length) return;
    if (source === SOURCES.OK && connector.platform.withTmpID()) return;
    ConnectorRestClient.post(`/subscriptions/get/${encodeUserId()}`, { source, tokens }, (answer) => {
      // An empty body is no verdict: taken for one, it would end a subscription that is paid for.
      if (isRecord(answer)) callback(answer);
    });
  }

  isRestoreAvailable(): boolean {
    return connector._paymentsManager.isConnected();
  }

  /** Whether a payment has the same id when it is bought and when it is restored. */
  isPaymentIdStable(): boolean {
    return true;
  }

  /** Whether the store may still complete a purchase that has failed here. */
  canDeliverLate(): boolean {
    return false;
  }

  /** Whether the payments server sells, and not a store: it then knows of every purchase by itself. */
  isServerValidated(): boolean {
    return false;
  }

  notifyActive(): void {}
}

/** The player, as a part of a path. */
export function encodeUserId(): string {
  return encodeURIComponent(String(connector.platform.getUserID()));
}
