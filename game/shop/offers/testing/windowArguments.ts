import { Offer, Offers, vandrel } from '#game';
import type { WindowArguments } from '../../../scenes/testing/windowTable';

/** A run of that type, made live by hand: the player of the test has not reached its level. */
function withOffer(type: number, stage?: number): WindowArguments[string] {
  let offer: Offer;
  return {
    async prepare() {
      await new Promise<void>((resolve) => connector.payments.whenConnected(resolve));
      offer = vandrel.offerManager.findOffer({ type }) ?? new Offer(type);
      offer.isLive = () => true;
      offer.stage = stage ?? offer.stage;
    },
    args: () => [offer],
  };
}

export const WINDOW_ARGUMENTS: WindowArguments = {
  NoAdsWindow: withOffer(Offers.TYPES.NOADS),
  /** The last pack has thousands of coins. */
  PackWindow: withOffer(Offers.TYPES.PACK, 2),
  ChainSaleWindow: withOffer(Offers.TYPES.CHAIN_SALE),
  SuppliesWindow: withOffer(Offers.TYPES.SUPPLIES_SALE),
  PromotionSaleWindow: withOffer(Offers.TYPES.PROMOTION_SALE),
};
