import { addEntries, addEntry } from '../../core/addEntry';
import { registerPlacement, TRIGGERS } from '../../core/placements';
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

registerPlacement('flyingAd', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  filter: () => vandrel.flyingAd?.needUpdate(),
  action: () => vandrel.flyingAd!.update(),
});
