/*
 * Plugs the supplies sale into the game's shared registries. One entry describes the offer with
 * its logic, icon and window, one tells how a purchase is restored, and a placement opens the
 * window when a parcel is ready. The same logic class serves all three.
 */
import { bundles } from '../../bundles/catalogue';
import { addEntry } from '../../core/addEntry';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { OfferLogic } from '../../shop/offers/OfferLogic';
import { OFFERS_BY_FEATURE, Offers } from '../../shop/offers/Offers';
import { Restorable } from '../../shop/purchases/Restorable';
import { vandrel } from '../../vandrel';
import { SuppliesSaleLogic } from './SuppliesSaleLogic';
import { SuppliesWindow } from './SuppliesWindow';

export { SuppliesSaleLogic, SuppliesWindow };

declare module '../../core/config' {
  interface Availables {
    SUPPLIES_SALE_OFFER: Availability;
  }
}

addEntry(OFFERS_BY_FEATURE, 'suppliessale', () => ({
  type: Offers.TYPES.SUPPLIES_SALE,
  name: 'SuppliesSale',
  available: vandrel.config.availables.SUPPLIES_SALE_OFFER,
  cooldown: '30 days',
  logic: SuppliesSaleLogic,
  sideBarJson: bundles.sidebar!.jsons.supplies_icon_json,
  view: SuppliesWindow,
  pendingWindow: true,
}));

addEntry(
  Restorable.BY_TYPE,
  'supplies_sale',
  new Restorable({
    location: Restorable.LocationOfferExpedition,
    boughtReward: OfferLogic.RestoreBoughtReward,
    // The offer is refreshed before it is looked up, so the logic found is the current one. `done`
    // goes in as `onGiven` and so runs before the rewards are shown.
    listActions(_product, context, done) {
      vandrel.offerManager.refreshOffer(context.offer ?? Offers.TYPES.SUPPLIES_SALE);
      const logic = Restorable.FindOffer<SuppliesSaleLogic>(context)?.logic;
      // With another week under way, or in the pause after it, the stored reward brings all parcels at once.
      if (!logic?.canBuy()) return undefined;
      return logic.listRestoreActions(() => logic.processBought(true, done));
    },
  }),
);

registerPlacement('suppliesSaleReward', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  throttled: true,
  action() {
    const { offerManager } = vandrel;
    // A location may have a copy of the sale for itself.
    const sale = Offers[Offers.TYPES.SUPPLIES_SALE]?.logic;
    // Compares logic classes instead of offer types, which lets copies under other types match.
    // One ready offer is opened per run, the first that is found.
    const offer = Object.values(offerManager.offers).find(
      ({ config, logic }) => config.logic === sale && (logic as SuppliesSaleLogic).isReady(),
    );
    if (offer) offerManager.showOfferWindow(offer);
  },
});
