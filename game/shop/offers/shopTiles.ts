import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { vandrel } from '../../vandrel';
import type { Product } from '../products/Product';
import type { OfferData, ShopProduct } from '../window/ShopProductSource';
import { SHOP_TABS } from '../window/shopTabs';
import type { Offer } from './Offer';

/** It behaves as the product does, and has a tile of its own. */
export function makeOfferProduct(product: Product, offerData: OfferData): ShopProduct {
  return Object.assign(Object.create(product), { prefab: 'offerproducttile_prefab_json', offerData });
}

/** The live offers that have a tile on this tab of the shop. */
export function listShopProducts(tab: number = SHOP_TABS.HARD_CURRENCY): ShopProduct[] {
  const { environment, offerManager } = vandrel;
  if (!environment.isMainScene() && !environment.isGameScene()) return [];
  return Object.values(offerManager.offers).flatMap((offer) => {
    const { config, logic } = offer;
    const { shopTab } = config;
    const shopIcon = findIcon(offer);
    const isOnTab =
      shopTab === undefined
        ? tab === SHOP_TABS.HARD_CURRENCY && bundles.tile_shop?.frames[shopIcon]
        : shopTab === tab;
    const product = isOnTab && logic.isIconAvailable() && logic.getProduct();
    if (!product) return [];
    const reward =
      (config.rewardByPayerLevel ? logic.getRewards?.() : (config.reward ?? product.reward)) ?? {};
    return makeOfferProduct(product, { offer, shopIcon, title: findTitle(offer) ?? product.title, reward });
  });
}

/** Its own picture; where the shop's art has none, that of its kind: "pack" for every starter pack. */
function findIcon({ name, shopIcon }: Offer): string {
  const ofKind = name.toLowerCase().replace(/\d/g, '');
  return shopIcon && bundles.tile_shop?.frames[shopIcon] ? shopIcon : ofKind;
}

function findTitle(offer: Offer): string | undefined {
  const { title, view, mission, name } = offer.config;
  const ofMission = mission === undefined ? undefined : `SingleProductOfferWindow.${name}.title`;
  const key = title ?? view?.getOfferTitle?.(offer) ?? ofMission;
  return key && Messages.get(key);
}
