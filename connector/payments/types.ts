export type ProductType = 'consumable' | 'nonConsumable' | 'subscription';

/** Something that the store sells. */
export interface StoreProduct {
  itemId: string;
  /** What the store calls it. */
  productId: string;
  type: ProductType;
  title: string;
  description: string;
  image?: string;
  price: number;
  currency: string;
  priceUSD: number;
  /** The price as the player reads it. */
  textPrice: string;
  currencyImage?: string;
  /** Interval texts, of subscriptions only. */
  trial?: string;
  period?: string;
}

/** One purchase, from the store's answer until it is consumed. */
export interface PurchaseRecord {
  userId: string;
  productId: string;
  source: string;
  method: string;
  price: number;
  realPrice: number;
  currency: string;
  type: ProductType;
  payload: Record<string, unknown>;
  paymentId?: string;
  /** What the game wanted to remember with the purchase. */
  context?: unknown;
  [key: string]: unknown;
}

export interface PurchaseRequest {
  id?: string;
  tag?: string;
  context?: unknown;
  email?: string;
  testRestore?: boolean;
}

export interface PurchaseResult {
  purchase: PurchaseRecord;
  product: StoreProduct;
}

export interface PendingPurchaseContext {
  productId: string;
  context?: unknown;
  /** Milliseconds since the epoch. */
  time: number;
  paymentId?: string;
}

/** What is stored and synchronised of a player's purchases. */
export interface PaymentsInfo {
  pending: PendingPurchaseContext[];
  consumed: string[];
  logged: string[];
}

export interface SubscriptionStatus {
  active?: boolean;
  error?: unknown;
  [key: string]: unknown;
}
