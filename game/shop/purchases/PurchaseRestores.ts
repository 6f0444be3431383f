import type { PurchaseRecord } from '#connector';
import { Messages } from '../../bundles/Messages';
import { attempt, once } from '../../core/callbacks';
import { whenAllInitialized } from '../../core/initialized';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import type { LocationId } from '../../player/locations/LocationConfig';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsList } from '../../player/rewards/RewardsList';
import type { FocusStep } from '../../scenes/focus/FocusManager';
import { windowStep } from '../../scenes/focus/windowStep';
import { vandrel } from '../../vandrel';
import { Product } from '../products/Product';
import { findRow } from '../products/ProductRow';
import { contextForLog, type PurchaseContext, readContext } from '../products/PurchaseContext';
import { receiveBoughtRewards } from '../products/showBoughtRewards';
import { isDelivered, markDelivered } from './deliveries';
import { consumeWithEvents, logPurchase, toItemId } from './purchaseLog';
import { Restorable, type RestoreOutcome } from './Restorable';

const { PRODUCT } = vandrelEvents.STATS;
const BUSY_STATUSES: readonly string[] = ['conflict', 'pull', 'push', 'wait'];

/** How much a purchase counts when two devices' copies of the player are compared. */
export const PURCHASE_PROGRESS = 50;

/** A purchase that is being given. */
interface Restore {
  purchase: PurchaseRecord;
  product: Product;
  context: PurchaseContext;
}

/**
 * Gives the purchases that have ended outside of their own flow: after a kill, a time-out or a late answer. Nothing of
 * it is stored; the connector offers a purchase again and again until it is consumed.
 */
export class PurchaseRestores {
  /** In milliseconds of game time. */
  static readonly RESTORE_TRAVEL_DELAY = 3000;

  /** Waits for the map and a free screen. A newer one replaces it. */
  pendingPurchaseToRestore?: PurchaseRecord;
  /** Id of the purchase whose giving has begun. */
  restoringPaymentId?: string;

  readonly logPurchase = logPurchase;
  readonly consumeWithEvents = consumeWithEvents;

  onRestore(purchase: PurchaseRecord): void {
    const { productId, paymentId, pendingMatch } = purchase;
    const context = findContext(purchase);
    vandrel.metrics.logEvent(PRODUCT.RESTORE_RECEIVED, {
      productId,
      itemId: context?.type ?? 'no_context',
      details: { paymentId, context: contextForLog(context), pendingMatch },
    });
    if (!productId || !connector.payments.getProduct(productId)) return;
    this.setPendingPurchaseToRestore(purchase);
    this.showRestore();
    // The store may answer while the game is starting and has no texts yet.
    whenAllInitialized(() => {
      if (this.findWaitingPurchase()) vandrel.notification.create(Messages.get('PurchaseRestore.pending'));
    });
  }

  setPendingPurchaseToRestore(purchase?: PurchaseRecord): void {
    this.pendingPurchaseToRestore = purchase;
    vandrel.eventBus.trigger('changePendingRestore');
  }

  /** Gives the pending purchase if this is the moment. The placements ask again at every free screen. */
  showRestore(): void {
    const { playInTwoTabs, focusManager, environment } = vandrel;
    const purchase = this.findWaitingPurchase();
    if (!purchase || !playInTwoTabs.isSessionAlive()) return;
    const context = findContext(purchase) ?? {};
    // Needs no screen, and the player must not be promised what they have got already.
    if (connector.payments.isConsumed(purchase) || isDelivered(purchase)) {
      this.finishRestore(purchase, context, 'already_consumed');
      return;
    }
    // The server's copy may still bring the context, and would replace whatever is given now.
    if (focusManager.isFocused() || this.isSyncRunning()) return;
    const product = createRestoredProduct(purchase, context);
    if (!product) {
      this.putOff(purchase);
      return;
    }
    const strategy = this.getRestoreLogic(product, context);
    if (strategy.waitGoodMoment(product, context)) {
      if (environment.isMainScene()) this.travelToRestore(strategy.pendingLocation(product, context));
      return;
    }
    this.restoringPaymentId = purchase.paymentId;
    const actions = this.listRestoreActions(strategy, { purchase, product, context });
    focusManager.display({ focus: 'restorePurchase', actions });
  }

  getRestoreLogic({ itemId }: Product, { type = '' }: PurchaseContext = {}): Restorable {
    const { BY_TYPE } = Restorable;
    return findRow(BY_TYPE, type) ?? findRow(BY_TYPE, itemId) ?? BY_TYPE.default!;
  }

  isSyncRunning(): boolean {
    const { status, started } = connector.synchronizer;
    return status === 'init' ? Boolean(started) : BUSY_STATUSES.includes(status);
  }

  travelToRestore(id?: LocationId): void {
    if (id === undefined) return;
    const { focusManager, notification, timeouts, meta } = vandrel;
    focusManager.display({
      focus: 'restoreTravel',
      actions: [
        (next) => {
          notification.create(Messages.get('PurchaseRestoredWindow.title'));
          timeouts.setTimeout(next, PurchaseRestores.RESTORE_TRAVEL_DELAY);
        },
        (next) => {
          meta.switchLocation(id);
          meta.gotoLocationScene(next);
        },
      ],
    });
  }

  consumeRestored(purchase: PurchaseRecord): void {
    const { paymentId, productId } = purchase;
    if (this.pendingPurchaseToRestore?.paymentId === paymentId) this.setPendingPurchaseToRestore();
    if (this.restoringPaymentId === paymentId) this.restoringPaymentId = undefined;
    vandrel.user.incProgressCompare(PURCHASE_PROGRESS);
    consumeWithEvents(purchase, toItemId(productId));
  }

  /** The pending purchase, unless it is being given or could not be stored. */
  private findWaitingPurchase(): PurchaseRecord | undefined {
    const purchase = this.pendingPurchaseToRestore;
    const isBeingGiven =
      this.restoringPaymentId !== undefined && this.restoringPaymentId === purchase?.paymentId;
    return isBeingGiven || !vandrel.dataLoader.enabled ? undefined : purchase;
  }

  /** Nothing tells what was bought. Unconsumed, it waits for a release that knows. */
  private putOff({ productId }: PurchaseRecord): void {
    console.error(`Restore of an unknown product: ${productId}`);
    this.setPendingPurchaseToRestore();
    this.restoringPaymentId = undefined;
  }

  private listRestoreActions(strategy: Restorable, restore: Restore): FocusStep[] {
    const { purchase, product, context } = restore;
    const announce = () => vandrel.eventBus.trigger('restore_purchase');
    // The payment enters the history in the same flush as the reward and its mark.
    const record = once(() => {
      markDelivered(purchase);
      attempt(() => logPurchase(product, purchase));
    });
    const complete = once((outcome: RestoreOutcome, reward?: RewardRecord) => {
      record();
      product.showBoughtMessage(context.reward ?? product.restoreReward ?? product.reward);
      if (vandrel.dataLoader.processSaveQueue()) this.finishRestore(purchase, context, outcome, reward);
    });

    const ownActions = strategy.listActions(product, context, (outcome) => {
      complete(outcome ?? 'given');
      if (!outcome) announce();
    });
    if (ownActions) return ownActions;

    const { outcome, seller, reward } = Restorable.resolveOutcome(strategy, product, context);
    if (reward) {
      const giveInWindow = () => {
        const rewards = receiveBoughtRewards(reward, vandrelEvents.EARN.PURCHASE);
        record();
        const window = RewardWindow.createRestoredWindow(rewards);
        announce();
        complete(outcome, reward);
        return window;
      };
      return [windowStep(giveInWindow)];
    }
    const give: FocusStep = (next) => {
      if (seller) {
        record();
        strategy.give(seller, context, () => complete(outcome));
        announce();
      } else if (outcome === 'no_reward' && !product.isSubscription()) this.putOff(purchase);
      else complete(outcome);
      next();
    };
    return [give];
  }

  private finishRestore(
    purchase: PurchaseRecord,
    context: PurchaseContext,
    outcome: RestoreOutcome,
    reward?: RewardRecord,
  ): void {
    this.consumeRestored(purchase);
    vandrel.metrics.logEvent(PRODUCT.RESTORE, {
      productId: toItemId(purchase.productId),
      itemId: outcome,
      details: { type: context.type, paymentId: purchase.paymentId, context: contextForLog(context), reward },
    });
  }
}

function findContext(purchase: PurchaseRecord): PurchaseContext | undefined {
  return readContext(connector.payments.getPaymentContext(purchase));
}

/** A remote catalogue may sell what this release has no row for. Then only the context can tell what was bought. */
function createRestoredProduct({ productId }: PurchaseRecord, context: PurchaseContext): Product | undefined {
  const stored = connector.payments.getProduct(productId);
  if (!stored) return undefined;
  const product = Product.CreateById(stored.itemId, context);
  if (product || RewardsList.isEmpty(context.reward)) return product;
  return Product.CreateOfStore(stored, { context });
}
