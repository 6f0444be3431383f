/*
 * Carries one purchase at a time through login, store and validation, and gives the game one
 * answer. `_purchaseInner` turns away what cannot start, and `startRun` then plays the three
 * steps, which share a `Run`: the store step leaves the purchase and its pending entry there for
 * validation. A step that fails ends the run with its code. Stores and servers may answer after
 * the run has ended, so the steps ask their own player first and hand a paid latecomer to
 * `restoreLatePurchase`.
 */
import { ConnectorActionPlayer, type Step } from '../core/ConnectorActionPlayer';
import { connector } from '../core/connector';
import { CODE_CANCELLED, CODE_FAILED, CODE_SUCCEED, PLUGIN_IDS, SOURCES } from '../core/constants';
import { ERRORS } from '../core/errors';
import { once } from '../core/utils/callbacks';
import { attempt } from '../core/utils/throwAsync';
import { parseInterval } from '../core/utils/values';
import type { PurchaseCallback } from './Payments';
import { PaymentsDelivery } from './PaymentsDelivery';
import { nameForLog } from './paymentIds';
import { reportFailure, reportLateAnswer, reportLateValidation } from './reports';
import type {
  FailureDetails,
  PaymentCode,
  PendingPurchaseContext,
  PurchaseRecord,
  PurchaseRequest,
  PurchaseResult,
  PurchaseState,
  StoreProduct,
} from './types';

const { ALREADY_OPEN, CANCEL, EMAIL_REQUIRED, PENDING, PRODUCT_NOT_FOUND, TIMEOUT, UNKNOWN } =
  ERRORS.PURCHASE;

/**
 * Sources and plugin ids together. A way to pay that is not listed here requires a login.
 */
const WITHOUT_LOGIN = [
  SOURCES.MICROSOFT,
  SOURCES.PLINGA,
  PLUGIN_IDS.IAP,
  SOURCES.RUSTORE,
  SOURCES.ONESTORE,
  SOURCES.YANDEX,
  SOURCES.TEST,
  PLUGIN_IDS.YOOKASSA,
  PLUGIN_IDS.ROBOKASSA,
  PLUGIN_IDS.XSOLLA,
];

/**
 * The two forms are told apart by the presence of `result`.
 */
type Outcome = { result: PurchaseResult } | { code: PaymentCode; details?: FailureDetails };

/** What the steps of one purchase share. Their answers can come after its player has stopped. */
interface Run {
  /**
   * Kept here because `this.purchasePlayer` may already belong to the next purchase when a late
   * answer comes.
   */
  readonly player: ConnectorActionPlayer;
  readonly request: PurchaseRequest;
  readonly product: StoreProduct;
  /** Both from the store step on. */
  entry?: PendingPurchaseContext;
  purchase?: PurchaseRecord;
}

/** Fourth link of `PaymentsManager`: one purchase, from the game's request through store and server to its answer. */
export class PaymentsCheckout extends PaymentsDelivery {
  static readonly STORE_TIMEOUT = '3 minutes';
  static readonly VALIDATE_TIMEOUT = '3 minutes';
  static readonly VALIDATE_INTERVAL = '2 seconds';
  static readonly VALIDATE_MAX_INTERVAL = '1 minute';
  static readonly VALIDATE_BACKOFF = 1.4;
  static readonly STATE_PURCHASE = 'purchase';
  static readonly STATE_VALIDATE = 'validate';

  isLoginRequired(): boolean {
    // Must come before the list, which contains Xsolla and would let guests buy here too.
    if (this.oneOf(PLUGIN_IDS.XSOLLA) && connector.platform.oneOf(SOURCES.CRAZY)) return true;
    return !this.oneOf(WITHOUT_LOGIN);
  }

  isEmailRequired(): boolean {
    return this.oneOf(PLUGIN_IDS.YOOKASSA, PLUGIN_IDS.ROBOKASSA);
  }

  canDeliverLate(): boolean {
    return this.plugin.canDeliverLate();
  }

  getPurchaseState(): PurchaseState | undefined {
    return this.getPlugin()?.getPurchaseState();
  }

  /** The call-back is called once. On failure it gets nothing: the code comes just before, with "error:purchase". */
  purchase(given: PurchaseRequest | undefined, callback: (result?: PurchaseResult) => void): void {
    const request = given ?? {};
    const answer = this.startRequest(callback);
    this._purchaseInner(request, (outcome) => {
      if ('result' in outcome) {
        const { result } = outcome;
        // Marked before the event and the answer, as the game may consume the purchase in either.
        this.markUnconsumed(result.purchase);
        this.trigger('purchase', result);
        attempt(() => this.logPurchase(result.purchase));
        answer(result);
        return;
      }
      this.trigger('error:purchase', outcome.code, request);
      const product = this.getLocalizedProduct(request.id ?? request.tag);
      attempt(() => reportFailure(product, outcome.code, outcome.details));
      // A cancelled purchase is not expected to arrive any more. After another failure the store
      // may still complete it, so a restore is tried soon.
      if (outcome.code !== CANCEL && this.canDeliverLate()) this.restoreSoon();
      answer();
    });
  }

  /** The store may still complete it; it then comes as a restore. */
  stopCurrentPurchase(): void {
    // The state is set from the store step on, so a purchase without one is still at the login.
    this.stopPurchasePlayer({ error: `terminated_${this.getPurchaseState() ?? 'login'}` });
  }

  stopPurchasePlayer(details?: FailureDetails): void {
    const player = this.purchasePlayer;
    // Forgotten first: whoever hears of the failure may start the next purchase at once.
    this.purchasePlayer = undefined;
    player?.stop(UNKNOWN, details);
  }

  /**
   * The first check that fails decides the code: an unknown product gives `PRODUCT_NOT_FOUND` even
   * while another purchase is running. A request turned away here leaves the running purchase
   * alone, and `done` is called before this method returns.
   */
  _purchaseInner(request: PurchaseRequest, done: (outcome: Outcome) => void): void {
    const product = this.getLocalizedProduct(request.id ?? request.tag);
    if (!product?.productId) done({ code: PRODUCT_NOT_FOUND });
    else if (this.isPurchaseRunning()) done({ code: ALREADY_OPEN });
    else if (!this.isConnected()) done({ code: ERRORS.NOT_CONNECTED });
    else if (this.isEmailRequired() && !request.email) done({ code: EMAIL_REQUIRED });
    else this.startRun(request, product, done);
  }

  private startRun(request: PurchaseRequest, product: StoreProduct, done: (outcome: Outcome) => void): void {
    // Created empty, because the steps need the run and the run needs the player.
    const player = new ConnectorActionPlayer([]);
    const run: Run = { player, request, product };
    player.add([this.createLoginStep(), this.createStoreStep(run), this.createValidateStep(run)]);
    player.onComplete(() => this.plugin.setPurchaseState());
    player.onFailure((code, details) =>
      done({ code: (code as PaymentCode) || UNKNOWN, details: details as FailureDetails }),
    );
    this.purchasePlayer = player;
    // `purchase` is set by then: the store step goes on only with a paid purchase.
    player.play(() => done({ result: { purchase: run.purchase!, product } }));
  }

  private createLoginStep(): Step {
    return (next, fail) => {
      if (!this.isLoginRequired()) return next();
      connector._socialManager.enforceLogin((error) => (error ? fail(error) : next()));
    };
  }

  private createStoreStep(run: Run): Step {
    const { player, request, product } = run;
    return (next, fail) => {
      // Held for the whole step, so that the answer is judged by the plugin that was asked, even
      // if the manager has changed to another.
      const { plugin } = this;
      const { timeouts } = connector;
      console.log('PaymentsManager purchase start', product.productId, product.itemId);
      // Before the store is asked, since both `onCreated` and the answer attach a payment id to
      // this entry.
      const entry = this.savePendingPurchaseContext(product.productId, request.context);
      run.entry = entry;
      plugin.setPurchaseState(PaymentsCheckout.STATE_PURCHASE);
      // Ends only our waiting. The store is not told, and may still answer with a paid purchase.
      const giveUp = () => fail(TIMEOUT, { error: 'store_timeout' });
      const timeoutMs = parseInterval(PaymentsCheckout.STORE_TIMEOUT);
      // No limit where the payments server sells.
      const timer = plugin.isServerValidated() ? undefined : timeouts.setTimeout(giveUp, timeoutMs);

      const onAnswer: PurchaseCallback = (storesCode, purchase, details) => {
        timeouts.clearTimeout(timer);
        if (purchase && entry.context) purchase.context = entry.context;
        console.log('PaymentsManager purchase result', product.productId, product.itemId, storesCode);
        if (purchase) console.log('PaymentsManager purchase', nameForLog(purchase));
        // A purchase is tied to its entry whatever the code. Without one, a clear refusal and a
        // pending payment are noted, while an unclear failure leaves the entry as it is, because
        // money may have been taken.
        if (purchase) this.attachPendingPaymentId(entry, purchase);
        else if (isRefusal(storesCode, details) || plugin.isServerValidated()) this.noteRefused(entry);
        else if (storesCode === PENDING) this.noteAwaited(entry);
        run.purchase = purchase;

        // For testing restores: a paid purchase is treated as failed, so it has to come back by a
        // restore.
        const code = request.testRestore ? UNKNOWN : storesCode;
        const isPaid = code === CODE_SUCCEED && purchase !== undefined;
        if (player.isStopped()) {
          reportLateAnswer(product, code, purchase, details);
          // The game has had its answer for this request, so the purchase can reach it only as a
          // restore.
          if (isPaid) this.restoreLatePurchase(purchase);
        } else if (!isPaid) fail(code, details);
        else if (this.isPurchaseConsumed(purchase)) {
          // Consumed here before, yet offered again by the store: it is closed there once more,
          // and the failure keeps the game from giving the goods twice.
          this.consume(purchase);
          fail(UNKNOWN, { error: 'consumed' });
        } else next();
      };
      // `once` because a second answer would run the steps after this one again.
      plugin.purchase(product, once(onAnswer), {
        email: request.email,
        onCreated: (purchase) => this.attachPendingPaymentId(entry, purchase),
      });
    };
  }

  private createValidateStep(run: Run): Step {
    return (next, fail) => {
      const purchase = run.purchase!;
      this.plugin.setPurchaseState(PaymentsCheckout.STATE_VALIDATE);
      console.log('PaymentsManager validate start', nameForLog(purchase));
      this.validateWithRetries(purchase, (code) => {
        console.log('PaymentsManager validate result', nameForLog(purchase), code);
        this.attachPendingPaymentId(run.entry!, purchase);
        // Or the store would offer the rejected purchase for ever.
        if (code === CODE_FAILED) this.consume(purchase);
        // No verdict in time is no rejection: the game hears `PENDING`, and the purchase is not
        // consumed.
        if (code !== CODE_SUCCEED) fail(code === CODE_CANCELLED ? PENDING : code);
        else if (run.player.isRunning()) next();
        else {
          // The verdict is good, but the run was stopped while the validator was busy.
          reportLateValidation(run.product, purchase);
          this.restoreLatePurchase(purchase);
        }
      });
    };
  }

  /** `CODE_CANCELLED` when the time is over and there is still no verdict. */
  validateWithRetries(purchase: PurchaseRecord, callback: (code: PaymentCode) => void): void {
    // Kept over a change of plugins: another store's validator would reject this purchase.
    const { plugin } = this;
    const { VALIDATE_TIMEOUT, VALIDATE_INTERVAL, VALIDATE_MAX_INTERVAL, VALIDATE_BACKOFF } = PaymentsCheckout;
    // Checked only when an answer comes. A retry already scheduled still asks after this time, so
    // the whole can last longer than the timeout.
    const endTime = Date.now() + parseInterval(VALIDATE_TIMEOUT);
    const ask = (attempt: number) =>
      plugin.validate(purchase, (code) => {
        // A server's plugin has been asking all this time by itself.
        if (code !== CODE_CANCELLED || plugin.isServerValidated() || Date.now() > endTime)
          return callback(code);
        // The waits grow by 1.4: 2 s, 2.8 s, 3.92 s and so on. Attempt 10 gives 57.9 s; attempt 11
        // would give 81 s and is cut to 60.
        const delayMs = Math.min(
          parseInterval(VALIDATE_INTERVAL) * VALIDATE_BACKOFF ** attempt,
          parseInterval(VALIDATE_MAX_INTERVAL),
        );
        console.log('PaymentsManager validate retry', purchase.productId, attempt + 1, Math.round(delayMs));
        connector.timeouts.setTimeout(() => ask(attempt + 1), delayMs);
      });
    ask(0);
  }
}

/** A failure that says nothing was an answer that nobody could read, and the money may be taken. */
function isRefusal(code: PaymentCode, details: FailureDetails = {}): boolean {
  // A failure with `{ error: 'x' }` is a refusal; one with no details, or with an empty object, is
  // not. `PENDING` never is, whatever its details.
  return code === CANCEL || (code !== PENDING && Object.keys(details).length > 0);
}
