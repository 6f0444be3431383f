/*
 * Registers the promotion sale in two tables under two different keys. Under 'promotionsale' the
 * shop finds the offer with its duration, cooldown, logic and window; under 'promotion_sale' a
 * restored payment finds its way back to the running offer and its lot.
 */
import { bundles } from '../../bundles/catalogue';
import { addEntry } from '../../core/addEntry';
import { OFFERS_BY_FEATURE, Offers } from '../../shop/offers/Offers';
import { Restorable } from '../../shop/purchases/Restorable';
import { vandrel } from '../../vandrel';
import { PromotionSaleLogic } from './PromotionSaleLogic';
import { PromotionSaleWindow } from './PromotionSaleWindow';

export { PromotionSaleLogic, PromotionSaleWindow };

declare module '../../core/config' {
  // Merged into the shared interface, so that the availability read in the offer below is typed.
  interface Availables {
    PROMOTION_SALE_OFFER: Availability;
  }
}

addEntry(OFFERS_BY_FEATURE, 'promotionsale', () => ({
  type: Offers.TYPES.PROMOTION_SALE,
  name: 'PromotionSale',
  available: vandrel.config.availables.PROMOTION_SALE_OFFER,
  duration: '3 day',
  cooldown: '14 days',
  logic: PromotionSaleLogic,
  bundle: 'promotion_sale',
  sideBarJson: bundles.sidebar!.jsons.promotion_sale_json,
  view: PromotionSaleWindow,
  pendingWindow: true,
}));

addEntry(
  Restorable.BY_TYPE,
  'promotion_sale',
  new Restorable({
    location: Restorable.LocationOfferExpedition,
    // Undefined without a current offer, or when that offer has no such lot.
    boughtReward: (context) =>
      Restorable.FindOffer<PromotionSaleLogic>(context)?.logic.findLot(context.lot)?.reward,
    listActions(_product, context, done) {
      const logic = Restorable.FindOffer<PromotionSaleLogic>(context)?.logic;
      const lot = logic?.findLot(context.lot);
      // Sold once more while this payment was under way, or of an earlier sale: it gets its stored reward.
      if (!logic || !lot || logic.isDisabled(lot.id)) return undefined;
      // The lot is processed inside the callback, and done is passed on to signal its end.
      return logic.listRestoreActions(() => logic.processLotBought(lot, true, done));
    },
  }),
);
