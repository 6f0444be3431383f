export { type OfferData, type ShopOffer, type ShopProduct, ShopProductSource } from './ShopProductSource';
export * from './ShopWindow';
export { TileBadge, type TileBadgeOptions } from './TileBadge';
