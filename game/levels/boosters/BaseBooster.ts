import type { Availables } from '../../core/config';
import { EventEmitter } from '../../core/EventEmitter';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { ControlName } from '../../scenes/focus/HudControls';
import { vandrel } from '../../vandrel';
import { type BoosterRow, type BoosterType, getBoosterPrice } from './boosterTable';

declare module '../../scenes/focus/HudControls' {
  interface Controls {
    [booster: `hint_${number}`]: true;
  }
}

/** How a use was paid. */
export type UseType = (typeof vandrelEvents.BOOSTERS_USE_TYPE)[keyof typeof vandrelEvents.BOOSTERS_USE_TYPE];

const { HINT_USED, BOOSTERS_EXECUTE, BOOSTERS_USE, SPENT } = vandrelEvents;

interface BoosterEvents {
  changeAmount: [];
  freePrice: [];
  regularPrice: [];
  noHintFound: [];
  afterExecute: [isCancelled: boolean];
}

/** What a booster is, what it costs and how many the player holds. Raises "changeAmount", "freePrice", "regularPrice". */
export class BaseBooster extends EventEmitter<BoosterEvents> {
  static readonly AMOUNT_STATE = 0;
  static readonly ADS_STATE = 1;
  static readonly PRICE_STATE = 2;

  readonly type: BoosterType;
  readonly force: BoosterRow['force'];
  readonly limit: BoosterRow['limit'];
  readonly executeEffect: string;
  /** While the player learns it. */
  isFreePrice = false;
  /** One that was won is on its way to the button. */
  inRewardAnimation = false;
  /** Set by its button. */
  onGetView: () => unknown = () => undefined;
  private readonly rule: keyof Availables;

  constructor(
    readonly id: number,
    { type, force, limit, available, executeEffect = 'ui.button.click' }: BoosterRow,
  ) {
    super();
    this.type = type;
    this.force = force;
    this.limit = limit;
    this.rule = available;
    this.executeEffect = executeEffect;
  }

  getPrice(): { amount: number } {
    return { amount: getBoosterPrice(this.type) };
  }
  getAmount(): number {
    return vandrel.boosters.getAmount(this.id);
  }
  onChange(): void {
    this.trigger('changeAmount');
  }

  isAvailable(): boolean {
    const { gameModes, user, config } = vandrel;
    return !gameModes.noBoosters && user.checkAvailable(config.availables[this.rule]);
  }
  isForceAvailable(): boolean {
    return this.isAvailable() && !vandrel.forces.isShown(this.force);
  }
  /** Control of its button, among the controls around the scene. */
  getControlId(): ControlName {
    return `hint_${this.id}`;
  }

  /** At the intro of each level. */
  onGameStarted(): void {}

  setFreePrice(): void {
    this.isFreePrice = true;
    this.trigger('freePrice');
  }
  setRegularPrice(): void {
    this.isFreePrice = false;
    this.trigger('regularPrice');
  }

  // Paying

  canExecute(): boolean {
    return this.isFreePrice || this.getAmount() > 0;
  }

  /** Who can pay is not shown an ad. */
  isAdsAvailable(): boolean {
    const { adsLimits, AdsLimits, user } = vandrel;
    return adsLimits.state(this.limit) === AdsLimits.STATE_READY && !user.canTakeHard(this.getPrice().amount);
  }

  getState(): number {
    if (this.getAmount() > 0) return BaseBooster.AMOUNT_STATE;
    return this.isAdsAvailable() ? BaseBooster.ADS_STATE : BaseBooster.PRICE_STATE;
  }

  buy(): boolean {
    if (!vandrel.user.spendHard(`${SPENT.BOOSTER}_${this.type}`, this.getPrice().amount)) return false;
    vandrel.boosters.add(this.id);
    return true;
  }

  /** `isFree` is what the button offered at the press: the tutorial that ends with that press takes the free price back. */
  use(useType: UseType, isFree = this.isFreePrice): void {
    if (!isFree && this.getAmount() <= 0) return;
    if (!isFree) vandrel.boosters.take(this.id);
    this.logUseEvents(useType);
    this.onUsed();
  }

  logUseEvents(useType: UseType): void {
    const { metrics, Game } = vandrel;
    const parameters = { ...Game.currentGame?.getLevelStatsParams(), value: this.getPrice().amount };
    metrics.logEvent(HINT_USED, parameters);
    metrics.logEvent(`${BOOSTERS_EXECUTE}_${this.id}`, parameters);
    metrics.logEvent(`${BOOSTERS_USE}_${this.type}_${useType}`, parameters);
  }

  onUsed(): void {
    vandrel.eventBus.trigger('taskEvent', 'USE_BOOSTER');
    vandrel.eventBus.trigger('use_booster', { id: this.id });
  }
}
