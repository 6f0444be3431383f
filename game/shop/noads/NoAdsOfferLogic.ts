import { hasPassed } from '../../core/intervals';
import { shape } from '../../core/shapes';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';
import { OfferLogic } from '../offers/OfferLogic';

/** Its window buys the product itself; the offer ends because there is nothing left to buy. */
export class NoAdsOfferLogic extends OfferLogic {
  static readonly NUDGE_TIMEOUT = '30 minutes';

  override getRewards(): RewardRecord | undefined {
    return this.getProduct().reward;
  }

  getIconTitle(): string {
    return this.getPriceText();
  }

  /** Whether the window is to follow an interstitial. */
  needToNudge(): boolean {
    const last = vandrel.dataLoader.read(TYPES.NO_ADS_NUDGE_TIME, shape.amount(0));
    return hasPassed(NoAdsOfferLogic.NUDGE_TIMEOUT, last) && vandrel.noAds!.canBuy();
  }

  updateNudgeTime(): void {
    vandrel.dataLoader.save(TYPES.NO_ADS_NUDGE_TIME, Date.now());
  }
}
