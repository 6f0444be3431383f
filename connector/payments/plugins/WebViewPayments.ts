import { ConnectorRestClient } from '../../core/ConnectorRestClient';
import { connector } from '../../core/connector';
import {
  CODE_CANCELLED,
  CODE_FAILED,
  CODE_PENDING,
  CODE_SUCCEED,
  PLUGIN_IDS,
  SOURCES,
  STATUS_CONNECTED,
  STATUS_DISCONNECTED,
} from '../../core/constants';
import { ERRORS } from '../../core/errors';
import type { StatusCallback } from '../../core/plugins/BasePlugin';
import { isRecord, isText, stringify } from '../../core/utils/values';
import { Payments, type PurchaseCallback, type TransactionsCallback } from '../Payments';
import type { LoadCallback } from '../PriceList';
import { nameForLog, readId } from '../paymentIds';
import type { CatalogEntry } from '../tables/products';
import type { PaymentCode, PluginProduct, PurchaseRecord, StoreProduct } from '../types';
import { getReceipt, type HostRecord, listRecords, nameByToken, readField, shortenId } from './hostRecords';

/** Channel of the host's events, whichever store it talks to. */
const CHANNEL = 'WebViewPayments';

const { ANDROID, AMAZON, GPG, IOS, MACOS, ONESTORE, RUSTORE } = SOURCES;

/** By platform: whose receipts the payments server is to check. */
const VALIDATORS = {
  [ANDROID]: 'google',
  [GPG]: 'google',
  [IOS]: 'apple',
  [MACOS]: 'apple',
  [AMAZON]: 'amazon',
};
const CONSUMING_HOSTS = [ANDROID, RUSTORE, AMAZON, IOS, MACOS, ONESTORE];
const RESTORING_HOSTS = [...CONSUMING_HOSTS, GPG];

const isApple = () => connector.platform.oneOf(IOS, MACOS);

type LoadKind = 'inapp' | 'subscription';

export interface StoreOptions {
  nativePluginName?: string;
  config?: { appId?: string };
}

/** The app store's billing. The host talks to the store, and the payments server checks each receipt. */
export class WebViewPayments extends Payments {
  readonly nativePluginName: string;
  readonly config: { appId?: string };
  /** Waits for the host's event: `connect` itself has no answer. */
  connectCallback?: (code: number) => void;

  constructor(
    pluginName: string = PLUGIN_IDS.IAP,
    { nativePluginName = 'PurchasesPlugin', config = {} }: StoreOptions = {},
  ) {
    super(pluginName);
    this.nativePluginName = nativePluginName;
    this.config = config;
  }

  static isAppropriate(): boolean {
    return connector.platform.oneOf(ANDROID, AMAZON, IOS, MACOS);
  }

  // The connection

  override onCreated(): void {
    super.onCreated();
    if (isApple()) return;
    connector.platform.subscribeNative(CHANNEL, (name, data) => this.onNativeEvent(name, data));
  }

  override onRemoved(): void {
    connector.platform.unsubscribeNative(CHANNEL);
  }

  override _connect(callback: StatusCallback): void {
    if (isApple()) {
      callback(STATUS_CONNECTED);
      return;
    }
    this.connectCallback = (code) => callback(code === CODE_SUCCEED ? STATUS_CONNECTED : STATUS_DISCONNECTED);
    connector.platform.callNative(`${this.nativePluginName}.connect`, { appId: this.config.appId });
  }

  onNativeEvent(name: string, data: unknown): void {
    if (name === 'updateConnected') this.onNativeConnected(isRecord(data) && Boolean(data.connected));
    if (name === 'requestRestore') connector._paymentsManager.restoreThrottled();
  }

  onNativeConnected(isConnected: boolean): void {
    console.log('WebViewPayments.onNativeConnected', isConnected);
    const callback = this.connectCallback;
    this.connectCallback = undefined;
    callback?.(isConnected ? CODE_SUCCEED : CODE_FAILED);
  }

  // Prices

  override getProductId(entry: CatalogEntry) {
    return entry.id?.[isApple() ? IOS : connector.info.source];
  }

  override getTextPrice(amount: number | string, code?: string): string {
    return super.getTextPrice(String(amount).includes('.') ? amount : `${amount}.00`, code);
  }

  /** The store alone decides in which currency it sells. */
  override setCurrency(): void {}

  override _loadProducts(callback: LoadCallback): void {
    const productIds = this.listProductIdsOfType('consumable').join(',');
    const nonConsumableProductIds = this.listProductIdsOfType('nonConsumable').join(',') || undefined;
    this.askPrices('loadProducts', { productIds, nonConsumableProductIds }, 'inapp', callback);
  }

  override _loadSubscriptions(callback: LoadCallback): void {
    if (!this.hasHostSubscriptions()) {
      super._loadSubscriptions(callback);
      return;
    }
    const productIds = this.listProductIdsOfType('subscription').join(',');
    this.askPrices('loadSubscriptions', { productIds }, 'subscription', callback);
  }

  private askPrices(method: string, options: object, kind: LoadKind, callback: LoadCallback): void {
    this.callHost(method, options, (code, data) => {
      const listed = listRecords(data.products);
      this.onLoadResult(code, kind, listed);
      callback(
        code,
        listed.map(({ productId }) => String(productId)),
      );
    });
  }

  onLoadResult(code: number, kind: LoadKind, listed: HostRecord[]): void {
    console.log(`WebViewPayments.onLoadResult code - ${code} type - ${kind}`);
    if (code !== CODE_SUCCEED) return;
    for (const told of listed) {
      const product = this.productsById.get(String(told.productId));
      if (product) this.takePrice(product, told);
    }
    this.takeCurrency(listed);
  }

  protected takePrice(product: PluginProduct, told: HostRecord): void {
    const currency = readId(told.price_currency_code) ?? product.currency;
    const price = this.readPrice(told, currency);
    if (price === undefined || Number.isNaN(price)) return;
    const textPrice = (isText(told.price) && told.price) || this.getTextPrice(price, currency);
    Object.assign(product, { price, currency, textPrice });
  }

  private readPrice(
    { price: text, price_amount_micros: micros }: HostRecord,
    currency: string,
  ): number | undefined {
    if (!connector.platform.oneOf(AMAZON)) return Math.round(Number(micros) / 1000) / 1000;
    const price = this.parseTextPrice(String(text), currency);
    if (price === undefined) this.trigger('stream:error', `Error parsing amazon price ${text}`);
    return price;
  }

  /** Roubles make the country Russia, upon which the manager replaces this plugin. */
  protected takeCurrency(listed: HostRecord[]): void {
    const currency = listed.map((told) => readId(told.price_currency_code)).find(Boolean);
    if (!currency) return;
    this.currency = currency;
    connector._countryManager.setCurrency(currency);
  }

  // Subscriptions

  /** Whether the host can be asked about them. */
  protected hasHostSubscriptions(): boolean {
    return !connector.platform.oneOf(AMAZON, ONESTORE);
  }

  override _loadSubscriptionsTokens(callback: (code: number) => void): void {
    if (!this.hasHostSubscriptions()) {
      callback(CODE_SUCCEED);
      return;
    }
    this.callHost('loadSubscriptionsTokens', undefined, (code, data) => {
      if (code === CODE_SUCCEED) this.addSubscriptionTokens(data.purchases);
      callback(code);
    });
  }

  addSubscriptionTokens(purchases: unknown, isRestoring?: boolean): void {
    if (!connector.platform.oneOf(ANDROID, IOS, MACOS)) return;
    const tokens = listRecords(purchases).flatMap((bought) => {
      const productId = readField(bought, 'productId') ?? '';
      const product = this.getProduct(productId);
      if (product?.type !== 'subscription') return [];
      const purchaseToken = readField(bought, 'purchaseToken');
      return {
        name: product.itemId,
        productId,
        purchaseToken,
        packageName: readField(bought, 'packageName'),
      };
    });
    if (tokens.length) this.trigger('subscriptionTokensLoaded', tokens, isRestoring);
  }

  override restoreCompletedTransactions(callback: TransactionsCallback): void {
    if (!connector._paymentsManager.isConnected()) {
      callback(CODE_FAILED);
      return;
    }
    this.callHost('restoreCompletedTransactions', undefined, (code, data) => {
      if (code !== CODE_SUCCEED) return callback(CODE_FAILED);
      callback(CODE_SUCCEED, listRecords(data.purchases));
      this.addSubscriptionTokens(data.purchases, true);
      if (isApple()) connector._paymentsManager.restore();
    });
  }

  // Purchases

  override canDeliverLate(): boolean {
    return !connector.platform.oneOf(AMAZON);
  }

  override isRestoreAvailable(): boolean {
    return super.isRestoreAvailable() && (!isApple() || (this.productsLoaded && this.subscriptionsLoaded));
  }

  /** Empty when the store names none: the payments server may then give one. */
  extractPaymentId(bought: HostRecord): string {
    const orderId = readField(bought, 'orderId');
    if (orderId) return shortenId(orderId);
    const token = readField(bought, 'purchaseToken');
    return token ? nameByToken(token) : '';
  }

  extractPayload(bought: HostRecord): Record<string, unknown> {
    // Other stores prove a payment with fields of their own, which only the payments server reads.
    if (!connector.platform.oneOf(ANDROID, GPG, ONESTORE)) return { ...bought };
    const receipt = getReceipt(bought);
    return {
      packageName: receipt.packageName,
      receipt: receipt.purchaseToken,
      event: receipt.purchaseTimeMillis ?? receipt.purchaseTime,
      purchaseState: bought.purchaseState,
    };
  }

  override purchase(product: StoreProduct, callback: PurchaseCallback): void {
    const { productId } = product;
    this.callHost('purchase', { productId, userId: connector.platform.getUserID() }, (code, data) => {
      if (code === CODE_CANCELLED) return callback(ERRORS.PURCHASE.CANCEL);
      if (code === CODE_PENDING) return callback(ERRORS.PURCHASE.PENDING, undefined, { error: 'pending' });
      if (code !== CODE_SUCCEED) return callback(ERRORS.PURCHASE.UNKNOWN, undefined, data);
      const bought = data.purchase;
      if (!isRecord(bought)) {
        this.trigger('stream:error', `WebViewPayments.purchase no nativePurchase productId: ${productId}`);
        return callback(ERRORS.PURCHASE.UNKNOWN);
      }
      const purchase = this.createPurchase(
        this.extractPaymentId(bought),
        product,
        this.extractPayload(bought),
      );
      this.addSubscriptionTokens(bought);
      callback(CODE_SUCCEED, purchase);
    });
  }

  override validate(purchase: PurchaseRecord, callback: PurchaseCallback): void {
    const [, platform] = Object.entries(VALIDATORS).find(([name]) => connector.platform.oneOf(name)) ?? [];
    if (!platform) {
      super.validate(purchase, callback);
      return;
    }
    const body = { purchase, version: 2, platform };
    this.askValidator('/purchasevalidator/validate', body, callback, (answer) => {
      if (answer.error) {
        const message = `WebViewPayments.validate ${platform} productId:${purchase.productId} ${stringify(answer.error)}`;
        this.trigger('stream:error', new Error(message));
        return callback(answer.transient === true ? CODE_CANCELLED : CODE_FAILED);
      }
      purchase.paymentId ??= findServersId(answer);
      console.log(`WebViewPayments.validate Success: ${nameForLog(purchase)}`);
      callback(CODE_SUCCEED, purchase);
    });
  }

  /** Silence and nonsense are no verdict: the purchase is neither given nor thrown away, but asked about again. */
  protected askValidator(
    path: string,
    body: object,
    callback: PurchaseCallback,
    judge: (answer: Record<string, unknown>) => void,
  ): void {
    const onFailure = () => {
      console.log('WebViewPayments.validate onError');
      callback(CODE_CANCELLED);
    };
    ConnectorRestClient.post(
      path,
      body,
      (answer) => (isRecord(answer) ? judge(answer) : onFailure()),
      onFailure,
    );
  }

  override restore(callback: PurchaseCallback): void {
    if (!connector.platform.oneOf(RESTORING_HOSTS)) {
      super.restore(callback);
      return;
    }
    const skip = (problem: string) => {
      this.trigger('stream:error', `WebViewPayments.restore ${problem}`);
      callback(CODE_FAILED);
    };
    this.callHost('restore', undefined, (code, { purchase: bought }) => {
      if (code !== CODE_SUCCEED) return callback(CODE_FAILED);
      if (!isRecord(bought)) return skip('no nativePurchase');
      const paymentId = this.extractPaymentId(bought);
      const productId = readField(bought, 'productId');
      const product = this.getProduct(productId);
      const told = `nativePurchase: ${nameForLog({ productId, paymentId })}`;
      if (!paymentId) return skip(`no paymentId ${told}`);
      if (!productId) return skip(`no productId ${told}`);
      if (!product) return skip(`no product for productId: ${productId} ${told}`);
      const purchase = this.createPurchase(paymentId, product, this.extractPayload(bought));
      console.log(`WebViewPayments.restore Success: ${nameForLog(purchase)}`);
      this.addSubscriptionTokens(bought);
      callback(CODE_SUCCEED, purchase);
    });
  }

  /** Waits for nothing: what the store fails to close it offers again, and the manager then closes it again. */
  override consume(
    { paymentId, productId, payload }: PurchaseRecord,
    callback: (code: PaymentCode) => void,
  ): void {
    const { platform } = connector;
    if (platform.oneOf(CONSUMING_HOSTS)) {
      console.log(`WebViewPayments.consume orderId=${paymentId} productId=${productId}`);
      const orderId = (platform.oneOf(AMAZON) && payload.receiptId) || paymentId;
      this.callHost('consumePurchase', { orderId, productId }, (code) =>
        console.log(`WebViewPayments.consume result code=${code} orderId=${paymentId}`),
      );
    }
    callback(CODE_SUCCEED);
  }

  private callHost(
    method: string,
    options: object | undefined,
    callback: (code: number, data: HostRecord) => void,
  ): void {
    connector.platform.callNative(`${this.nativePluginName}.${method}`, options, (code, data) =>
      callback(code, isRecord(data) ? data : {}),
    );
  }
}

/** Each store's validator names the payment in a field of its own. */
function findServersId(answer: Record<string, unknown>): string | undefined {
  const getOrderId = (part: unknown) => (isRecord(part) ? part.orderId : undefined);
  const { receipt, transaction_id, transactionId, purchaseId, order } = answer;
  const id = [getOrderId(receipt), transaction_id, transactionId, purchaseId, getOrderId(order)]
    .map(readId)
    .find(Boolean);
  return id && shortenId(id);
}
