import { parseInterval } from '../../core/intervals';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { RewardsList } from '../../player/rewards/RewardsList';
import { isOver } from '../../shop/offers/offerRecords';
import { type PurchaseListener, SaleLogic } from '../../shop/offers/SaleLogic';
import { Product } from '../../shop/products/Product';
import { receiveBoughtRewards } from '../../shop/products/showBoughtRewards';
import { vandrel } from '../../vandrel';
import { calcOldPrice } from './calcOldPrice';

/** One purchase, then a parcel a day for a week. The stage counts the parcels that were delivered. */
export class SuppliesSaleLogic extends SaleLogic {
  readonly reward = this.chooseTable(RewardsConfig.Supplies.rewards);
  readonly calcOldPrice = calcOldPrice;
  onPurchaseFinished?: PurchaseListener;

  /** From one delivery to the next, however late the player came for it. */
  static get NEXT_STAGE_INTERVAL(): string {
    return vandrel.config.debugMode ? '5 minutes' : '1 day';
  }

  getLastRewardTime(): number {
    return this.offer.lastRewardTime ?? 0;
  }

  canBuy(): boolean {
    return this.isAt(0);
  }

  getProduct(): Product {
    const context = { type: 'supplies_sale', offer: this.offer.type };
    return Product.CreateByHardPrice(RewardsConfig.Supplies.hardPrice, context);
  }

  getRewards(): RewardRecord | undefined {
    return this.reward[this.getStage()];
  }

  /** For a purchase that finds no week to begin: all its parcels at once. */
  getRestoreRewards(): RewardRecord {
    return this.reward.reduce(RewardsList.sumRewards, {});
  }

  isReady(): boolean {
    return this.isUnderWay() && this.hasDayPassed();
  }

  override hasIconAttention(): boolean {
    return this.isReady();
  }

  override getTimeLeft(): number {
    const next = this.getLastRewardTime() + parseInterval(SuppliesSaleLogic.NEXT_STAGE_INTERVAL);
    return this.isUnderWay() ? Math.max(0, next - Date.now()) : 0;
  }

  buyProduct(shown?: Product): void {
    if (this.canBuy()) this.sell(this.getProduct(), shown, (isBought) => this.processBought(isBought));
  }

  /** `onGiven` runs before anything is shown. */
  processBought(isBought: boolean, onGiven?: () => void): void {
    if (!isBought) {
      this.onPurchaseFinished?.(false);
      return;
    }
    this.offer.logPurchase(this.getProduct());
    // The offer may have been overtaken during the payment.
    const hasWeek = this.canBuy();
    this.handOver(hasWeek ? this.getRewards()! : this.getRestoreRewards(), () => {
      if (hasWeek) this.nextStage();
      onGiven?.();
      return hasWeek ? this.onPurchaseFinished : undefined;
    });
  }

  /** Gives the parcel of the day, if it is there. */
  takeReady(): RewardsList | undefined {
    if (!this.offer.isLive() || !this.isReady()) return undefined;
    const rewards = receiveBoughtRewards(this.getRewards()!, vandrelEvents.EARN.PURCHASE);
    this.nextStage();
    return rewards;
  }

  nextStage(): void {
    this.offer.lastRewardTime = Date.now();
    this.offer.incStage();
    vandrel.offerManager.resetOfferIcon(this.offer);
    this.checkIfComplete();
  }

  checkIfComplete(): void {
    if (this.getStage() >= this.reward.length && this.hasDayPassed()) this.offer.complete();
  }

  private isUnderWay(): boolean {
    return this.getStage() > 0 && this.getStage() < this.reward.length;
  }

  private hasDayPassed(): boolean {
    return isOver(this.getLastRewardTime(), SuppliesSaleLogic.NEXT_STAGE_INTERVAL);
  }
}
