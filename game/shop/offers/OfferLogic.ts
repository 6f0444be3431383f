import { addEntry } from '../../core/addEntry';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsList } from '../../player/rewards/RewardsList';
import { vandrel } from '../../vandrel';
import { Product } from '../products/Product';
import type { PurchaseContext } from '../products/PurchaseContext';
import { deliverBought } from '../products/showBoughtRewards';
import { Restorable } from '../purchases/Restorable';
import { findOfferLocation } from './availability';
import type { Offer } from './Offer';
import type { Logic, OfferConfig } from './OfferConfig';

const { PURCHASE } = vandrelEvents.EARN;

/** An offer of one product, which ends with its purchase. */
export class OfferLogic implements Logic {
  readonly config: OfferConfig;
  readonly mission?: OfferConfig['mission'];
  readonly location?: OfferConfig['location'];
  readonly price?: number;
  payerLevel?: number;
  product?: string;
  reward?: RewardRecord;
  isBeingPurchased = false;
  onPurchaseFinished: (isBought: boolean) => void = EMPTY_FUNCTION;

  constructor(readonly offer: Offer) {
    this.config = offer.config;
    this.mission = this.config.mission;
    this.location = this.config.location;
    this.price = this.config.price;
    this.refresh();
  }

  static RestoreBoughtReward(context: PurchaseContext): RewardRecord | undefined {
    const logic = Restorable.FindOffer(context)?.logic;
    return logic?.getRestoreRewards?.() ?? logic?.getRewards?.();
  }

  refresh(): void {
    const { config } = this;
    this.payerLevel = vandrel.paymentsHistory.classify();
    this.product = config.productByPayerLevel?.[this.payerLevel] ?? config.product;
    this.reward = config.rewardByPayerLevel?.[this.payerLevel] ?? config.reward;
  }

  getConfig(): OfferConfig {
    return this.config;
  }

  getPayerLevel(): number | undefined {
    return this.payerLevel;
  }

  getRewards(): RewardRecord | undefined {
    return this.reward;
  }

  getContext(): PurchaseContext {
    return { type: 'mission_offer', offer: this.offer.type, name: this.offer.name };
  }

  getProduct(): Product {
    const context = this.getContext();
    return this.product
      ? Product.CreateById(this.product, context)!
      : Product.CreateByHardPrice(this.price!, context);
  }

  getPriceText(): string {
    return this.getProduct().getCurrentPrice();
  }

  isIconAvailable(): boolean {
    const location = findOfferLocation(this.config);
    return location === undefined || String(location) === String(vandrel.meta.selectedLocationId);
  }

  hasIconAttention(): boolean {
    return false;
  }

  getTimeLeft(): number {
    const { duration, feature, mission, location } = this.config;
    let own: number | undefined;
    if (duration) own = this.offer.getTimeLeft();
    else if (feature) own = vandrel.eventManager.getFeatureEvent(feature)?.getTimeLeft() ?? 0;
    if (mission !== undefined)
      return Math.min(own ?? Infinity, vandrel.missionManager.findByType(mission)?.getTimeLeft() ?? 0);
    return own ?? (location === undefined ? 0 : vandrel.meta.getLocationMeta(location).getTimeLeft());
  }

  buy(): void {
    const objection = new RewardsList(this.getRewards() ?? {}).checkReceiveRewards();
    if (objection) {
      vandrel.centerHint.createTextHint(objection.message);
      return;
    }
    this.isBeingPurchased = true;
    const isPaying = this.getProduct().buy((isBought) => this.processBought(isBought), {
      noRewardWindow: true,
    });
    if (isPaying === false) this.isBeingPurchased = false;
  }

  processBought(isBought: boolean, reward = this.getRewards(), done?: () => void): void {
    if (isBought) {
      const product = this.getProduct();
      deliverBought(reward ?? {}, {
        event: PURCHASE,
        focus: 'RewardWindow',
        createWindow: (rewards) => new RewardWindow(rewards, { event: PURCHASE }),
        mark: () => {
          this.onBought();
          this.offer.complete();
          this.offer.logPurchase(product);
          done?.();
        },
      });
    }
    this.isBeingPurchased = false;
    this.onPurchaseFinished(isBought);
  }

  /** Before the offer completes. */
  protected onBought(): void {}
}

/** Each purchase leads to the next product; one that is let expire ends them all. */
export class StagedOfferLogic extends OfferLogic {
  getStage(): number {
    return this.offer.stage ?? 0;
  }

  override refresh(): void {
    this.product = this.config.productByStage?.[this.getStage()];
    this.reward = this.config.rewardByStage?.[this.getStage()];
  }

  load(): void {
    this.refresh();
  }

  onExpire(): void {
    this.offer.stage = this.config.productByStage?.length;
  }

  protected override onBought(): void {
    this.offer.incStage();
  }
}

addEntry(
  Restorable.BY_TYPE,
  'mission_offer',
  new Restorable<Offer<OfferLogic>>({
    location: Restorable.LocationOfferExpedition,
    find: Restorable.FindOffer,
    give: Restorable.GiveOffer,
    boughtReward: OfferLogic.RestoreBoughtReward,
  }),
);
