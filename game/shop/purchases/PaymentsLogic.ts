import type { PurchaseRecord } from '#connector';
import { Messages } from '../../bundles/Messages';
import { ActionPlayer, type Fail, type Next } from '../../core/ActionPlayer';
import { attempt, EMPTY_FUNCTION, once, waitNoMore } from '../../core/callbacks';
import { whenAllInitialized } from '../../core/initialized';
import { parseInterval } from '../../core/intervals';
import { listen } from '../../core/listen';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { validateEmail } from '../../core/texts';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { getRunningScene } from '../../media/runningScene';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsList } from '../../player/rewards/RewardsList';
import { windowStep } from '../../scenes/focus/windowStep';
import { vandrel } from '../../vandrel';
import { type BuyCallback, type BuyOptions, Product } from '../products/Product';
import type { ProductType } from '../products/ProductRow';
import { contextForLog, type PurchaseContext } from '../products/PurchaseContext';
import { deliverBought } from '../products/showBoughtRewards';
import { isDelivered, markDelivered } from './deliveries';
import { PaymentOverlay } from './PaymentOverlay';
import { PURCHASE_PROGRESS, PurchaseRestores } from './PurchaseRestores';
import { ERROR_WINDOWS, type PurchaseErrorCode, showPurchaseError } from './purchaseErrors';
import { toItemId } from './purchaseLog';

const { STATS, EARN } = vandrelEvents;
const VERDICT_TIMEOUT_MS = 10_000;

/**
 * The game's side of every purchase for money or videos. The connector talks to store and server; here the reward is
 * given and stored, and only then is the purchase consumed.
 */
export class PaymentsLogic extends PurchaseRestores {
  static readonly ERROR_WINDOWS = ERROR_WINDOWS;
  /** An older build is expected to ask for products that the store no longer has. */
  static readonly UNKNOWN_PRODUCTS_ERRORS_PERIOD = parseInterval('3 month');
  static readonly contextForLog = contextForLog;

  /** Steps of the purchase that runs, or of the last one. */
  purchasePlayer?: ActionPlayer;
  overlay?: PaymentOverlay;
  /** Frees the overlay's focus. */
  oncePaymentOverlayClosed?: Next;
  unkonwnProductsLogged = false;
  unkonwnSubscriptionsLogged = false;

  constructor() {
    super();
    const { payments } = connector;
    payments.on('productsLoaded', registerCurrencyImages);
    payments.on('restore', (purchase) => this.onRestore(purchase));
    payments.on('changeStatus', () => whenAllInitialized(() => vandrel.flags.update()));
    payments.on('error:purchase', (code) => this.onPurchaseError(code));
    payments.on('error:unknownProducts', (ids) => this.reportMissing(ids, 'unkonwnProductsLogged'));
    payments.on('error:unknownSubscriptions', (ids) => this.reportMissing(ids, 'unkonwnSubscriptionsLogged'));
    payments.on('pluginChanged', () => {
      this.restoringPaymentId = undefined;
      this.setPendingPurchaseToRestore();
      PaymentOverlay.initialize();
    });
    PaymentOverlay.initialize();
    // A restore that has waited for the server's copy on a free screen would wait for the next window to close.
    connector.synchronizer.on('changeStatus', () => setTimeout(() => this.showRestore(), 0));
    vandrel.gameManager.on('resume', () => payments.loadProductsThrottled());
    // A store that has connected before anybody listened would wait half a minute for its next look.
    payments.restoreCallback(EMPTY_FUNCTION);
  }

  /** For buttons that are enabled only while the store is connected, and show its price. */
  onChangeStatus(listener: () => void, owner: object): void {
    const { payments } = connector;
    listen(payments, 'changeStatus', listener, owner);
    listen(payments, 'productsLoaded', listener, owner);
  }

  // For money

  purchase(product: Product, callback: BuyCallback, options: BuyOptions = {}): void {
    if (this.purchasePlayer?.isRunning()) {
      showPurchaseError(connector.ERRORS.PURCHASE.ALREADY_OPEN);
      callback(false);
      return;
    }
    let email: string | undefined;
    let context: PurchaseContext | undefined;
    let bought: PurchaseRecord;
    const askForEmail = (next: Next, fail: Fail) =>
      this.getEmail((given) => {
        email = given;
        if (email) next();
        else fail(connector.ERRORS.PURCHASE.EMAIL_REQUIRED);
      });
    const player = new ActionPlayer([
      logIn,
      // The server's copy is about to replace whatever would be given now.
      (next, fail) => (connector.synchronizer.status === 'pull' ? fail() : next()),
      (next, fail) => (connector.payments.isEmailRequired ? askForEmail(next, fail) : next()),
      (next) => {
        logOpening();
        this.createOverlay();
        next();
      },
      (next, fail) => {
        context = this.createPurchaseContext(product);
        // While the player pays, the server tells whether another phone has got further.
        connector.synchronizer.addSendTask('payments');
        connector.synchronizer.send();
        const testRestore = vandrel.config.testRestore as boolean | undefined;
        // The connector raises its error before it answers, so the failure needs no code.
        connector.payments.purchaseCallback({ id: product.itemId, context, email, testRestore }, (result) => {
          if (!result) return fail();
          bought = result.purchase;
          next();
        });
      },
      waitForVerdict,
    ]);
    this.purchasePlayer = player;
    player.onComplete(() => this.removeOverlay());
    player.onFailure((code) => {
      if (code) this.onPurchaseError(code as PurchaseErrorCode);
      callback(false);
    });
    player.play(() => {
      if (!isProgressToBeReplaced()) return this.deliver(product, bought, callback, options);
      // Given now, it would be gone with this device's copy. As a restore it waits, and is added to the other one.
      callback(false);
      this.onRestore({ ...bought, context, restore: true });
    });
  }

  /** With what the seller gives now, so that a restore gives the same when the seller is gone. */
  createPurchaseContext(product: Product): PurchaseContext | undefined {
    const { context = {} } = product;
    const strategy = this.getRestoreLogic(product, context);
    const reward = strategy.getBoughtReward(context);
    if (RewardsList.isEmpty(reward)) return product.context;
    return { ...context, reward, location: strategy.requiredLocation(product, context) };
  }

  getEmail(callback: (email?: string) => void): void {
    const { info, focusManager, EmailWindow } = vandrel;
    const stored = info.getValue('email');
    if (typeof stored === 'string' && validateEmail(stored)) {
      callback(stored);
      return;
    }
    if (focusManager.getState().important) {
      callback();
      return;
    }
    let email: string | undefined;
    const answer = once(() => callback(email));
    const open = () => {
      const window = new EmailWindow((given) => {
        email = given;
      });
      // When another focus takes the screen no step goes on, and the purchase would refuse all later ones.
      window.addCleaner(() => setTimeout(answer, 0));
      return window;
    };
    const goOn = (next: Next) => {
      next();
      answer();
    };
    const actions = [windowStep(open), goOn];
    focusManager.display({ focus: 'EmailWindow', stack: true, actions });
  }

  createOverlay(): void {
    vandrel.focusManager.display({
      focus: 'PaymentOverlay',
      stack: true,
      keepControls: true,
      action: (next) => {
        this.overlay = new PaymentOverlay();
        getRunningScene()!.addChild(this.overlay);
        this.oncePaymentOverlayClosed = next;
      },
    });
  }

  removeOverlay(): void {
    const { overlay, oncePaymentOverlayClosed } = this;
    this.overlay = undefined;
    this.oncePaymentOverlayClosed = undefined;
    overlay?.removeFromParent();
    oncePaymentOverlayClosed?.();
  }

  onPurchaseError(code: PurchaseErrorCode): void {
    const { CANCEL, INVALID_EMAIL } = connector.ERRORS.PURCHASE;
    if (code === CANCEL) {
      vandrel.notification.create(Messages.get('PurchaseError.cancelled'));
      return;
    }
    if (code === INVALID_EMAIL) vandrel.info.setKeyValue('email', '');
    showPurchaseError(this.overlay?.terminated ? 'purchase_terminated' : code);
  }

  private deliver(
    product: Product,
    purchase: PurchaseRecord,
    callback: BuyCallback,
    options: BuyOptions,
  ): void {
    const { playInTwoTabs, metrics, abExperiments, dataLoader } = vandrel;
    // Unconsumed, it comes as a restore to the copy of the game that owns the storage.
    if (!playInTwoTabs.isSessionAlive()) {
      callback(false);
      return;
    }
    // The store has answered with an earlier purchase, which the app had given but not lived to consume.
    if (isDelivered(purchase)) {
      this.onPurchaseError(connector.ERRORS.PURCHASE.UNKNOWN);
      callback(false);
    } else {
      attempt(() => {
        metrics.logEvent(STATS.PRODUCT.SUCCESS);
        abExperiments.allLogEvent(STATS.PRODUCT.SUCCESS);
        this.logPurchase(product, purchase);
        product.showBoughtMessage(product.reward);
      });
      markDelivered(purchase);
      this.giveReward(product.reward, options);
      attempt(() => callback(true));
    }
    if (dataLoader.processSaveQueue()) this.consumeWithEvents(purchase, product.itemId);
  }

  // For videos

  /** One video. The call-back hears true for the last one of the price. */
  purchaseVideoProduct(product: Product, callback: BuyCallback, options: BuyOptions = {}): void {
    const onWatched = () => {
      const count = product.getVideoProgress() + 1;
      const isPaid = count >= (product.price ?? 1);
      product.saveVideoProgress(isPaid ? 0 : count);
      if (isPaid) {
        vandrel.metrics.logEvent(STATS.VIDEO_PRODUCT_BUY, { itemId: product.itemId });
        this.giveReward(product.reward, { ...options, type: Product.TYPE_ADS });
      }
      callback(isPaid);
    };
    const retry = () => this.purchaseVideoProduct(product, callback, options);
    vandrel.rewardedAdsManager.playRewarded(product.getAdsLimit(), onWatched, () => callback(false), retry);
  }

  giveReward(reward?: RewardRecord, options: BuyOptions & { type?: ProductType } = {}): void {
    vandrel.user.incProgressCompare(PURCHASE_PROGRESS);
    vandrel.effects.fire('ui.shop.buy');
    if (!reward || options.noRewardWindow) return;
    const { createAdsRewardWindow, createPurchaseWindow } = RewardWindow;
    deliverBought(reward, {
      event: EARN.PURCHASE,
      focus: 'purchaseRewardWindow',
      createWindow: options.type === Product.TYPE_ADS ? createAdsRewardWindow : createPurchaseWindow,
    });
  }

  private reportMissing(
    storeIds: string[],
    flag: 'unkonwnProductsLogged' | 'unkonwnSubscriptionsLogged',
  ): void {
    const end = Date.parse(vandrel.config.buildTime) + PaymentsLogic.UNKNOWN_PRODUCTS_ERRORS_PERIOD;
    if (this[flag] || !(end > Date.now())) {
      console.error('platform missed some products', storeIds);
      return;
    }
    this[flag] = true;
    for (const id of storeIds) vandrel.metrics.logEvent(STATS.MISSING_PRODUCTS, { productId: toItemId(id) });
  }
}

function registerCurrencyImages(): void {
  for (const { currency, currencyImage } of connector.payments.products) {
    if (currencyImage) Product.RegisterCurrencyImage(currency, currencyImage);
  }
}

function logIn(next: Next, fail: Fail): void {
  if (!connector.payments.isLoginRequired) {
    next();
    return;
  }
  const answer = (code: number) =>
    code === connector.CODE_SUCCEED ? next() : fail(connector.ERRORS.PURCHASE.LOGIN_FAILED);
  vandrel.SocialManager.enforceLogin(answer, { strict: true, signInWindow: 'purchase' });
}

/** Verdict of a session check that is on its way. */
function waitForVerdict(next: Next): void {
  const { synchronizer, SYNC_STATUS } = connector;
  if (synchronizer.started && synchronizer.status === SYNC_STATUS.INIT) {
    // After the placements, which settle a conflict.
    const goOn = waitNoMore(VERDICT_TIMEOUT_MS, () => setTimeout(next, 0));
    synchronizer.once('changeStatus', () => goOn());
  } else next();
}

function isProgressToBeReplaced(): boolean {
  const { synchronizer, SYNC_STATUS } = connector;
  return synchronizer.status === SYNC_STATUS.PULL || synchronizer.status === SYNC_STATUS.WAIT;
}

function logOpening(): void {
  const { metrics, abExperiments } = vandrel;
  metrics.logEvent(STATS.PRODUCT.OPEN);
  abExperiments.allLogEvent(STATS.PRODUCT.OPEN);
  if (connector.social.isLoggedIn()) abExperiments.allLogEvent(`${STATS.PRODUCT.OPEN}_logged_in`);
}

registerPlacement('showRestore', {
  type: TRIGGERS.FREE_FOCUS,
  filter: () => vandrel.paymentsLogic.pendingPurchaseToRestore,
  action: () => vandrel.paymentsLogic.showRestore(),
});
