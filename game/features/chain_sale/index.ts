import { bundles } from '../../bundles/catalogue';
import { addEntry } from '../../core/addEntry';
import { OFFERS_BY_FEATURE, Offers } from '../../shop/offers/Offers';
import { Restorable } from '../../shop/purchases/Restorable';
import { vandrel } from '../../vandrel';
import { ChainSaleLogic } from './ChainSaleLogic';
import { ChainSaleWindow } from './ChainSaleWindow';

export { ChainSaleLogic, ChainSaleWindow };

declare module '../../core/config' {
  interface Availables {
    CHAIN_SALE_OFFER: Availability;
  }
}

addEntry(OFFERS_BY_FEATURE, 'chainsale', () => ({
  type: Offers.TYPES.CHAIN_SALE,
  name: 'ChainSale',
  available: vandrel.config.availables.CHAIN_SALE_OFFER,
  duration: '3 day',
  cooldown: '14 days',
  logic: ChainSaleLogic,
  bundle: 'chain_sale',
  sideBarJson: bundles.sidebar!.jsons.chain_sale_json,
  view: ChainSaleWindow,
  pendingWindow: true,
}));

addEntry(
  Restorable.BY_TYPE,
  'chain_sale',
  new Restorable({
    location: Restorable.LocationOfferExpedition,
    boughtReward: (context) => Restorable.FindOffer<ChainSaleLogic>(context)?.logic.getReward(context.stage!),
    listActions(_product, context, done) {
      const logic = Restorable.FindOffer<ChainSaleLogic>(context)?.logic;
      const { stage: lot } = context;
      // Sold once more while this payment was under way, or of an earlier sale: it gets its stored reward.
      if (!logic || lot === undefined || lot !== logic.getStage()) return undefined;
      return logic.listRestoreActions(() => logic.processBought(true, lot, done));
    },
  }),
);
