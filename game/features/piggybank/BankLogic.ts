import { readAs, shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { GameBase } from '../../levels/game/GameBase';
import { OUTCOMES } from '../../levels/outcome/outcomes';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { Mission } from '../../missions/model/Mission';
import type { MissionDetails } from '../../missions/model/MissionConfig';
import type { MissionLogic } from '../../missions/model/MissionLogic';
import type { MissionValue } from '../../player/rewards/missionType';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { type BuyCallback, Product } from '../../shop/products/Product';
import { deliverBought } from '../../shop/products/showBoughtRewards';
import { PaymentsHistory } from '../../shop/purchases/PaymentsHistory';
import { ICONS_BY_NAME } from '../../ui/widgets/textIcons';
import { vandrel } from '../../vandrel';

/** What tells the two banks apart in the store and in a level's rewards. */
export interface BankKind {
  /** By payer level. */
  products: readonly string[];
  contextType: string;
  rewardType: string;
}

/** The goals that an addition has reached. */
export interface Addition {
  unlocked: boolean;
  filled: boolean;
}

const DETAILS = shape.record({ level: shape.count(0), amount: shape.amount() });

/** What both piggy banks do: they fill with every victory, and from their base amount on they can be bought. */
export abstract class BankLogic implements MissionLogic {
  /** A big whale counts as a whale. */
  static CalcLevel(): number {
    return Math.min(vandrel.paymentsHistory.classify(), PaymentsHistory.BRACKET_WHALE);
  }

  /** The payer level at its start. It chooses product and amounts. */
  level = 0;
  /** Where the window's next count begins. Not stored. */
  lastShownAmount = 0;

  constructor(
    readonly mission: Mission,
    private readonly kind: BankKind,
  ) {}

  abstract getStartAmount(): number;
  abstract getBaseAmount(): number;
  abstract getMaxAmount(): number;
  abstract getLevelReward(): number;
  abstract getDescriptionText(): string;
  abstract add(amount: number): void;
  /** Its content has been paid for and given. */
  abstract buyOut(): void;

  get amount(): number {
    return this.mission.result;
  }

  // Storage

  /** For the end of a subclass's constructor, when its own fields are there. */
  protected start(isNew: boolean): void {
    if (isNew) this.init();
    this.load(this.mission.details);
    if (this.isWithdrawn()) this.mission.complete();
  }

  init(): void {
    const { mission } = this;
    this.level = BankLogic.CalcLevel();
    if (this.isWithdrawn()) {
      mission.complete();
      return;
    }
    mission.result = this.getStartAmount();
    mission.details = { level: this.level, amount: this.amount };
  }

  load(details: MissionDetails): void {
    const { level, amount = this.amount } = readAs(DETAILS, details);
    this.level = Math.min(level, this.kind.products.length - 1);
    this.mission.result = Math.max(0, Math.min(Math.floor(amount), this.getMaxAmount()));
    this.lastShownAmount = this.amount;
  }

  getInfo(): MissionDetails {
    return { level: this.level, amount: this.amount };
  }

  saveProgress(): void {
    this.mission.update(0, this.getInfo());
  }

  // Filling

  gamePlayed(game: GameBase): void {
    if (game.outcome === OUTCOMES.VICTORY) game.rewards[this.kind.rewardType] = this.getLevelReward();
  }

  processEvent({ amount }: Pick<MissionValue, 'amount'>): void {
    this.add(amount);
  }

  /** Counts and reports; the caller saves. Undefined for a full bank. */
  protected fill(amount: number): Addition | undefined {
    if (this.isFull()) return undefined;
    const { mission } = this;
    mission.logEvent(Mission.EVENTS.MISSION_POINTS, { value: amount });
    mission.logEvent(Mission.EVENTS.MISSION_ACTION, { once: true });
    const wasLocked = !this.isOpenable();
    mission.result = Math.min(this.amount + amount, this.getMaxAmount());
    const addition = { unlocked: wasLocked && this.isOpenable(), filled: this.isFull() };
    if (addition.unlocked) vandrel.metrics.logEvent(`${vandrelEvents.PIGGY_BANK}_unlocked`);
    if (addition.filled) vandrel.metrics.logEvent(`${vandrelEvents.PIGGY_BANK}_full`);
    return addition;
  }

  isOpenable(): boolean {
    return this.amount >= this.getBaseAmount();
  }

  isFull(): boolean {
    return this.amount >= this.getMaxAmount();
  }

  // Selling

  getProduct(): Product | undefined {
    const { products, contextType } = this.kind;
    return Product.CreateById(products[this.level]!, {
      type: contextType,
      mission: Number(this.mission.type),
    });
  }

  /** The store does not sell its product. A store that has listed nothing yet takes no coins away. */
  isWithdrawn(): boolean {
    return !this.getProduct() && connector.payments.products.length > 0;
  }

  getCurrentPrice(): string {
    return this.getProduct()?.getCurrentPrice() ?? '';
  }

  getRewardCurrency(): 'hard' {
    return 'hard';
  }

  getReward(): RewardRecord {
    return { [this.getRewardCurrency()]: this.amount };
  }

  /** Below the base amount nothing is bought, and the call-back hears true. */
  buy(callback: BuyCallback): void {
    const product = this.getProduct();
    if (!this.isOpenable() || !product) {
      callback(!this.isOpenable());
      return;
    }
    product.reward = this.getReward();
    const onAnswer = (isBought: boolean) => {
      if (isBought) this.deliver(product);
      callback(isBought);
    };
    product.buy(onAnswer, { noRewardWindow: true });
  }

  private deliver({ reward, type }: Product): void {
    const { createAdsRewardWindow, createPurchaseWindow } = RewardWindow;
    deliverBought(reward!, {
      event: vandrelEvents.EARN.PURCHASE,
      focus: 'purchaseRewardWindow',
      createWindow: type === Product.TYPE_ADS ? createAdsRewardWindow : createPurchaseWindow,
      // The server's copy may have replaced the mission while the player paid.
      mark: () => findBank(this.mission.type)?.buyOut(),
    });
  }

  // For the windows

  getProgressGoals(): [base: number, maximum: number] {
    return [this.getBaseAmount(), this.getMaxAmount()];
  }

  calculateProgress(amount: number): number {
    return amount / this.getMaxAmount();
  }

  getGoal(amount: number): string {
    return `${ICONS_BY_NAME.hard}${amount}`;
  }

  getLastShowAmountProgress(): number {
    return this.lastShownAmount;
  }

  setLastShowAmountProgress(amount: number): void {
    this.lastShownAmount = amount;
  }

  checkAvailableBottomButton(): boolean {
    return this.lastShownAmount >= this.getBaseAmount();
  }

  getControls(): 'MenuBarGoldItem' {
    return 'MenuBarGoldItem';
  }
}

/** Running or not. */
export function findBank(type: number | string | undefined): BankLogic | undefined {
  const logic = type === undefined ? undefined : vandrel.missionManager.findByType(type)?.logic;
  return logic instanceof BankLogic ? logic : undefined;
}

export function findRunningBank(type: number | undefined): BankLogic | undefined {
  const bank = findBank(type);
  return bank?.mission.isRunning() ? bank : undefined;
}
