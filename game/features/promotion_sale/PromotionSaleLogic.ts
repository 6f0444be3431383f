/*
 * Keeps the rules of a sale whose lots are bought one after another. A tile calls `buyLot`, the
 * outcome goes to `processLotBought`, and a paid lot hands over its reward, moves the stage on and
 * completes the offer once all are sold. The window and its tiles hear of this through the
 * call-backs they leave in the two public fields.
 */
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { type PurchaseListener, SaleLogic } from '../../shop/offers/SaleLogic';
import { Product } from '../../shop/products/Product';
import { vandrel } from '../../vandrel';

export type PromotionLot = (typeof RewardsConfig.PromotionSale)[number];

/** Two baskets, sold in their order. The stage counts those that are sold. */
export class PromotionSaleLogic extends SaleLogic {
  readonly onLotPurchaseFinished: Record<number, PurchaseListener | undefined> = {};
  onUpdateLots?: () => void;

  getLots(): PromotionLot[] {
    return this.chooseTable(RewardsConfig.PromotionSale);
  }

  findLot(id?: number): PromotionLot | undefined {
    return this.getLots().find((lot) => lot.id === id);
  }

  /**
   * The ids have to run from 0 in the order of sale: at stage 1 lot 0 is sold and lot 1 is not.
   */
  isSoldLot(id: number): boolean {
    return this.getStage() > id;
  }

  isDisabled(id: number): boolean {
    return !this.isAt(id);
  }

  isAllSold(): boolean {
    return this.getLots().every(({ id }) => this.isSoldLot(id));
  }

  /**
   * A sale tied to a feature lasts as long as that feature's event; without such an event no time
   * is left.
   */
  override getTimeLeft(): number {
    const { feature } = this.offer.config;
    return feature
      ? (vandrel.eventManager.getFeatureEvent(feature)?.getTimeLeft() ?? 0)
      : super.getTimeLeft();
  }

  getProduct(lot?: PromotionLot): Product | undefined {
    if (!lot) return undefined;
    return Product.CreateByHardPrice(lot.hardPrice!, {
      type: 'promotion_sale',
      offer: this.offer.type,
      lot: lot.id,
    });
  }

  buyLot(lot: PromotionLot, shown?: Product): void {
    if (this.isDisabled(lot.id)) return;
    this.sell(this.getProduct(lot)!, shown, (isBought) => this.processLotBought(lot, isBought));
  }

  /** `onGiven` runs before anything is shown. */
  processLotBought(lot: PromotionLot, isBought: boolean, onGiven?: () => void): void {
    if (!isBought) {
      this.onLotPurchaseFinished[lot.id]?.(false);
      return;
    }
    this.handOver(lot.reward, () => {
      this.offer.logPurchase(this.getProduct(lot)!);
      // Has to be read before the stage moves. A paid lot that is not the current one still gives
      // its reward and is logged, but the stage stays and no listener is returned.
      const isNext = this.isAt(lot.id);
      if (isNext) {
        this.offer.incStage();
        this.onUpdateLots?.();
        this.checkIfComplete();
      }
      onGiven?.();
      return isNext ? this.onLotPurchaseFinished[lot.id] : undefined;
    });
  }

  checkIfComplete(): void {
    if (this.isAllSold()) this.offer.complete();
  }
}
