import { connector } from '../../core/connector';
import { CODE_CANCELLED, CODE_FAILED, CODE_SUCCEED, SOURCES } from '../../core/constants';
import { CountryManager } from '../../core/environment/CountryManager';
import { findSection } from '../../core/start/ConnectorConfig';
import { stringify } from '../../core/utils/values';
import type { PurchaseCallback } from '../Payments';
import type { CatalogEntry } from '../tables/products';
import type { PluginProduct, PurchaseRecord } from '../types';
import type { HostRecord } from './hostRecords';
import { type StoreOptions, WebViewPayments } from './WebViewPayments';

/** The Russian store's billing: in roubles, with a validator of its own, and without subscriptions. */
export class RuStorePayments extends WebViewPayments {
  constructor() {
    super(SOURCES.RUSTORE, {
      nativePluginName: 'RuStorePurchasesPlugin',
      config: RuStorePayments.getConfig(),
    });
  }

  static getConfig(): StoreOptions['config'] {
    const section = findSection(connector.config, connector.info.source);
    return connector.platform.oneOf(SOURCES.ANDROID) ? (section?.rustore ?? undefined) : section;
  }

  static override isAppropriate(): boolean {
    const { platform, _countryManager } = connector;
    if (!RuStorePayments.getConfig()) return false;
    return (
      platform.oneOf(SOURCES.RUSTORE) ||
      (platform.oneOf(SOURCES.ANDROID) && _countryManager.country === CountryManager.RU)
    );
  }

  override getDefaultCurrency(): string {
    return CountryManager.RUB;
  }

  override getProductId(entry: CatalogEntry) {
    return connector.platform.oneOf(SOURCES.ANDROID) ? entry.id?.android_rustore : super.getProductId(entry);
  }

  protected override takePrice(product: PluginProduct, { price }: HostRecord): void {
    if (typeof price === 'number') Object.assign(product, { price, textPrice: this.getTextPrice(price) });
  }

  /** This store's roubles say nothing of where the player is. */
  protected override takeCurrency(): void {}

  protected override hasHostSubscriptions(): boolean {
    return false;
  }

  override extractPayload({ orderId, purchaseId, invoiceId, sandbox, purchaseType }: HostRecord) {
    return { orderId, purchaseId, invoiceId, sandbox, purchaseType };
  }

  /** A server that cannot be reached confirms nothing, or blocking it would make any purchase valid. */
  override validate(purchase: PurchaseRecord, callback: PurchaseCallback): void {
    this.askValidator('/rustorepayments/validate', { purchase, version: 3 }, callback, ({ error, code }) => {
      if (!error && code === 'OK') return callback(CODE_SUCCEED, purchase);
      const verdict = error || code;
      console.log(`RuStorePayments.validate Failure: ${stringify(verdict)}`);
      callback(verdict === undefined ? CODE_CANCELLED : CODE_FAILED);
    });
  }
}
