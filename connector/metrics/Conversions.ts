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

/** Tells analytics services what a player is worth. This build knows no such service. */
export class Conversions {
  trackEvent(_name: string, _options?: object | number): void {}

  trackPurchase(_product: StoreProduct, _purchase: PurchaseRecord, _details?: PurchaseDetails): void {}

  trackAdRevenue(_adType: string, _valueUSD: number, _details?: AdDetails): void {}

  trackUserId(): void {}

  setEnabled(_isEnabled: boolean): void {}

  setConsent(_consent: Record<string, unknown>): void {}
}
