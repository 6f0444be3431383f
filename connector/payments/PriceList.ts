import { connector } from '../core/connector';
import { CODE_FAILED, CODE_SUCCEED, SOURCES, STATUS_CONNECTED, type Status } from '../core/constants';
import { BasePlugin, type PluginOptions } from '../core/plugins/BasePlugin';
import type { PluginEvents } from '../core/plugins/events';
import { isText } from '../core/utils/values';
import { EVENTS } from '../metrics/events';
import { parseTextPrice, THREE_DECIMAL_CURRENCIES } from './parseTextPrice';
import { type CatalogEntry, listEntries, type ProductTable } from './tables/products';
import type { CatalogEvents, PluginProduct, ProductType } from './types';

/** With the store ids that the store knows. */
export type LoadCallback = (code: number, productIds?: string[]) => void;

interface PriceListEvents extends PluginEvents, CatalogEvents {
  productsFailed: [];
}

const ONE_TIME_TYPES: ProductType[] = ['consumable', 'nonConsumable'];
const SIGN_FIRST_CURRENCIES = ['USD', 'GBP', 'CNY', 'SGD', 'KRW', 'TWD'];

/** The half of a payments plugin that knows what is sold and for how much: by the table, until the store has told. */
export class PriceList extends BasePlugin<PriceListEvents> {
  static readonly CURRENCY_SIGNS: Record<string, string> = {
    USD: '$',
    EUR: '€',
    GBP: '£',
    RUB: '₽',
    CNY: '￥',
    SGD: 'S$',
    KRW: '₩',
    TWD: 'NT$',
    PLN: 'zł',
    MLK: 'млк',
    FM: 'ФМ',
  };
  static readonly THREE_DECIMAL_CURRENCIES = THREE_DECIMAL_CURRENCIES;
  static readonly MISSING_PRODUCTS_LOAD_ATTEMPTS = 2;

  currency = this.getDefaultCurrency();
  /** By item id, and by store id. */
  products = new Map<string, PluginProduct>();
  productsById = new Map<string, PluginProduct>();
  /** Since the last connect. */
  productsLoaded = false;
  subscriptionsLoaded = false;
  subscriptionsTokensLoaded = false;
  /** Lists of the store that were refused since the last connect, because products were missing. */
  missingProductsLoadAttempt = 0;

  constructor(pluginName: string, options?: PluginOptions) {
    super('payments', pluginName, options);
    if (globalThis.CONNECTOR_PRODUCTS) this.createProducts(globalThis.CONNECTOR_PRODUCTS);
  }

  override onStatusChanged(status: Status): void {
    if (status === STATUS_CONNECTED) return;
    this.productsLoaded = false;
    this.missingProductsLoadAttempt = 0;
  }

  // The catalogue

  createProducts(table: ProductTable): void {
    const made = listEntries(table).flatMap(([itemId, entry]) => this.createProduct(itemId, entry) ?? []);
    this.products = new Map(made.map((product) => [product.itemId, product]));
    this.productsById = new Map(made.map((product) => [product.productId, product]));
  }

  createProduct(itemId: string, entry: CatalogEntry): PluginProduct | undefined {
    const storeId = this.getProductId(entry);
    if (storeId === null) return undefined;
    const { type = 'consumable', title = {}, description = {}, image, trial, period, currencyImage } = entry;
    return {
      itemId,
      productId: String(storeId ?? itemId),
      type,
      title,
      description,
      image: isText(image) ? image : undefined,
      priceUSD: entry.price,
      ...this.quote(entry.price),
      ...(type === 'subscription' && { trial, period }),
      ...(isText(currencyImage) && { currencyImage }),
    };
  }

  /** Null where the product is not sold, undefined where its item id serves. Runs before a subclass has its fields. */
  getProductId(_entry: CatalogEntry): string | number | null | undefined {
    return undefined;
  }

  /** By item id or store id. */
  getProduct(key = ''): PluginProduct | undefined {
    return this.products.get(key) ?? this.productsById.get(key);
  }

  listProducts(): PluginProduct[] {
    return [...this.products.values()];
  }

  listProductIdsOfType(types: ProductType | ProductType[]): string[] {
    const wanted = [types].flat();
    return this.listProducts()
      .filter(({ type }) => wanted.includes(type))
      .map(({ productId }) => productId);
  }

  // Prices

  getDefaultCurrency(): string {
    return 'USD';
  }

  isVirtualCurrency(): boolean {
    return CONNECTOR_EXCHANGE_RATES.virtualExchangeRates?.[this.currency] !== undefined;
  }

  /** 1 for a store's currency that the table lacks. */
  getExchangeRate(): number {
    const { exchangeRates, platformOverrides, virtualExchangeRates } = CONNECTOR_EXCHANGE_RATES;
    const { currency } = this;
    return (
      virtualExchangeRates?.[currency] ??
      platformOverrides?.[this.pluginName]?.[currency] ??
      exchangeRates[currency] ??
      1
    );
  }

  /** In whole units, unless the currency is worth a dollar. */
  convertPrice(priceUSD: number): number {
    const rate = this.getExchangeRate();
    return rate === 1 ? priceUSD : Math.max(1, Math.floor(priceUSD * rate + 0.01));
  }

  getTextPrice(amount: number | string, code = this.currency): string {
    const sign = PriceList.CURRENCY_SIGNS[code] ?? code;
    return SIGN_FIRST_CURRENCIES.includes(this.currency) ? `${sign}${amount}` : `${amount} ${sign}`;
  }

  parseTextPrice(text: string, code?: string): number | undefined {
    return parseTextPrice(text, code);
  }

  /** Takes the currency of the player's profile. Prices from the store stay: they are what the player will pay. */
  setCurrency(code: string): void {
    const { exchangeRates, virtualExchangeRates } = CONNECTOR_EXCHANGE_RATES;
    const isKnown = typeof (exchangeRates[code] ?? virtualExchangeRates?.[code]) === 'number';
    if (!isKnown || code === this.currency || this.productsLoaded) return;
    this.currency = code;
    for (const product of this.products.values()) Object.assign(product, this.quote(product.priceUSD));
  }

  private quote(priceUSD: number) {
    const price = this.convertPrice(priceUSD);
    return { price, currency: this.currency, textPrice: this.getTextPrice(price) };
  }

  // What the store says

  loadProducts(callback: (code: number) => void): void {
    if (this.productsLoaded) {
      callback(CODE_SUCCEED);
      return;
    }
    this._loadProducts((code, productIds = []) => {
      if (code !== CODE_SUCCEED || !productIds.length || !this.admitProducts(productIds)) {
        callback(CODE_FAILED);
        this.trigger('productsFailed');
        return;
      }
      this.productsLoaded = true;
      this.verifyLoadedProducts(productIds);
      this.trigger('productsLoaded');
      callback(code);
    });
  }

  /** Two portals may list only a part of their products, and are asked again before that is believed. */
  private admitProducts(productIds: string[]): boolean {
    if (!connector.platform.oneOf(SOURCES.INSTANT, SOURCES.SAMSUNG)) return true;
    const attempts = this.missingProductsLoadAttempt;
    if (!this._getMissingProducts(ONE_TIME_TYPES, productIds).length) {
      if (attempts) connector.metrics.logEvent(EVENTS.STATS.PAYMENTS_MISSING_PRODUCTS_RECOVERED + attempts);
      return true;
    }
    if (attempts >= PriceList.MISSING_PRODUCTS_LOAD_ATTEMPTS) return true;
    this.missingProductsLoadAttempt++;
    return false;
  }

  _loadProducts(callback: LoadCallback): void {
    callback(CODE_SUCCEED, this.listProductIdsOfType(ONE_TIME_TYPES));
  }

  loadSubscriptions(callback: (code: number) => void): void {
    this.subscriptionsLoaded ||= !this.hasSubscriptions();
    if (this.subscriptionsLoaded) {
      callback(CODE_SUCCEED);
      return;
    }
    this._loadSubscriptions((code, productIds = []) => {
      if (code === CODE_SUCCEED) {
        this.subscriptionsLoaded ||= productIds.length > 0;
        this.verifyLoadedSubscriptions(productIds);
        // Once more: their prices have come only now.
        if (productIds.length) this.trigger('productsLoaded');
      }
      callback(code);
    });
  }

  _loadSubscriptions(callback: LoadCallback): void {
    callback(CODE_SUCCEED, this.listProductIdsOfType('subscription'));
  }

  loadSubscriptionsTokens(callback: (code: number) => void): void {
    this.subscriptionsTokensLoaded ||= !this.hasSubscriptions();
    if (this.subscriptionsTokensLoaded) {
      callback(CODE_SUCCEED);
      return;
    }
    this._loadSubscriptionsTokens((code) => {
      this.subscriptionsTokensLoaded ||= code === CODE_SUCCEED;
      callback(code);
    });
  }

  _loadSubscriptionsTokens(callback: (code: number) => void): void {
    callback(CODE_SUCCEED);
  }

  verifyLoadedSubscriptions(productIds: string[]): void {
    const missing = this._getMissingProducts('subscription', productIds);
    if (missing.length) this.trigger('error:unknownSubscriptions', missing);
  }

  verifyLoadedProducts(productIds: string[]): void {
    const missing = this._getMissingProducts(ONE_TIME_TYPES, productIds);
    if (missing.length && productIds.length) this.trigger('error:unknownProducts', missing);
  }

  _getMissingProducts(types: ProductType | ProductType[], productIds: string[]): string[] {
    return this.listProductIdsOfType(types).filter((id) => !productIds.includes(id));
  }

  private hasSubscriptions(): boolean {
    return this.listProductIdsOfType('subscription').length > 0;
  }
}
