import type { PurchaseRecord, StoreProduct } from '../payments/types';

export interface PurchaseDetails {
  transactionId?: string;
  price?: number;
  currency?: string;
}

export interface AdDetails {
  source?: string;
  placement?: string;
}

/** Stands in for what will tell analytics services what a player is worth. */
export class Conversions {
  trackEvent(_name: string, _options?: object | number): void {}

  trackPurchase(_product: StoreProduct, _purchase: PurchaseRecord, _details?: PurchaseDetails): void {}

  trackAdRevenue(_adType: string, _valueUSD: number, _details?: AdDetails): void {}

  trackUserId(): void {}

  setEnabled(_isEnabled: boolean): void {}

  setConsent(_consent: Record<string, unknown>): void {}
}
