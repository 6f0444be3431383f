import { EMPTY_FUNCTION, once } from '../../core/callbacks';
import { EventEmitter } from '../../core/EventEmitter';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import type { RewardsList } from '../../player/rewards/RewardsList';
import type { FocusStep } from '../../scenes/focus/FocusManager';
import { vandrel } from '../../vandrel';
import type { BuyCallback, Product } from '../products/Product';
import { receiveBoughtRewards, showBoughtRewards } from '../products/showBoughtRewards';
import type { Offer } from './Offer';
import type { Logic } from './OfferConfig';

declare module '../../vandrel' {
  interface Optionals {
    /** A seasonal sale of the maker's other games. */
    fallSale?: { displayWindow(): void };
  }
}

/** Tells the view how a purchase ended. With a success come the rewards, which the player has already. */
export type PurchaseListener = (isBought: boolean, rewards?: RewardsList) => void;

const { PURCHASE } = vandrelEvents.EARN;

/** An offer that is handed over piece by piece. Each piece is given here, in one step with its stage. */
export abstract class SaleLogic extends EventEmitter<{ changeStage: [] }> implements Logic {
  /** The window calls it a second after it shows. */
  onWindowShowUpFinished: () => void = EMPTY_FUNCTION;
  needWait?: () => boolean;

  constructor(readonly offer: Offer) {
    super();
  }

  abstract getProduct(): Product | undefined;

  getStage(): number {
    return this.offer.stage ?? 0;
  }

  getTimeLeft(): number {
    return this.offer.getTimeLeft();
  }

  isIconAvailable(): boolean {
    return true;
  }

  hasIconAttention(): boolean {
    return false;
  }

  /** A restored purchase is handed over in the sale's window, or after it when that is closed too soon. */
  listRestoreActions(handOver: () => void): FocusStep[] {
    const handOverOnce = once(handOver);
    return [
      (next) => {
        this.onWindowShowUpFinished = handOverOnce;
        vandrel.offerManager.showOfferWindow(this.offer);
        next();
      },
      (next) => {
        handOverOnce();
        next();
      },
    ];
  }

  /** The lots or days of its configuration, or else those of the table of rewards. */
  protected chooseTable<Row>(usual: Row[]): Row[] {
    const { reward } = this.offer.config;
    return Array.isArray(reward) ? reward : usual;
  }

  /** Whether the offer still waits at this stage: the server's copy or the clock may have overtaken a purchase. */
  protected isAt(stage: number): boolean {
    return this.offer.isLive() && this.getStage() === stage;
  }

  /**
   * Sells only what the view shows: the store's list may have changed since, and a lot without a product costs coins. A
   * view that hears of a failure looks at its price anew.
   */
  protected sell(product: Product, shown: Product | undefined, callback: BuyCallback): void {
    if (shown && shown.getCurrentPrice() !== product.getCurrentPrice()) callback(false);
    else product.buy(callback, { noRewardWindow: true });
  }

  /** As `deliverBought`. `mark` answers with the view that shows the rewards, if there still is one. */
  protected handOver(reward: RewardRecord, mark: () => PurchaseListener | undefined): void {
    const rewards = receiveBoughtRewards(reward, PURCHASE);
    const listener = mark();
    if (listener) listener(true, rewards);
    else showBoughtRewards('RewardWindow', rewards, () => new RewardWindow(rewards, { event: PURCHASE }));
  }
}

registerPlacement('fallSaleWindow', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  priority: 50,
  throttled: true,
  once: true,
  filter: () => vandrel.fallSale,
  action: () => vandrel.fallSale!.displayWindow(),
});
