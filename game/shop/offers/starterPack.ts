import { bundles } from '../../bundles/catalogue';
import { addEntry } from '../../core/addEntry';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { vandrel } from '../../vandrel';
import { type BuyCallback, Product } from '../products/Product';
import type { PurchaseContext } from '../products/PurchaseContext';
import { deliverBought } from '../products/showBoughtRewards';
import { Restorable } from '../purchases/Restorable';
import type { Offer } from './Offer';
import type { Logic } from './OfferConfig';
import { OFFERS_BY_FEATURE, Offers } from './Offers';
import { PackWindow } from './PackWindow';

declare module '../../core/config' {
  interface Availables {
    STARTER_PACK0: Availability;
    STARTER_PACK: Availability;
    STARTER_PACK2: Availability;
  }
}

/** Of the window with the reward. */
const FOCUS = 'purchaseRewardWindow';

/** Three packs, one after the other, each sold once. */
export class PackOfferLogic implements Logic {
  constructor(readonly offer: Offer) {}

  static RestoreBoughtReward(context: PurchaseContext): RewardRecord | undefined {
    return Restorable.FindOffer(context)?.logic.getProduct()?.reward;
  }

  static RestoreGive({ logic }: Offer<PackOfferLogic>, { reward }: PurchaseContext, done: () => void): void {
    const onSale = logic.getProduct().reward!;
    deliverBought(reward ?? onSale, {
      event: vandrelEvents.EARN.PURCHASE,
      focus: FOCUS,
      createWindow: RewardWindow.createRestoredWindow,
      mark() {
        // Another pack than the one on sale must not use up that one's stage.
        logic.processBought(!reward || reward.hard === onSale.hard);
        done();
      },
    });
  }

  getStage(): number {
    return this.offer.stage ?? 0;
  }

  getContext(): PurchaseContext {
    return { type: 'starter_pack', offer: this.offer.type, name: this.offer.name };
  }

  getProduct(): Product {
    return Product.CreateById(this.offer.config.productByStage![this.getStage()]!, this.getContext())!;
  }

  getTimeLeft(): number {
    return 0;
  }

  isIconAvailable(): boolean {
    return true;
  }

  hasIconAttention(): boolean {
    return false;
  }

  buy(callback: BuyCallback = EMPTY_FUNCTION): void {
    const product = this.getProduct();
    this.offer.sell(product, { reward: product.reward!, stage: this.offer.stage, focus: FOCUS }, callback);
  }

  processBought(isBought: boolean): void {
    if (!isBought) return;
    this.offer.logPurchase(this.getProduct());
    this.offer.passStage();
  }
}

addEntry(OFFERS_BY_FEATURE, 'starter_pack', () => {
  const { STARTER_PACK0, STARTER_PACK, STARTER_PACK2 } = vandrel.config.availables;
  const { jsons } = bundles.sidebar!;
  return {
    type: Offers.TYPES.PACK,
    name: 'Pack',
    cooldown: '1 day',
    logic: PackOfferLogic,
    bundle: 'starter_pack',
    sideBarJson: [jsons.pack_icon_json!, jsons.pack1_icon_json!, jsons.pack2_icon_json!],
    shopIcon: ['pack', 'pack1', 'pack2'],
    view: PackWindow,
    pendingWindow: true,
    productByStage: ['starterPack0', 'starterPack', 'starterPack2'],
    availableByStages: [STARTER_PACK0, STARTER_PACK, STARTER_PACK2],
  };
});

addEntry(
  Restorable.BY_TYPE,
  'starter_pack',
  new Restorable<Offer<PackOfferLogic>>({
    find: Restorable.FindOffer,
    give: PackOfferLogic.RestoreGive,
    boughtReward: PackOfferLogic.RestoreBoughtReward,
  }),
);
