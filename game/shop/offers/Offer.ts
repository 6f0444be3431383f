import type { VirtualJson } from '../../bundles/VirtualJson';
import { runCleaners } from '../../core/cleaners';
import { EventEmitter } from '../../core/EventEmitter';
import { parseInterval, withoutFuture } from '../../core/intervals';
import { parseWeekdayRange } from '../../core/schedules';
import { vandrelEvents } from '../../core/vandrelEvents';
import { CountDown } from '../../hud/timers/CountDown';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import type { ForceConfig } from '../../tutorials';
import { vandrel } from '../../vandrel';
import type { BuyCallback, Product } from '../products/Product';
import { deliverBought } from '../products/showBoughtRewards';
import type { ByStage, ExtraBarIcon, Logic, OfferConfig } from './OfferConfig';
import { OfferLogic } from './OfferLogic';
import { Offers } from './Offers';
import { isOver, type OfferRecord } from './offerRecords';

interface StageSale {
  reward: RewardRecord;
  /** The offer's, when it was shown. */
  stage: number | undefined;
  /** Of the window with the reward. */
  focus: string;
}

/** One run of a type of offer. It is "outdated" when its time or the server's copy has overtaken what a window shows. */
export class Offer<OwnLogic extends Logic = Logic> extends EventEmitter<{ outdated: [] }> {
  readonly config: OfferConfig;
  readonly name: string;
  readonly force?: ForceConfig;
  readonly restartable?: boolean;
  readonly tileShopPriority?: number;
  readonly logic: OwnLogic;
  started?: number;
  finished?: number;
  stage?: number;
  lastRewardTime?: number;
  /** Its run has begun just now, and was not resumed. */
  fresh = false;
  bundle?: string;
  sideBarJson?: VirtualJson;
  extraBarIcon?: ExtraBarIcon;
  shopIcon?: string;
  countdown?: CountDown;
  /** For a window that a mission's start need not open again. */
  offerWindowShown?: boolean;

  constructor(
    readonly type: number,
    record?: OfferRecord,
  ) {
    super();
    const config = Offers[type]!;
    this.config = config;
    this.name = config.name;
    this.force = config.force;
    this.restartable = config.restartable;
    this.tileShopPriority = config.tileShopPriority;
    this.logic = new (config.logic ?? OfferLogic)(this) as OwnLogic;
    this.load(record);
  }

  /** Goes on with the run of that record, or begins one. */
  load(record?: OfferRecord): void {
    const { schedule, bundle, sideBarJson, extraBarIcon, shopIcon, force } = this.config;
    this.fresh = !record?.started;
    const begin = () => (schedule ? parseWeekdayRange(schedule).startDate.getTime() : Date.now());
    this.started = record?.started ? withoutFuture(record.started) : begin();
    this.finished = this.fresh ? undefined : record?.finished;
    this.stage = record?.stage;
    this.lastRewardTime = record?.lastRewardTime && withoutFuture(record.lastRewardTime);
    if (record) this.logic.load?.(record.details);
    else if (force) vandrel.forces.clearForce(force);
    this.bundle = this.chooseByStage(bundle);
    this.sideBarJson = this.chooseByStage(sideBarJson);
    this.extraBarIcon = this.chooseByStage(extraBarIcon);
    this.shopIcon = this.chooseByStage(shopIcon);
    this.onUpdateState();
  }

  private chooseByStage<T>(value?: ByStage<T>): T | undefined {
    return Array.isArray(value) ? value[this.stage ?? 0] : (value as T | undefined);
  }

  getInfo(): OfferRecord {
    const { started, finished, stage, lastRewardTime } = this;
    return { started, finished, stage, lastRewardTime, details: this.logic.getInfo?.() };
  }

  /** What happens to one that is not reaches no record. */
  isLive(): boolean {
    return vandrel.offerManager.offers[this.type] === this;
  }

  save(): void {
    vandrel.offerManager.save();
  }

  refresh(): void {
    const { started, lastRewardTime } = this;
    // The clock has been set back since: the offer would last so much longer, and its next parcel be as late.
    if (Math.max(started ?? 0, lastRewardTime ?? 0) > Date.now()) {
      this.started = started && withoutFuture(started);
      this.lastRewardTime = lastRewardTime && withoutFuture(lastRewardTime);
      this.onUpdateState();
      vandrel.offerManager.resetOfferIcon(this);
    }
    this.logic.refresh?.();
  }

  reset(): void {
    this.logic.getProduct()?.saveVideoProgress(0);
  }

  onUpdateState(): void {
    this.countdown?.remove();
    const timeLeft = this.logic.getTimeLeft();
    const onFinish = () => this.checkCompletion();
    this.countdown = timeLeft > 0 ? new CountDown(timeLeft, { permanent: true, onFinish }) : undefined;
  }

  /** Rest of its duration. */
  getTimeLeft(): number {
    return Math.max(0, this.getEndTime() - Date.now());
  }

  private getEndTime(): number {
    const { duration } = this.config;
    return duration ? (this.started ?? 0) + parseInterval(duration) : Infinity;
  }

  /** True when its duration is over. */
  checkLeftTime(): boolean {
    const { duration } = this.config;
    return Boolean(duration && this.started && isOver(this.started, duration));
  }

  checkCompletion(): void {
    if (this.checkLeftTime() && !this.logic.needWait?.()) this.expire();
    this.logic.checkIfComplete?.();
  }

  private expire(): void {
    if (this.restartable) {
      this.started = Date.now();
      return;
    }
    this.logic.onExpire?.();
    this.complete();
    this.trigger('outdated');
  }

  complete(): void {
    if (!this.config.availableByStages) this.stage = undefined;
    this.finished = Math.min(Date.now(), this.getEndTime());
    this.started = undefined;
    this.save();
    vandrel.offerManager.refreshOffer(this.type);
  }

  incStage(): void {
    const { stage = 0 } = this;
    vandrel.metrics.logEvent(`${vandrelEvents.OFFER_STAGE}_${stage}`, { itemId: this.name });
    this.stage = stage + 1;
    this.save();
    vandrel.offerManager.refreshOffer(this.type);
  }

  /** Sold. While the next stage is locked this removes the offer, and the finish is not kept: it needs no cooldown. */
  passStage(): void {
    this.incStage();
    this.complete();
  }

  /** Sells the stage that a window or a tile has shown. */
  sell(product: Product, { reward, stage, focus }: StageSale, callback: BuyCallback): void {
    const mark = () => {
      this.logPurchase(product);
      // A server's copy may have moved the offer on, to a stage that is still unsold.
      if (this.stage === stage) this.passStage();
    };
    const onAnswer = (isBought: boolean) => {
      const { createPurchaseWindow: createWindow } = RewardWindow;
      if (isBought) deliverBought(reward, { event: vandrelEvents.EARN.PURCHASE, focus, createWindow, mark });
      callback(isBought);
    };
    product.buy(onAnswer, { noRewardWindow: true });
  }

  beforeRemove(): void {
    this.countdown?.remove();
    runCleaners(this.logic);
  }

  logPurchase({ itemId }: Product): void {
    const fields = { itemId: this.name, productId: itemId, ...this.logic.getPurchaseParams?.() };
    vandrel.metrics.logEvent(vandrelEvents.OFFER_BUY, fields);
    if (this.config.inABExperiments) vandrel.abExperiments.allLogEvent(vandrelEvents.OFFER_BUY, fields);
  }
}
