import { bundles } from '../../bundles/catalogue';
import { addEntry } from '../../core/addEntry';
import { InitByFeature } from '../../core/startHooks';
import { registerReward } from '../../player/rewards/RewardTypes';
import { vandrel } from '../../vandrel';
import { OFFERS_BY_FEATURE, Offers } from '../offers/Offers';
import { Product } from '../products/Product';
import { NoAds } from './NoAds';
import { NoAdsOfferLogic } from './NoAdsOfferLogic';
import { NoAdsWindow } from './NoAdsWindow';

export type { NoAdsOffer } from './NoAdsWindow';
export { NoAds, NoAdsOfferLogic, NoAdsWindow };

addEntry(InitByFeature, 'noads', () => {
  vandrel.noAds = new NoAds();
});

addEntry(OFFERS_BY_FEATURE, 'noads', () => ({
  type: Offers.TYPES.NOADS,
  name: 'NoAds',
  product: NoAds.PRODUCT,
  logic: NoAdsOfferLogic,
  view: NoAdsWindow,
  bundle: 'noads_window',
  sideBarJson: bundles.sidebar!.jsons.noads_icon_json,
  isAvailable: () => Boolean(vandrel.noAds?.canBuy()),
  inABExperiments: () => vandrel.abExperiments.getAB('noadsIos')?.getGroup() !== 'A',
  anyLocation: true,
  tileShopPriority: 0,
}));

registerReward('noAds', {
  countable: true,
  getIcon: () => bundles.reward_icons?.frames.noads_png,
  /** Nobody owns two. */
  getText: () => '',
  /** What the product costs beyond the coins that come with it. */
  getPrice(amount) {
    const price = Product.CalcHardPrice(NoAds.PRODUCT);
    const coins = Product.CreateById(NoAds.PRODUCT)?.reward?.hard ?? 0;
    return price && (price - Number(coins)) * Number(amount);
  },
  receive() {
    vandrel.noAds?.enable();
    return undefined;
  },
});
