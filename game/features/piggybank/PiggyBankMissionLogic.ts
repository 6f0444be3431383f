import type { Next } from '../../core/ActionPlayer';
import { extractDateFromDateTime, parseInterval } from '../../core/intervals';
import { readAs, shape } from '../../core/shapes';
import type { Mission } from '../../missions/model/Mission';
import type { MissionDetails } from '../../missions/model/MissionConfig';
import type { MissionStatus } from '../../missions/model/MissionLogic';
import type { MissionValue } from '../../player/rewards/missionType';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import type { PurchaseContext } from '../../shop/products/PurchaseContext';
import { PUSHES } from '../../social/pushes/PUSHES';
import { PushHelper } from '../../social/pushes/PushHelper';
import { vandrel } from '../../vandrel';
import { BankLogic } from './BankLogic';
import { findBoughtReward, findSeller, giveRestored, isOnSale } from './registrations';

const NUDGE_DAY = shape.amount(0);

/** The bank with the glass belly. It has no end: bought out, it begins again empty. */
export class PiggyBankMissionLogic extends BankLogic {
  static readonly PRODUCTS = ['kit2', 'kit10', 'kit30', 'kit100'];
  static readonly WINS_TO_FULL = 40;
  static readonly FULL_PUSH_TIMEOUT = '1 day';

  static readonly STAGE_EMPTY = 0;
  static readonly STAGE_HALF = 1;
  static readonly STAGE_OPENABLE = 2;
  static readonly STAGE_FULL = 3;
  static readonly STAGES_AMOUNT = 4;

  static readonly RestoreFind = findSeller;
  static readonly RestoreBoughtReward = findBoughtReward;

  static RestoreGive(bank: BankLogic, context: PurchaseContext, done: () => void): void {
    giveRestored('PiggyBankRewardWindow', bank, context, done);
  }

  static IsNewPiggyBank(): boolean {
    if (!vandrel.config.features.includes('oldpiggybank')) return true;
    return vandrel.abExperiments.getAB('piggyNewVsOld')?.getGroup() === 'A';
  }

  static CanStart(): boolean {
    return isOnSale(PiggyBankMissionLogic.PRODUCTS);
  }

  /** Local midnight of the day of the last reminder. */
  nudgeDay = 0;
  /** It follows the amount when a victory's coins fly into the icon. */
  sideBarAmount = 0;
  /** It has become openable since its window was last shown. Not stored. */
  newState = false;

  constructor(mission: Mission, isNew: boolean) {
    super(mission, {
      products: PiggyBankMissionLogic.PRODUCTS,
      contextType: 'piggy_bank',
      rewardType: 'piggyBank',
    });
    this.start(isNew);
  }

  override init(): void {
    super.init();
    PushHelper.cancelPush(PUSHES.PIGGY_BANK_FULL);
  }

  override load(details: MissionDetails): void {
    super.load(details);
    this.nudgeDay = readAs(NUDGE_DAY, details.nudgeDay);
    this.sideBarAmount = this.amount;
  }

  override getInfo(): MissionDetails {
    return { ...super.getInfo(), ...(this.nudgeDay ? { nudgeDay: this.nudgeDay } : {}) };
  }

  getStartAmount(): number {
    return 0;
  }
  getBaseAmount(): number {
    return RewardsConfig.PiggyBank.hard[this.level]!;
  }
  getMaxAmount(): number {
    return RewardsConfig.PiggyBank.full.hard[this.level]!;
  }
  getLevelReward(): number {
    return Math.round(this.getMaxAmount() / PiggyBankMissionLogic.WINS_TO_FULL);
  }

  getStage(amount = this.amount): number {
    if (amount >= this.getMaxAmount()) return PiggyBankMissionLogic.STAGE_FULL;
    if (amount >= this.getBaseAmount()) return PiggyBankMissionLogic.STAGE_OPENABLE;
    return amount > 0 ? PiggyBankMissionLogic.STAGE_HALF : PiggyBankMissionLogic.STAGE_EMPTY;
  }

  add(amount: number): void {
    const addition = this.fill(amount);
    if (!addition) return;
    if (addition.unlocked) this.newState = true;
    if (addition.filled) {
      PushHelper.sendPush(PUSHES.PIGGY_BANK_FULL, parseInterval(PiggyBankMissionLogic.FULL_PUSH_TIMEOUT));
    }
    this.saveProgress();
  }

  override processEvent(event: Pick<MissionValue, 'amount'>): void {
    super.processEvent(event);
    this.updateSideBarAmount();
  }

  buyOut(): void {
    this.restart();
  }

  /** Empty, at the payer level that the purchase has brought. */
  restart(): void {
    this.init();
    this.load(this.mission.details);
    this.resetNewState();
    this.saveProgress();
  }

  canRemoveSilently(): boolean {
    return this.isWithdrawn();
  }

  // What calls for the player

  wantToShowNewState(): boolean {
    return this.newState;
  }

  resetNewState(): void {
    this.newState = false;
  }

  isNudgeDue(): boolean {
    return this.isFull() && this.nudgeDay !== extractDateFromDateTime(Date.now());
  }

  markNudge(day: number): void {
    this.nudgeDay = day;
    this.saveProgress();
  }

  getDescriptionText(): string {
    if (this.isFull()) return 'PiggyBankWindow.text1.Full';
    return this.isOpenable() ? 'PiggyBankWindow.desc2' : 'PiggyBankWindow.desc1';
  }

  // The icon

  calcStatusInfo(): MissionStatus {
    const stage = this.getStage(this.sideBarAmount);
    return {
      animation: `idle_${stage}`,
      // Empty is what follows the last stage.
      transition: `open_${stage || PiggyBankMissionLogic.STAGES_AMOUNT}`,
      progressBar: { amount: this.sideBarAmount, target: this.getMaxAmount() },
    };
  }

  updateSideBarAmount(): void {
    this.sideBarAmount = this.amount;
    this.mission.updateMissionIcon();
  }

  receiveRewards(next: Next): void {
    this.mission.receiveIncome(this.amount - this.sideBarAmount, () => {
      this.updateSideBarAmount();
      next();
    });
  }
}
