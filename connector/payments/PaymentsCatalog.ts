/*
 * Loads the tables of products and exchange rates, and answers questions about products, texts and
 * prices. `loadConfigs` starts both loads for a plugin, but only the products decide the status it
 * reports. A valid product table is kept in `productsConfig`, from which later plugins and former
 * stores get their products without another request. Prices are left to the running plugin, while
 * the dollars that a sale earns are worked out here from the global rates.
 */
import { connector } from '../core/connector';
import { PLUGIN_IDS, SOURCES, STATUS_CONNECTED, STATUS_DISCONNECTED } from '../core/constants';
import { ERRORS } from '../core/errors';
import type { StatusCallback } from '../core/plugins/BasePlugin';
import type { ManagerEvents } from '../core/plugins/events';
import { PluginsManager } from '../core/plugins/PluginsManager';
import { REMOTE_PREFIX } from '../core/start/loadConfig';
import { getRequestParameters } from '../core/utils/addresses';
import { clone, isText } from '../core/utils/values';
import { FormerStores } from './FormerStores';
import type { Payments } from './Payments';
import { isExchangeRates } from './tables/exchangeRates';
import { isProductTable, type ProductTable } from './tables/products';
import type {
  PaymentsEvents,
  PluginProduct,
  PurchaseRecord,
  StoreProduct,
  SubscriptionStatus,
  Translations,
} from './types';

export interface PaymentsManagerEvents extends ManagerEvents, PaymentsEvents {}

/**
 * Asked only when the plugin gives no answer of its own.
 */
const SUBSCRIPTION_PLATFORMS = [SOURCES.OK, SOURCES.ANDROID, SOURCES.IOS, SOURCES.MACOS, SOURCES.TEST];

/** First link of `PaymentsManager`: the tables of products and rates, and what the game reads of them. */
export class PaymentsCatalog extends PluginsManager<Payments, PaymentsManagerEvents> {
  /** The remote table, once it has come. */
  productsConfig?: ProductTable;
  /**
   * Those who wait for the load that is under way; emptied when it ends.
   */
  productsConfigsCallbacks: ((table?: ProductTable) => void)[] = [];
  productsConfigLoading = false;
  exchangeRatesConfigLoading = false;

  /**
   * Runs when a former store is first opened. The store's connection status is ignored, as it is
   * not the running plugin.
   */
  protected readonly formerStores = new FormerStores((store) => {
    if (this.productsConfig) store.createProducts(this.productsConfig);
    for (const event of ['subscriptionTokensLoaded', 'stream:error'] as const) store.proxyEvent(this, event);
    store._connect(() => {});
  });

  /** There is one from the connector's start on, if only the one that sells nothing. */
  protected get plugin(): Payments {
    return this.getPlugin()!;
  }

  /** The way to pay that a purchase was begun with. */
  protected getStore({ method }: Partial<PurchaseRecord>): Payments {
    // A purchase without a method, or with the running plugin's, stays with that plugin. So does
    // one whose former store cannot be opened, as on any source but Android.
    return (method && method !== this.getName() && this.formerStores.open(method)) || this.plugin;
  }

  // The tables

  override loadConfigs(plugin: Payments, callback: StatusCallback): void {
    // Not waited for: until the rates come, or if they fail, the present table stays in use.
    this.loadExchangeRatesConfig();
    this.loadProductsConfig((table) => {
      if (table) plugin.createProducts(table);
      else if (globalThis.CONNECTOR_PRODUCTS) {
        console.log('[connector] Failed to load products, falling back to local products');
      } else return callback(STATUS_DISCONNECTED, ERRORS.CONNECT.PRODUCTS_FAILED);
      // Reached with a loaded table or with local products. Only when both are lacking does the
      // connection fail.
      callback(STATUS_CONNECTED);
    });
  }

  loadExchangeRatesConfig(): void {
    const { remote } = CONNECTOR_EXCHANGE_RATES;
    // The flag only prevents two loads at the same time. Each later connection loads the rates
    // again.
    if (!isRemote(remote) || this.exchangeRatesConfigLoading) return;
    this.exchangeRatesConfigLoading = true;
    connector._loadConfig(remote, (table) => {
      this.exchangeRatesConfigLoading = false;
      if (isExchangeRates(table)) globalThis.CONNECTOR_EXCHANGE_RATES = table;
    });
  }

  loadProductsConfig(callback: (table?: ProductTable) => void): void {
    const address = findProductsAddress();
    if (this.productsConfig || !address) {
      callback(this.productsConfig);
      return;
    }
    // Callers during a load share its one request. Without a load, the call-back above runs before
    // this method returns.
    this.productsConfigsCallbacks.push(callback);
    if (this.productsConfigLoading) return;
    this.productsConfigLoading = true;
    connector._loadConfig(address, (table) => {
      // Cleared before the call-backs run, and `splice(0)` empties the list first: one that asks
      // again after a failure starts a new load and is not called twice.
      this.productsConfigLoading = false;
      // An answer of the wrong shape leaves the field undefined, so the next call tries again.
      if (isProductTable(table)) this.productsConfig = table;
      for (const waiting of this.productsConfigsCallbacks.splice(0)) waiting(this.productsConfig);
    });
  }

  // Products

  /** A copy, with its texts in the player's language. */
  localizeProduct(product: PluginProduct): StoreProduct {
    const pick = (texts?: Translations) => [texts?.[connector.info.language], texts?.en].find(isText) ?? '';
    return clone({ ...product, title: pick(product.title), description: pick(product.description) }, true);
  }

  /** By item id or store id. */
  getLocalizedProduct(key?: string): StoreProduct | undefined {
    // The running plugin comes first. A purchase from a former store may carry a store id that
    // only that store knows.
    const product = this.getPlugin()?.getProduct(key) ?? (key && this.formerStores.findProduct(key));
    return product ? this.localizeProduct(product) : undefined;
  }

  getLocalizedCatalog(): StoreProduct[] {
    return (this.getPlugin()?.listProducts() ?? []).map((product) => this.localizeProduct(product));
  }

  isSubscriptionsAvailable(): boolean {
    const { platform } = connector;
    if (platform.oneOf(SOURCES.ANDROID) && this.oneOf(PLUGIN_IDS.YOOKASSA, SOURCES.RUSTORE)) return false;
    // `??` lets a plugin's `false` stand; the list decides only when the plugin has no such method
    // or returns nothing.
    return this.getPlugin()?.isSubscriptionsAvailable?.() ?? platform.oneOf(SUBSCRIPTION_PLATFORMS);
  }

  /** The call-back is not called without a token or without an answer. */
  getSubscriptionStatus(data: { tokens?: object }, callback: (status: SubscriptionStatus) => void): void {
    this.plugin.getSubscriptionStatus(data, callback);
  }

  // Money

  getTextPrice(price: number): string {
    return this.plugin.getTextPrice(price);
  }

  convertPrice(priceUSD: number): number {
    return this.plugin.convertPrice(priceUSD);
  }

  getExchangeRate(): number {
    return this.plugin.getExchangeRate();
  }

  isVirtualCurrency(): boolean {
    return this.plugin.isVirtualCurrency();
  }

  /** Dollars earned for each dollar of a list price that is paid in a portal's own currency. */
  getVirtualCurrencyUSDCoef(currency: string): number {
    // With a rate of 10 units for a dollar, a unit worth 7 roubles and 100 roubles to the dollar,
    // the result is 10 * 7 / 100 = 0.7. A value in `usd` is preferred to `rub`. A currency without
    // a rate or a unit counts as 1, so the list price stands.
    const { exchangeRates, virtualExchangeRates, virtualCurrencyUnitValue } = CONNECTOR_EXCHANGE_RATES;
    const rate = virtualExchangeRates?.[currency];
    const unit = virtualCurrencyUnitValue?.[currency];
    return rate && unit ? rate * (unit.usd ?? Number(unit.rub) / Number(exchangeRates.RUB)) : 1;
  }

  /** What a sale earns: by the market's rate, whichever rate its price was made with. */
  calcRealUSDPrice({
    currency,
    price,
    priceUSD,
  }: Pick<StoreProduct, 'currency' | 'price' | 'priceUSD'>): number {
    // At a coefficient of 0.7, a list price of 4.99 earns 3.493, rounded to 3.49.
    if (this.isVirtualCurrency()) return roundToCents(priceUSD * this.getVirtualCurrencyUSDCoef(currency));
    const rate = CONNECTOR_EXCHANGE_RATES.exchangeRates[currency];
    // A price of 450 at a rate of 90 earns 5 dollars. A price equal to `priceUSD` is taken as
    // dollars already, and a currency without a rate falls back to the list price.
    return rate && price !== priceUSD ? roundToCents(price / rate) : priceUSD;
  }
}

function roundToCents(dollars: number): number {
  return Math.round(dollars * 100) / 100;
}

function isRemote(address: unknown): address is string {
  return isText(address) && address.startsWith(REMOTE_PREFIX) && Boolean(connector.config.remoteConfigURL);
}

/**
 * The order matters: the debug parameter in the address's hash stops loading altogether, then a
 * remote address named by the local table wins. The payments server's table is used only where
 * `remoteConfigURL` is not set at all.
 */
function findProductsAddress(): string | undefined {
  if (getRequestParameters(location.hash).stopProductsLoadingDebug) return undefined;
  const remote = globalThis.CONNECTOR_PRODUCTS?.remote;
  const { payApiURL, remoteConfigURL } = connector.config;
  if (isRemote(remote)) return remote;
  return payApiURL && remoteConfigURL === undefined ? `${payApiURL}/products.json` : undefined;
}
