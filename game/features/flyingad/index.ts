import { addEntries, addEntry } from '../../core/addEntry';
import { InitByFeature } from '../../core/startHooks';
import { AdsLimits } from '../../shop/ads/AdsLimits';
import { vandrel } from '../../vandrel';
import { FlyingAd } from './FlyingAd';
import { LIMITS } from './flyingOffers';

export { FlyingAdView } from './FlyingAdView';
export { FlyingAd };

addEntries(AdsLimits.TYPES, LIMITS);

addEntry(InitByFeature, 'flyingad', () => {
  vandrel.flyingAd = new FlyingAd();
});
