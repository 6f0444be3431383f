import { EMPTY_FUNCTION } from '../../core/callbacks';
import type { Mission } from '../../missions/model/Mission';
import type { MissionLogic } from '../../missions/model/MissionLogic';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { readContext } from '../../shop/products/PurchaseContext';
import { vandrel } from '../../vandrel';
import { BankLogic, isOnSale } from '../piggybank';

type FinishWindow = ReturnType<NonNullable<MissionLogic['getFinishWindow']>>;

/** The bank of clay. It starts partly filled, lasts two days, and ends when it is bought. */
export class OldPiggyBankMissionLogic extends BankLogic {
  static readonly PRODUCTS = ['piggybank500', 'piggybank1800', 'piggybank6000', 'piggybank25000'];
  static readonly MAX_COEF = 1.5;
  /** From the base amount to the maximum. */
  static readonly WINS_TO_FULFILL = 15;
  /** From the start to the base amount. */
  static readonly WINS_TO_MINIMAL = 10;

  static readonly STATE_UNACTIVE = 0;
  static readonly STATE_BASE = 1;
  static readonly STATE_FULL = 2;

  static CanStart(): boolean {
    return isOnSale(OldPiggyBankMissionLogic.PRODUCTS);
  }

  static CalcMaxAmount(level: number): number {
    const { MAX_COEF, WINS_TO_FULFILL } = OldPiggyBankMissionLogic;
    return (
      Math.round((RewardsConfig.OldPiggyBank.hard[level]! * MAX_COEF) / WINS_TO_FULFILL) * WINS_TO_FULFILL
    );
  }

  // What the last addition did.
  unlocked = false;
  filled = false;

  // Set by the open window.
  onShowBottomButtonPriceWithAnimation: () => void = EMPTY_FUNCTION;
  onSetBalance: (amount: number) => void = EMPTY_FUNCTION;
  updateProgress: () => void = EMPTY_FUNCTION;

  constructor(mission: Mission, isNew: boolean) {
    super(mission, {
      products: OldPiggyBankMissionLogic.PRODUCTS,
      contextType: 'old_piggy_bank',
      rewardType: 'oldPiggyBank',
    });
    this.start(isNew);
  }

  getBaseAmount(): number {
    return RewardsConfig.OldPiggyBank.hard[this.level]!;
  }
  getMaxAmount(): number {
    return OldPiggyBankMissionLogic.CalcMaxAmount(this.level);
  }
  getLevelReward(): number {
    return Math.round(
      (this.getMaxAmount() - this.getBaseAmount()) / OldPiggyBankMissionLogic.WINS_TO_FULFILL,
    );
  }
  getStartAmount(): number {
    return Math.round(
      this.getBaseAmount() - OldPiggyBankMissionLogic.WINS_TO_MINIMAL * this.getLevelReward(),
    );
  }

  getState(): number {
    if (this.isFull()) return OldPiggyBankMissionLogic.STATE_FULL;
    return this.isOpenable() ? OldPiggyBankMissionLogic.STATE_BASE : OldPiggyBankMissionLogic.STATE_UNACTIVE;
  }

  isReadyToFinish(): boolean {
    return this.getState() !== OldPiggyBankMissionLogic.STATE_UNACTIVE;
  }

  add(amount: number): void {
    const addition = this.fill(amount);
    this.unlocked = Boolean(addition?.unlocked);
    this.filled = Boolean(addition?.filled);
    if (!addition) return;
    if (this.unlocked || this.filled) this.mission.setNeedReview(true);
    this.saveProgress();
  }

  /** Removed in the same step: that a mission is completed is not stored, and after a kill it would be on sale again. */
  buyOut(): void {
    const { mission } = this;
    mission.wasDisplayedCompleted = true;
    mission.complete();
    vandrel.missionManager.remove(mission);
  }

  /** The last chance to buy. */
  getFinishWindow(): FinishWindow {
    return this.isWithdrawn() ? undefined : (this.mission.finishWindow as FinishWindow);
  }

  /** Its purchase has ended outside of its window, and waits to be given. */
  isPaidFor(): boolean {
    const purchase = vandrel.paymentsLogic.pendingPurchaseToRestore;
    const context = purchase && readContext(connector.payments.getPaymentContext(purchase));
    return context?.mission === this.mission.type;
  }

  canRemoveSilently(): boolean {
    return (
      !this.isReadyToFinish() || this.mission.wasDisplayedCompleted || this.isWithdrawn() || this.isPaidFor()
    );
  }

  // For the window

  wantToShowNewState(): boolean {
    return this.mission.needReview && this.isReadyToFinish();
  }

  showBottomButtonPriceWithAnimation(): void {
    this.onShowBottomButtonPriceWithAnimation();
  }

  setBalance(amount: number): void {
    this.onSetBalance(amount);
  }

  getDescriptionText(): string {
    if (this.isFull()) return 'OldPiggyBankWindow.text1.Full';
    return this.isOpenable() ? 'OldPiggyBankWindow.desc2' : 'OldPiggyBankWindow.desc1';
  }
}
