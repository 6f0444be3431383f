import { Flags } from '../../player/Flags';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { vandrel } from '../../vandrel';
import { AdsLimits } from '../ads/AdsLimits';
import type { Offer } from '../offers/Offer';
import { Product } from '../products/Product';
import { findRow, type ProductRow, type VirtualProductRow } from '../products/ProductRow';
import { isSoldForMoney, Products } from '../products/Products';
import { VirtualProducts } from '../products/VirtualProducts';
import { PaymentsHistory } from '../purchases/PaymentsHistory';
import { SHOP_TABS } from './shopTabs';

declare module '../../hud/skins/SkinManager' {
  interface SkinSlots {
    /** By the name of the offer: how much higher its picture stands on its tile. */
    offerHardShopIconOffset: Record<string, number>;
  }
}

/** What a tile needs of a live offer. */
export type ShopOffer = Pick<Offer, 'on' | 'name' | 'stage' | 'tileShopPriority' | 'sell'>;

export interface OfferData {
  offer: ShopOffer;
  /** Key of a picture of the bundle `tile_shop`. */
  shopIcon: string;
  title?: string;
  reward: RewardRecord;
}

export type ShopProduct = Product & { offerData?: OfferData };

const { HARD_CURRENCY, SOFT_CURRENCY, LIVES, ENERGY } = SHOP_TABS;
const GOLD = ['gold500', 'gold1800', 'gold3800', 'gold6000', 'gold25000'];

interface ShopItems extends Record<number, readonly string[] | undefined> {
  /** The first tab, for those who have paid more than a little. */
  CoinsPayer: readonly string[];
  /** By payer bracket. */
  bestSellersByPayerClass: readonly (readonly string[])[];
}

const ITEMS: ShopItems = {
  [HARD_CURRENCY]: ['hardForVideo', 'sweetPack', 'jamPack', 'tastyPack', 'honeyPack', ...GOLD, 'subsMonth'],
  CoinsPayer: ['hardForVideo', 'jamPack', 'tastyPack', 'honeyPack', 'epicPack', ...GOLD, 'subsMonth'],
  [SOFT_CURRENCY]: ['softCurrencyVerySmall', 'softCurrencySmall', 'softCurrencyMedium', 'softCurrencyLarge'],
  [LIVES]: ['refillLives', 'unlimitedLives', 'askLives', 'livesForVideo', 'buyLife'],
  [ENERGY]: ['buyEnergy350', 'buyEnergy700', 'buyEnergy', 'energyForVideo', 'energyForVideoShort'],
  bestSellersByPayerClass: [
    ['sweetPack', 'gold500'],
    ['jamPack', 'gold1800'],
    ['tastyPack', 'gold3800'],
    ['honeyPack', 'gold6000'],
    ['honeyPack', 'gold25000'],
  ],
};

/** So many of the dearest products are not sold for videos. */
const TOO_DEAR_FOR_VIDEOS = 2;

/** Which products a tab shows, in which order and with which badges. It keeps no state. */
export const ShopProductSource = {
  ITEMS,

  /** Item ids: cheap to ask, since no product is made. */
  listProducts(tab: number): string[] {
    const listed = ITEMS[tab] ?? [];
    if (tab === HARD_CURRENCY) {
      const isPayer = vandrel.paymentsHistory.classify() > PaymentsHistory.BRACKET_WEAK;
      return (isPayer ? ITEMS.CoinsPayer : listed).filter(isSoldHere);
    }
    if (tab !== SOFT_CURRENCY || !vandrel.flags.softCurrencyRealProduct) return [...listed];
    return listed.map(
      (itemId) => findRow<VirtualProductRow>(VirtualProducts, itemId)?.realProductId ?? itemId,
    );
  },

  /** New objects each time, so that no badge gets from one window into the next. */
  listProductsToDisplay(tab: number): ShopProduct[] {
    const { flags, offerManager } = vandrel;
    let products: ShopProduct[] = this.listProducts(tab)
      .flatMap((itemId) => Product.CreateById(itemId) ?? [])
      .filter((product) => !hasAdsOff(product) && this.isProductEnabled(product));
    if (tab === HARD_CURRENCY && flags.monetization === Flags.MONETIZATION_ADS) {
      products = products.slice(0, -TOO_DEAR_FOR_VIDEOS);
    } else if (tab === ENERGY || (tab === HARD_CURRENCY && isSoldForMoney())) {
      products = [...offerManager.getShopProducts(tab), ...products];
    }
    // That sale puts badges of its own on them.
    if (!vandrel.fallSale) this.addBadges(products, tab);
    return products;
  },

  isProductEnabled(product: ShopProduct): boolean {
    return (product.inABExperiments?.() ?? true) && (product.isEnabled?.() ?? true);
  },

  hasAttention(tab: number): boolean {
    return this.listProductsToDisplay(tab).some((product) => product.isAttention?.());
  },

  addBadges(products: readonly ShopProduct[], tab: number): void {
    if (tab === HARD_CURRENCY) {
      if (!isSoldForMoney()) return;
      const highest = Math.max(0, ...products.map(({ price = 0 }) => price));
      if (highest) products.find(({ price }) => price === highest)!.badge = 'save';
    }
    const bestSellers = this.listBestSellers(tab);
    const bestSeller = products.find(({ itemId, badge }) => !badge && bestSellers.includes(itemId));
    if (bestSeller) bestSeller.badge = 'bestSeller';
  },

  listBestSellers(_tab: number): readonly string[] {
    return ITEMS.bestSellersByPayerClass[vandrel.paymentsHistory.classify()] ?? [];
  },
};

function isSoldHere(itemId: string): boolean {
  const virtualRow = findRow<ProductRow>(VirtualProducts, itemId);
  if (!virtualRow && !connector.payments.getProduct(itemId)) return false;
  if (!(virtualRow ?? findRow<ProductRow>(Products, itemId))?.mainSceneOnly) return true;
  const { environment, meta } = vandrel;
  return environment.isMainScene() && meta.selectedLocationId === meta.getMainLocationId();
}

function hasAdsOff({ adsLimit }: Product): boolean {
  return adsLimit !== undefined && vandrel.adsLimits.state(adsLimit()) === AdsLimits.STATE_DISABLED;
}
