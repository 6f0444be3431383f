import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { type PurchaseListener, SaleLogic } from '../../shop/offers/SaleLogic';
import { Product } from '../../shop/products/Product';

/** Lots that are taken one after the other; most are free. The stage is the index of the next one. */
export class ChainSaleLogic extends SaleLogic {
  static readonly VISIBLE_LOTS = 3;

  readonly reward = this.chooseTable(RewardsConfig.ChainSale);
  readonly onLotPurchaseFinished: Record<number, PurchaseListener | undefined> = {};

  isOpened(lot: number): boolean {
    return lot <= this.getStage();
  }

  isSold(lot: number): boolean {
    return lot < this.getStage();
  }

  isLast(lot: number): boolean {
    return lot === this.reward.length - 1;
  }

  isAllSold(): boolean {
    return !this.currentLots().length;
  }

  currentLots(): number[] {
    const stage = this.getStage();
    return [...this.reward.keys()].slice(stage, stage + ChainSaleLogic.VISIBLE_LOTS);
  }

  getReward(lot: number): RewardRecord | undefined {
    return this.reward[lot]?.reward;
  }

  /** Undefined for a free lot. */
  getProduct(lot?: number): Product | undefined {
    const price = lot === undefined ? undefined : this.reward[lot]?.hardPrice;
    if (!price) return undefined;
    return Product.CreateByHardPrice(price, { type: 'chain_sale', offer: this.offer.type, stage: lot });
  }

  buyLot(lot: number, shown?: Product): void {
    if (!this.isAt(lot)) return;
    const product = this.getProduct(lot);
    if (product) this.sell(product, shown, (isBought) => this.processBought(isBought, lot));
    else this.processBought(true, lot);
  }

  /** `onGiven` runs before anything is shown. */
  processBought(isBought: boolean, lot = this.getStage(), onGiven?: () => void): void {
    if (!isBought) {
      this.onLotPurchaseFinished[lot]?.(false);
      return;
    }
    this.handOver(this.getReward(lot)!, () => {
      const product = this.getProduct(lot);
      if (product) this.offer.logPurchase(product);
      const isNext = this.isAt(lot);
      if (isNext) {
        this.offer.incStage();
        this.trigger('changeStage');
        this.checkIfComplete();
      }
      onGiven?.();
      return isNext ? this.onLotPurchaseFinished[lot] : undefined;
    });
  }

  checkIfComplete(): void {
    if (this.isAllSold()) this.offer.complete();
  }
}
