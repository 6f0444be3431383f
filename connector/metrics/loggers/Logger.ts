import type { PurchaseRecord, StoreProduct } from '../../payments/types';

export interface PurchaseDetails {
  transactionId?: string;
  price?: number;
  currency?: string;
}

export interface AdDetails {
  /** The name of the ads plugin. */
  source?: string;
  placement?: string;
}

export interface ConversionOptions {
  value?: number;
  /** Further names of the event, with commas between them. */
  nickname?: string;
  /** Keys of the only loggers that get it. */
  loggers?: readonly string[];
  /** In the place of every logger's own. `{ lifetime }` under a logger's key holds for that one alone. */
  lifetime?: string;
  [field: string]: unknown;
}

/** One analytics service. It is told only what it has a method for. */
export interface Logger {
  /** For how long after the registration it gets a player's events. */
  readonly config: { lifetime?: string };
  trackEvent?(name: string, options: ConversionOptions): void;
  trackPurchase?(product: StoreProduct, purchase: PurchaseRecord, details: PurchaseDetails): void;
  trackAdRevenue?(adType: string, valueUSD: number, details: AdDetails): void;
  trackUserId?(): void;
  setConsent?(consent: unknown): void;
}
