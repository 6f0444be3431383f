import { ConnectorActionPlayer, type Step } from '../core/ConnectorActionPlayer';
import { ConnectorRestClient } from '../core/ConnectorRestClient';
import { connector } from '../core/connector';
import { CODE_FAILED, CODE_SUCCEED, PLUGIN_IDS, SOURCES } from '../core/constants';
import { ERRORS } from '../core/errors';
import { once, timeredThrottle } from '../core/utils/callbacks';
import { parseInterval } from '../core/utils/values';
import { encodeUserId, type Payments, type PurchaseCallback, type TransactionsCallback } from './Payments';
import { PaymentsLedger } from './PaymentsLedger';
import { nameForLog } from './paymentIds';
import type { ConsumeResult, PaymentCode, PurchaseRecord } from './types';

export const THROTTLE_MS = 10_000;
const RESTORE_STEP_TIMEOUT = '1 minute';
const RESTORE_SOON_DELAYS = ['15 seconds', '1 minute', '5 minutes'];
/** `state` of a consumed purchase, as the payments server knows it. */
const CONSUMED_STATES = { bought: 2, restored: 4 };

type RestoreCallback = (purchase?: PurchaseRecord) => void;
/** Whether something is paid and not delivered. */
type Question = (answer: PurchaseCallback) => void;

/** Third link of `PaymentsManager`: closes what the game has given, and finds what was paid for but never given. */
export class PaymentsDelivery extends PaymentsLedger {
  static readonly CONSUME_TIMEOUT = '3 minutes';

  /** By payment id: when the game was handed a purchase that it has not consumed yet. */
  readonly unconsumed = new Map<string, number>();
  purchasePlayer?: ConnectorActionPlayer;
  restorePlayer?: ConnectorActionPlayer;
  readonly restoreThrottled = timeredThrottle(THROTTLE_MS, () => this.restore());

  isPurchaseRunning(): boolean {
    return this.purchasePlayer?.isRunning() ?? false;
  }

  isRestoreRunning(): boolean {
    return this.restorePlayer?.isRunning() ?? false;
  }

  isPageBusy(): boolean {
    const { platform, ads } = connector;
    return platform.isPageHidden() || ads.isRewardedPlaying || ads.isInterstitialPlaying;
  }

  // Consumption

  markUnconsumed({ paymentId }: PurchaseRecord): void {
    if (paymentId) this.unconsumed.set(paymentId, Date.now());
  }

  /** While it holds, no restore runs: the store would offer the purchase that the game is just giving. */
  hasUnconsumed(): boolean {
    const timeoutMs = parseInterval(PaymentsDelivery.CONSUME_TIMEOUT);
    for (const [paymentId, time] of this.unconsumed) {
      // Either way: a clock that is set back must not hold back restores until it has caught up.
      if (Math.abs(Date.now() - time) > timeoutMs) this.unconsumed.delete(paymentId);
    }
    return this.unconsumed.size > 0;
  }

  /** Call it once the reward is stored: from here on the purchase is never delivered again. */
  consume(purchase: PurchaseRecord, callback?: (result?: ConsumeResult) => void): void {
    const wasRestored = purchase.restore;
    this.markUnconsumed(purchase);
    this._consumeInner(purchase, (code) => {
      this.unconsumed.delete(purchase.paymentId ?? '');
      if (code === CODE_SUCCEED) {
        const result = { purchase, product: this.getLocalizedProduct(purchase.productId) };
        this.trigger('consume', result);
        callback?.(result);
      } else {
        this.trigger('error:consume', code);
        callback?.();
      }
      // The store tells of one purchase at a time.
      if (wasRestored) this.restoreThrottled();
    });
  }

  _consumeInner(purchase: PurchaseRecord, callback: (code: PaymentCode) => void): void {
    const plugin = this.getStore(purchase);
    purchase.state = purchase.restore ? CONSUMED_STATES.restored : CONSUMED_STATES.bought;
    delete purchase.restore;
    this.markConsumed(purchase);
    const type = plugin.getProduct(purchase.productId)?.type;
    if (type === 'nonConsumable' && connector.platform.oneOf(SOURCES.SAMSUNG))
      callback(ERRORS.CONSUME.UNKNOWN);
    else plugin.consume(purchase, once(callback));
    if (type !== 'subscription' && !plugin.isServerValidated()) this.register(purchase);
  }

  /** Enters a store's purchase in the books of the payments server. */
  private register(purchase: PurchaseRecord): void {
    const { payApiURL, norest } = connector.config;
    if (!payApiURL || norest) return;
    const payload = { ...purchase.payload };
    if (purchase.method === PLUGIN_IDS.IAP) delete payload.receipt;
    ConnectorRestClient.post(
      `/payments/add/${encodeURIComponent(connector.info.source)}/${encodeUserId()}`,
      { purchase: { ...purchase, payload }, version: 2 },
      undefined,
      ({ status }) => this.trigger('stream:error', `Error adding payments ${status} ${nameForLog(purchase)}`),
    );
  }

  // Restore

  restore(callback?: RestoreCallback): void {
    // The shop can connect before the game listens. A purchase handed to nobody would be held back for minutes.
    const isAwaited = callback || this.bindings.restore?.length;
    const questions = this.listStoresToAsk().flatMap((store) => this.listQuestions(store));
    if (!isAwaited || !questions.length || this.isPageBusy()) callback?.();
    else this._restoreInner((answer) => askInTurn(questions, answer), callback);
  }

  /** A store knows its customers by itself; the payments server knows them by the id under which they have paid. */
  private listQuestions(store: Payments): Question[] {
    const guests = store.isServerValidated() ? this.listFormerGuests(store) : [];
    return [undefined, ...guests].map((guestId) => (answer) => store.restore(answer, guestId));
  }

  private listStoresToAsk(): Payments[] {
    const { plugin } = this;
    // The host tells of all connections alike: a former store's would be taken for that of the new one.
    if (plugin.isConnecting()) return [];
    const own = this.isConnected() && plugin.isRestoreAvailable() ? [plugin] : [];
    return [...own, ...this.listFormerStores()];
  }

  restorePurchase(purchase: PurchaseRecord): void {
    if (this.isConnected()) this._restoreInner((answer) => answer(CODE_SUCCEED, purchase));
  }

  /** For a purchase that has succeeded after its caller was told that it failed. */
  restoreLatePurchase(purchase: PurchaseRecord): void {
    const restoreNow = () => {
      // A scheduled restore may have been quicker than the store's answer.
      if (!this.isPurchaseConsumed(purchase)) this.restorePurchase(purchase);
    };
    if (this.plugin.isPaymentIdStable()) connector.timeouts.setTimeout(restoreNow, 0);
    this.restoreSoon();
  }

  restoreSoon(): void {
    this.runAfter(RESTORE_SOON_DELAYS, this.restoreThrottled);
  }

  restoreCompletedTransactions(callback: TransactionsCallback): void {
    this.plugin.restoreCompletedTransactions(callback);
  }

  stopRestorePlayer(): void {
    this.restorePlayer?.stop();
    this.restorePlayer = undefined;
  }

  /** Delivers one purchase at most. */
  _restoreInner(source: (answer: PurchaseCallback) => void, callback?: RestoreCallback): void {
    if (this.isRestoreRunning() || this.isDelivering()) {
      callback?.();
      return;
    }
    let purchase: PurchaseRecord;
    const find: Step = (next, fail) =>
      source((code, found) => {
        if (code !== CODE_SUCCEED || !found) return fail();
        purchase = { ...found, restore: true };
        console.log('[connector] Restore purchase', nameForLog(purchase));
        next();
      });
    // Store and server take their time. A purchase begun meanwhile may be the very one that they tell of, and a card
    // payment has one poll for validations, which a second one would take from it.
    const giveWay: Step = (next, fail) => {
      if (!this.isDelivering()) return next();
      this.restoreSoon();
      fail();
    };
    const check: Step = (next, fail) => {
      const discard = () => {
        this.consume(purchase);
        fail();
      };
      if (this.isPurchaseConsumed(purchase)) return discard();
      // Another store's validator would reject it for good.
      this.getStore(purchase).validate(purchase, (code) => {
        if (code === CODE_SUCCEED) next();
        else if (code === CODE_FAILED) discard();
        else fail();
      });
    };
    const merge: Step = (next, fail) => {
      if (this.isPurchaseConsumed(purchase)) {
        this.restoreSoon();
        return fail();
      }
      const pendingMatch = this.describePendingMatch(purchase);
      const entry = this.findPendingPurchaseContext(purchase);
      // Bound from here on: the next purchase of the same product must neither take nor remove it.
      if (entry) this.attachPendingPaymentId(entry, purchase);
      purchase = { ...(entry && { context: entry.context, time: entry.time }), ...purchase, pendingMatch };
      next();
    };

    this.restorePlayer = new ConnectorActionPlayer({
      actions: [find, giveWay, check, giveWay, merge],
      actionTimeout: parseInterval(RESTORE_STEP_TIMEOUT),
    });
    this.restorePlayer.onFailure(() => callback?.());
    this.restorePlayer.play(() => {
      this.markUnconsumed(purchase);
      this.trigger('restore', purchase);
      this.logPurchase(purchase);
      callback?.(purchase);
    });
  }

  private isDelivering(): boolean {
    return this.isPurchaseRunning() || this.hasUnconsumed();
  }

  /** On the timers that stand still while the app is paused. */
  protected runAfter(delays: string[], run: () => void): void {
    for (const delay of delays) connector.timeouts.setTimeout(run, parseInterval(delay));
  }
}

/** The answer is the first that brings a purchase, or else the last. */
function askInTurn([ask, ...others]: Question[], answer: PurchaseCallback): void {
  ask!((code, found) => {
    if (code === CODE_SUCCEED || !others.length) answer(code, found);
    else askInTurn(others, answer);
  });
}
