import { once } from '../../core/callbacks';
import type { LocationId } from '../../player/locations/LocationConfig';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsList } from '../../player/rewards/RewardsList';
import type { FocusStep } from '../../scenes/focus/FocusManager';
import { showOnTop } from '../../scenes/windows/parts';
import { vandrel } from '../../vandrel';
import type { Logic } from '../offers/OfferConfig';
import type { Product } from '../products/Product';
import type { PurchaseContext } from '../products/PurchaseContext';

export type RestoreOutcome =
  | 'given'
  | 'already_owned'
  | 'context_reward'
  | 'restore_reward'
  | 'product_reward'
  | 'no_reward'
  | 'already_consumed';

/** Without an outcome when the purchase was given. It flushes the store and consumes the purchase. */
export type RestoreDone = (outcome?: RestoreOutcome) => void;

export interface RestorableOptions<Seller> {
  /** Where the purchase must be given; "main" is the main location. */
  location?: LocationId | ((product: Product, context: PurchaseContext) => LocationId | undefined);
  /** The seller, while it still sells: an offer, a running mission. */
  find?(context: PurchaseContext): Seller | undefined;
  /** Must give the reward before it returns: from then on the purchase counts as delivered. `done` may come later. */
  give?(seller: Seller, context: PurchaseContext, done: () => void): void;
  /** This very payment was given. What was paid for twice is owed twice. */
  isOwned?(seller: Seller, context: PurchaseContext): boolean;
  /** Asked at the purchase, and kept with it. */
  boughtReward?(context: PurchaseContext): RewardRecord | undefined;
  /**
   * For a seller that gives in a window of its own, some time later. Receive the reward, call `done`, and only then
   * make a reward window: that flushes the store, which must not hold the reward without the mark of its delivery.
   */
  listActions?(product: Product, context: PurchaseContext, done: RestoreDone): FocusStep[] | undefined;
}

/** What is to be done with a purchase whose strategy has no actions of its own. */
export interface Resolution {
  outcome: RestoreOutcome;
  seller?: unknown;
  reward?: RewardRecord;
}

interface SellingOffer {
  logic: { processBought(isBought: true, reward: RewardRecord | undefined, done: () => void): void };
}

const MAIN = 'main';

/** How a kind of seller gives a purchase that has ended outside of its own flow. */
export class Restorable<Seller = unknown> {
  /** By the type of a purchase's context, or by an item id. Sellers add theirs while the game loads. */
  static readonly BY_TYPE: Record<string, Restorable> = { default: new Restorable() };

  constructor(private readonly options: RestorableOptions<Seller> = {}) {}

  // Options that several sellers share

  static LocationOfferExpedition(_product: Product, { offer }: PurchaseContext): LocationId {
    return vandrel.offerManager.getOfferExpedition(offer);
  }

  static FindOffer<OwnLogic extends Logic = Logic>({ offer }: PurchaseContext) {
    return vandrel.offerManager.findOffer<OwnLogic>({ type: offer });
  }

  static GiveOffer(offer: SellingOffer, { reward }: PurchaseContext, done: () => void): void {
    offer.logic.processBought(true, reward, done);
  }

  static FindRunningMission({ mission }: PurchaseContext) {
    return mission === undefined ? undefined : vandrel.missionManager.findRunningMission(mission);
  }

  static readonly displayWindow = showOnTop;

  /** For `listActions` of a seller that has given this very payment before. */
  static AlreadyOwnedActions(done: RestoreDone): FocusStep[] {
    const finish: FocusStep = (next) => {
      done('already_owned');
      next();
    };
    return [finish];
  }

  static IsActiveLocation(id: LocationId): boolean {
    return vandrel.meta.isLocationActive(id);
  }

  static resolveOutcome(strategy: Restorable, product: Product, context: PurchaseContext): Resolution {
    const seller = strategy.find(context);
    if (seller)
      return strategy.isOwned(seller, context) ? { outcome: 'already_owned' } : { outcome: 'given', seller };
    const fallBacks: Resolution[] = [
      { outcome: 'context_reward', reward: context.reward },
      { outcome: 'restore_reward', reward: product.restoreReward },
      { outcome: 'product_reward', reward: product.reward },
    ];
    return fallBacks.find(({ reward }) => !RewardsList.isEmpty(reward)) ?? { outcome: 'no_reward' };
  }

  requiredLocation(product: Product, context: PurchaseContext): LocationId | undefined {
    const { location } = this.options;
    return typeof location === 'function' ? location(product, context) : location;
  }

  /** Where the player must go first. */
  pendingLocation(product: Product, context: PurchaseContext): LocationId | undefined {
    const { meta } = vandrel;
    const wanted = context.location ?? this.requiredLocation(product, context);
    if (wanted === undefined || (wanted !== MAIN && !Restorable.IsActiveLocation(wanted))) return undefined;
    const id = wanted === MAIN ? meta.getMainLocationId() : wanted;
    return String(id) === String(meta.selectedLocationId) ? undefined : id;
  }

  waitGoodMoment(product: Product, context: PurchaseContext): boolean {
    return !vandrel.environment.isMainScene() || this.pendingLocation(product, context) !== undefined;
  }

  find(context: PurchaseContext): Seller | undefined {
    return this.options.find?.(context);
  }

  isOwned(seller: Seller, context: PurchaseContext): boolean {
    return this.options.isOwned?.(seller, context) ?? false;
  }

  give(seller: Seller, context: PurchaseContext, done: () => void): void {
    const doneOnce = once(done);
    if (this.options.give) this.options.give(seller, context, doneOnce);
    else doneOnce();
  }

  getBoughtReward(context: PurchaseContext): RewardRecord | undefined {
    return this.options.boughtReward?.(context);
  }

  listActions(product: Product, context: PurchaseContext, done: RestoreDone): FocusStep[] | undefined {
    return this.options.listActions?.(product, context, done);
  }
}
