import { bundles } from '../../bundles/catalogue';
import { addEntry } from '../../core/addEntry';
import { InitByFeature } from '../../core/startHooks';
import { registerReward } from '../../player/rewards/RewardTypes';
import { vandrel } from '../../vandrel';
import { Product } from '../products/Product';
import { NoAds } from './NoAds';

export { type NoAdsOffer, NoAdsWindow } from './NoAdsWindow';
export { NoAds };

addEntry(InitByFeature, 'noads', () => {
  vandrel.noAds = new NoAds();
});

registerReward('noAds', {
  countable: true,
  getIcon: () => bundles.reward_icons?.frames.noads_png,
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
