export type ProductType = 'consumable' | 'nonConsumable' | 'subscription';

/** Texts by language code. */
export type Translations = Record<string, string>;

/** A result code (`CODE_SUCCEED` and its kin) or a text of `ERRORS`. */
export type PaymentCode = number | string;

export type PurchaseState = 'purchase' | 'validate';

/** Something that the store sells. A plugin holds its texts in all languages; the game gets them in one. */
export interface StoreProduct<Text = string> {
  itemId: string;
  /** What the store calls it. */
  productId: string;
  type: ProductType;
  title: Text;
  description: Text;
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

export type PluginProduct = StoreProduct<Translations>;

/** One purchase, from the store's answer until it is consumed. */
export interface PurchaseRecord {
  userId: string;
  productId: string;
  source: string;
  method: string;
  price: number;
  /** The revenue in US dollars. */
  realPrice: number;
  currency: string;
  type: ProductType;
  /** The store's proof of the payment. It goes to the payments server and into no log. */
  payload: Record<string, unknown>;
  paymentId?: string;
  /** What the game wanted to remember with the purchase. */
  context?: unknown;
  /** Set from a restore until the consumption. */
  restore?: true;
  /** Tells the payments server how a consumed purchase was delivered. */
  state?: number;
  /** Fields of a restored purchase: when it was begun, and how its context was found. */
  time?: number;
  pendingMatch?: PendingMatch;
}

export interface PurchaseRequest {
  /** Item id or store id. */
  id?: string;
  tag?: string;
  context?: unknown;
  email?: string;
  /** The purchase fails after the store has taken the money, so that a restore has to deliver it. */
  testRestore?: boolean;
}

export interface PurchaseResult {
  purchase: PurchaseRecord;
  product: StoreProduct;
}

/** The product is absent when the catalogue has lost it meanwhile. */
export interface ConsumeResult {
  purchase: PurchaseRecord;
  product?: StoreProduct;
}

/** What a store says of a failure. */
export interface FailureDetails {
  error?: unknown;
  message?: unknown;
}

export interface PendingPurchaseContext {
  productId: string;
  context?: unknown;
  /** Milliseconds since the epoch. */
  time: number;
  /** Name of the plugin: by a change of country another one may have taken its place. */
  method?: string;
  paymentId?: string;
  /** Id of the guest who has begun it, and may have signed in since. */
  guestId?: string;
  /** The store has said that the payment is still to come. */
  isAwaited?: true;
  /** The store has said that it sold nothing. */
  isRefused?: true;
}

export interface PendingSummary {
  type?: string;
  paymentId?: string;
  /** Whole minutes. */
  age: number;
}

export interface PendingMatch {
  by: 'id' | 'product' | 'none';
  entry?: PendingSummary;
  /** How many entries the product has, and their context types, newest first. */
  choices: number;
  choiceTypes: string[];
  /** The product's newest entry that is not consumed, where another one has matched. */
  unconsumed?: PendingSummary;
}

/** What is stored and synchronised of a player's purchases. */
export interface PaymentsInfo {
  pending: PendingPurchaseContext[];
  consumed: string[];
  logged: string[];
}

/** With it the payments server asks the store whether a subscription still runs. */
export interface SubscriptionToken {
  /** The item id. */
  name: string;
  productId: string;
  purchaseToken?: string;
  packageName?: string;
}

/** What a plugin raises and the manager passes on. */
export interface CatalogEvents {
  productsLoaded: [];
  subscriptionTokensLoaded: [tokens: SubscriptionToken[], isRestoring?: boolean];
  'error:unknownProducts': [productIds: string[]];
  'error:unknownSubscriptions': [productIds: string[]];
  updateFrameSize: [];
}

export interface PaymentsEvents extends CatalogEvents {
  purchase: [result: PurchaseResult];
  'error:purchase': [code: PaymentCode, request: PurchaseRequest];
  consume: [result: ConsumeResult];
  'error:consume': [code: PaymentCode];
  restore: [purchase: PurchaseRecord];
  failedTryLoadProducts: [];
}

export interface SubscriptionStatus {
  active?: boolean;
  error?: unknown;
  [key: string]: unknown;
}
