import type { StoreProduct } from '#connector';
import { type FrameHandle, loader, Sprite, textureCache } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { clone } from '../../bundles/styleOverrides';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { shape } from '../../core/shapes';
import { formatAmount } from '../../core/texts';
import { vandrelEvents } from '../../core/vandrelEvents';
import { Flags } from '../../player/Flags';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { TYPES } from '../../player/store/storageKeys';
import { CURRENCY_ICONS, ICONS_BY_NAME } from '../../ui/widgets/textIcons';
import { vandrel } from '../../vandrel';
import { AdsLimits } from '../ads/AdsLimits';
import { registerCurrencyImage, replacePriceCurrencyIcon } from './currencyIcons';
import { formatTimePeriod } from './formatTimePeriod';
import { findRow, PRODUCT_TYPES, type ProductType, type VirtualProductRow } from './ProductRow';
import { Products } from './Products';
import { findBuyEvent, findSpentEvent, type PurchaseContext } from './PurchaseContext';
import { VirtualProducts } from './VirtualProducts';

/** The store's record, then the game's row, then the seller. */
export interface ProductRecord
  extends Omit<VirtualProductRow, 'currency'>,
    Partial<Omit<StoreProduct, 'type'>> {
  itemId: string;
  /** The store's kind of product. */
  catalogProductType?: StoreProduct['type'];
  context?: PurchaseContext;
  /** Set by the shop. */
  badge?: 'bestSeller' | 'save';
}

export interface BuyOptions {
  /** The seller gives and shows the reward itself. It must give it before its call-back returns. */
  noRewardWindow?: boolean;
}

export type BuyCallback = (isBought: boolean) => void;

const DEFAULT_KITS = ['kit1', 'kit3', 'kit10', 'kit50'];

export interface Product extends ProductRecord {
  type: ProductType;
}

/** Anything that the game sells. Made when it is needed and never stored; its members are those of its record. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor copies the record in
export class Product {
  static readonly TYPE_NATIVE = PRODUCT_TYPES.NATIVE;
  static readonly TYPE_HARD = PRODUCT_TYPES.HARD;
  static readonly TYPE_SOFT = PRODUCT_TYPES.SOFT;
  static readonly TYPE_ADS = PRODUCT_TYPES.ADS;
  static readonly TYPE_FREE = PRODUCT_TYPES.FREE;

  /** Dollars for one coin. */
  static HARD_TO_USD = 0.0011;
  /** By so much of its own price a kit may differ from a price in coins. */
  static readonly USD_EXCHANGE_THRESHOLD = 0.21;
  /** The shares of its coins and of its other rewards that a product keeps when it is sold for videos. */
  static readonly VIDEO_HARD_COEF = 0.5;
  static readonly VIDEO_REWARD_COEF = 0.25;
  static readonly REAL_PRODUCTS_FOR_ADS = [
    ...['gold500', 'gold1800', 'gold3800', 'gold6000', 'gold25000'],
    ...['sweetPack', 'jamPack', 'tastyPack', 'honeyPack', 'epicPack'],
  ];
  static readonly REAL_PRODUCT_PREFIXES_FOR_ADS = ['hard', 'kit', 'island', 'piggybank'];
  static readonly DOUBLE_ADS_PRICE_PREFIXES = ['kit', 'island'];

  static readonly CURRENCY_ICONS = CURRENCY_ICONS;
  static readonly RegisterCurrencyImage = registerCurrencyImage;
  static readonly ReplacePriceCurrencyIcon = replacePriceCurrencyIcon;
  static readonly FormatTimePeriod = formatTimePeriod;

  constructor(record: ProductRecord) {
    Object.assign(this, record);
    for (const name of ['title', 'description'] as const) {
      const key = this[name];
      if (key && Messages.has(key)) this[name] = Messages.get(key);
    }
    if (record.type === undefined) {
      const isForVideos =
        isAdsOnly() && (Product.IsRealProductForAds(this.itemId) || this.context?.alwaysAds);
      this.type = isForVideos ? Product.TYPE_ADS : Product.TYPE_NATIVE;
      if (isForVideos) this.prepareVideoProduct();
    }
    if (this.currency && this.currencyImage) registerCurrencyImage(this.currency, this.currencyImage);
  }

  /** Undefined for an id that is not sold here. */
  static CreateById(itemId: string, context?: PurchaseContext): Product | undefined {
    const stored = connector.payments.getProduct(itemId);
    const row = findRow(Products, itemId);
    if (stored && row) return Product.CreateOfStore(stored, { ...clone(row, true), context });
    const virtualRow = findRow(VirtualProducts, itemId);
    return virtualRow && new vandrel.VirtualProduct({ itemId, ...clone(virtualRow, true), context });
  }

  static CreateOfStore({ type, ...stored }: StoreProduct, row: Partial<ProductRecord>): Product {
    return new Product({ ...stored, catalogProductType: type, ...row });
  }

  /** The kit that costs about what these coins are worth; without one the player pays in coins. */
  static CreateByHardPrice(price: number, context?: PurchaseContext, candidates = DEFAULT_KITS): Product {
    const dollars = price * Product.HARD_TO_USD;
    let best: { kit: Product; gap: number } | undefined;
    for (const itemId of candidates.filter(Product.IsPurchasable)) {
      const kit = Product.CreateById(itemId, context);
      if (!kit?.getUsdPrice()) continue;
      const gap = Math.abs(1 - dollars / kit.getUsdPrice());
      if (gap <= Product.USD_EXCHANGE_THRESHOLD && (!best || gap < best.gap)) best = { kit, gap };
    }
    const type = Product.TYPE_HARD;
    return (
      best?.kit ??
      new vandrel.VirtualProduct({ itemId: `hard${price}`, currency: 'hard', price, type, context })
    );
  }

  /** What the product is worth in coins. */
  static CalcHardPrice(itemId: string): number {
    return (Product.CreateById(itemId)?.getUsdPrice() ?? 0) / Product.HARD_TO_USD;
  }

  static IsVideoProductsEnabled(): boolean {
    return vandrel.abExperiments.getAB('videoProducts')?.getGroup() === 'A';
  }

  /** Whether it is sold for videos where nothing can be bought for money. */
  static IsRealProductForAds(itemId: string): boolean {
    if (Product.REAL_PRODUCTS_FOR_ADS.includes(itemId)) return true;
    return Product.IsVideoProductsEnabled() && startsWithAny(itemId, Product.REAL_PRODUCT_PREFIXES_FOR_ADS);
  }

  static HasPaymentMethod(): boolean {
    if (isAdsOnly()) return Product.IsVideoProductsEnabled();
    return vandrel.flags.monetization === Flags.MONETIZATION_REGULAR;
  }

  static IsPurchasable(itemId: string): boolean {
    return Product.HasPaymentMethod() && (!isAdsOnly() || Product.IsRealProductForAds(itemId));
  }

  /** False when the player cannot pay: the call-back is not called then. Only a virtual product knows that at once. */
  buy(callback: BuyCallback = EMPTY_FUNCTION, options: BuyOptions = {}): boolean | undefined {
    const { paymentsLogic } = vandrel;
    if (this.type === Product.TYPE_ADS) paymentsLogic.purchaseVideoProduct(this, callback, options);
    else paymentsLogic.purchase(this, callback, options);
    return undefined;
  }

  isAvailable(): boolean {
    if (this.type !== Product.TYPE_ADS) return connector.payments.isConnected();
    const state = vandrel.adsLimits.state(this.getAdsLimit());
    return state === AdsLimits.STATE_READY || state === AdsLimits.STATE_NOT_LOADED;
  }

  isNativeProduct(): boolean {
    return this.type === Product.TYPE_NATIVE;
  }

  isSubscription(): boolean {
    return this.catalogProductType === 'subscription';
  }

  /** For the button; it may hold the tokens of icons. */
  getCurrentPrice(): string {
    if (this.type === Product.TYPE_ADS) return `${ICONS_BY_NAME.ads}${this.getVideoProgress()}/${this.price}`;
    return replacePriceCurrencyIcon(this.textPrice ?? '');
  }

  getUsdPrice(): number {
    return this.priceUSD ?? 0;
  }

  getIcon(): FrameHandle | VirtualJson | string | undefined {
    const { icon } = this;
    if (typeof icon !== 'string') return icon;
    const { jsons, frames } = bundles.tile_shop!;
    const json = jsons[icon] as VirtualJson | undefined;
    return vandrel.skins.getSlot(icon as `${string}_png`) ?? json ?? frames[icon] ?? icon;
  }

  // Paying with videos

  getAdsLimit(): string {
    return this.adsLimit?.() ?? AdsLimits.TYPES.PRODUCT;
  }

  /** Videos watched towards the next purchase. */
  getVideoProgress(): number {
    return vandrel.dataLoader.read(this.getVideoProgressKey(), shape.count(0));
  }

  saveVideoProgress(count: number): void {
    if (count) vandrel.dataLoader.save(this.getVideoProgressKey(), count);
    else vandrel.dataLoader.remove(this.getVideoProgressKey());
  }

  getVideoProgressKey(): string {
    const event = this.getBuyEventFromContext();
    return TYPES.PRODUCT_VIDEO_PROGRESS + this.itemId + (event ? `_${event}` : '');
  }

  prepareVideoProduct(): void {
    const { VIDEO_HARD_COEF, VIDEO_REWARD_COEF, DOUBLE_ADS_PRICE_PREFIXES } = Product;
    const { reward = {} } = this;
    for (const type of ['hard', 'soft', 'energy', 'wands']) {
      const amount = reward[type];
      const share = type === 'hard' ? VIDEO_HARD_COEF : VIDEO_REWARD_COEF;
      if (typeof amount === 'number') reward[type] = 10 * Math.ceil((amount * share) / 10);
    }
    const { boosters = {} } = reward;
    for (const [kind, amount] of Object.entries(boosters))
      boosters[kind] = Math.ceil(amount * VIDEO_REWARD_COEF);
    const videos = Math.ceil((5 * Math.ceil(this.getUsdPrice() * VIDEO_REWARD_COEF * 2)) / 2);
    this.price = startsWithAny(this.itemId, DOUBLE_ADS_PRICE_PREFIXES) ? 2 * videos : videos;
  }

  // What is told of a purchase

  getBuyEventFromContext(): string | undefined {
    return findBuyEvent(this.itemId, this.context);
  }

  getSpentEventFromContext({ compact }: { compact?: boolean } = {}): string | undefined {
    return findSpentEvent(this.context, compact);
  }

  showBoughtMessage(reward?: RewardRecord): void {
    if (!this.image) return;
    const { title, ...others } = this.boughtMessageParams ?? {};
    const coins = reward?.hard ?? reward?.soft;
    // A piggy bank's row does not know how many coins it has given.
    const usual = coins === undefined ? 'Product.Thanks' : 'Product.YouBought';
    const text = Messages.get(this.boughtMessage ?? usual, {
      ...others,
      moves: this.moves,
      title: title && Messages.get(title),
      coins: coins && formatAmount(coins),
    });
    const src = connector.platform.getExternalUrl(this.image);
    loader.load({ type: 'png', src }, () => {
      // The window of the reward says thanks already, and the banner would lie over its title and over the coins.
      vandrel.focusManager.whenFreeFocus(() => {
        const texture = textureCache.get(src);
        vandrel.notification.create(text, { image: texture && new Sprite(texture) });
      });
    });
  }

  logBuyItem(): void {
    const [rewardType, amount] = Object.entries(this.reward ?? {})[0] ?? [];
    vandrel.metrics.logEvent(vandrelEvents.STATS.BUY_ITEM, {
      store_type: vandrel.findOpenShopTitle(),
      item_name: this instanceof vandrel.VirtualProduct ? undefined : this.title,
      item_price: this.price,
      cost_type: this.currency,
      item_id: rewardType,
      item_num: amount,
    });
  }
}

function isAdsOnly(): boolean {
  return vandrel.flags.monetization === Flags.MONETIZATION_ADS;
}

function startsWithAny(itemId: string, prefixes: readonly string[]): boolean {
  return prefixes.some((prefix) => itemId.startsWith(prefix));
}
