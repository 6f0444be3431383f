import { bundles } from '../../bundles/catalogue';
import { addEntry } from '../../core/addEntry';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { vandrel } from '../../vandrel';
import { type BuyCallback, Product } from '../products/Product';
import type { PurchaseContext } from '../products/PurchaseContext';
import { receiveBoughtRewards, showBoughtRewards } from '../products/showBoughtRewards';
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

const { PURCHASE } = vandrelEvents.EARN;

/** Three packs, one after the other, each sold once. */
export class PackOfferLogic implements Logic {
  constructor(readonly offer: Offer) {}

  static RestoreBoughtReward(context: PurchaseContext): RewardRecord | undefined {
    return Restorable.FindOffer(context)?.logic.getProduct()?.reward;
  }

  static RestoreGive({ logic }: Offer<PackOfferLogic>, { reward }: PurchaseContext, done: () => void): void {
    const onSale = logic.getProduct().reward!;
    const rewards = receiveBoughtRewards(reward ?? onSale, PURCHASE);
    // Another pack than the one on sale must not use up that one's stage.
    logic.processBought(!reward || reward.hard === onSale.hard);
    done();
    showBoughtRewards('purchaseRewardWindow', rewards, RewardWindow.createRestoredWindow);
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

  /** The reward window flushes the store, so it comes when the stage has moved on too. */
  buy(callback?: BuyCallback): void {
    const [product, stage] = [this.getProduct(), this.getStage()];
    const onAnswer = (isBought: boolean) => {
      if (isBought) {
        const rewards = receiveBoughtRewards(product.reward!, PURCHASE);
        this.processBought(this.getStage() === stage);
        showBoughtRewards('purchaseRewardWindow', rewards, RewardWindow.createPurchaseWindow);
      }
      callback?.(isBought);
    };
    product.buy(onAnswer, { noRewardWindow: true });
  }

  processBought(isBought: boolean): void {
    if (!isBought) return;
    this.offer.logPurchase(this.getProduct());
    // While the next stage is locked this removes the offer, and the finish is not kept: that stage needs no cooldown.
    this.offer.incStage();
    this.offer.complete();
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
