import { ConnectorRestClient } from '../../core/ConnectorRestClient';
import { connector } from '../../core/connector';
import { CODE_CANCELLED, CODE_FAILED, CODE_PENDING, CODE_SUCCEED } from '../../core/constants';
import { ERRORS } from '../../core/errors';
import { isRecord, parseInterval } from '../../core/utils/values';
import { Payments, type PurchaseCallback } from '../Payments';
import { findFinalId, isTmpPaymentId, readId } from '../paymentIds';
import type { PaymentCode, PurchaseRecord, PurchaseState, StoreProduct } from '../types';
import { Pinger, type PingerLimits } from './Pinger';

const VALIDATE_TIMEOUT = '3 minutes';
const CONSUME_RETRIES = 5;

type Step = 'validate' | 'consume' | 'restore';

/** A way to pay without a store: the payments server holds the payment, and the page asks it how things stand. */
export class RestPayments extends Payments {
  static readonly IsTmpPaymentId = isTmpPaymentId;

  readonly source: string;
  /** Pinger of the running purchase or validation. Each consumption has one of its own, which no next purchase ends. */
  purchasePinger?: Pinger;
  notifyActiveListener?: () => void;

  constructor(pluginName: string, { source = connector.info.source }: { source?: string } = {}) {
    super(pluginName);
    this.source = source;
  }

  override isServerValidated(): boolean {
    return true;
  }

  override purchase(product: StoreProduct, callback: PurchaseCallback): void {
    const purchase = this.createPurchase(undefined, product);
    this.startPurchasePinger(purchase, callback, { timeoutCode: ERRORS.PURCHASE.TIMEOUT });
    this.purchaseOpen(product, callback);
  }

  /** Hook: opens the page on which the player pays. */
  purchaseOpen(_product: StoreProduct, callback: PurchaseCallback): void {
    callback(CODE_FAILED);
  }

  override restore(callback: PurchaseCallback, guestId?: string): void {
    const userId = guestId ?? String(connector.platform.getUserID());
    const take = (answer?: unknown) => {
      const { productId, paymentId, payload } = isRecord(answer) ? answer : ({} as Record<string, unknown>);
      const product = this.getProduct(readId(productId));
      const id = readId(paymentId);
      if (!product || !id) return callback(CODE_FAILED);
      const purchase = this.createPurchase(id, product, isRecord(payload) ? payload : undefined);
      callback(CODE_SUCCEED, { ...purchase, userId });
    };
    const body = { version: 3, method: this.pluginName };
    ConnectorRestClient.post(this.getPath('restore', userId), body, take, () => take());
  }

  override validate(purchase: PurchaseRecord, callback: PurchaseCallback): void {
    this.startPurchasePinger(purchase, callback, {
      timeout: parseInterval(VALIDATE_TIMEOUT),
      timeoutCode: CODE_CANCELLED,
    });
  }

  override consume(purchase: PurchaseRecord, callback: (code: PaymentCode) => void): void {
    const finish = (code: PaymentCode) => callback(code === CODE_SUCCEED ? code : ERRORS.CONSUME.UNKNOWN);
    this.createPinger('consume', purchase, finish, { attempts: CONSUME_RETRIES }).start();
  }

  startPurchasePinger(purchase: PurchaseRecord, callback: PurchaseCallback, limits: PingerLimits): void {
    this.stopPurchasePinger();
    this.purchasePinger = this.createPinger('validate', purchase, callback, limits);
    this.purchasePinger.start();
  }

  stopPurchasePinger(): void {
    this.purchasePinger?.stop();
    this.purchasePinger = undefined;
  }

  /** Once, at the player's next touch or key. */
  setNotifyActiveListener(listener?: () => void): void {
    this.notifyActiveListener = listener;
  }

  override notifyActive(): void {
    const listener = this.notifyActiveListener;
    if (!listener) return;
    console.log('Payments notifyActive');
    this.setNotifyActiveListener();
    listener();
  }

  /** A new step of the purchase ends whatever the last one has left running. */
  override setPurchaseState(state?: PurchaseState): void {
    if (state === this.purchaseState) return;
    super.setPurchaseState(state);
    this.stopPurchaseActions();
  }

  stopPurchaseActions(): void {
    this.stopPurchasePinger();
    this.setNotifyActiveListener();
  }

  /** Repeats the step until the server says "ok". */
  private createPinger(
    step: Step,
    purchase: PurchaseRecord,
    callback: PurchaseCallback,
    limits: PingerLimits,
  ): Pinger {
    const path = this.getPath(step, purchase.userId);
    return new Pinger({
      ...limits,
      action: (answer) =>
        ConnectorRestClient.post(path, { purchase, version: 5 }, (reply) =>
          isRecord(reply) && reply.code === 'ok' ? answer(CODE_SUCCEED, reply.data) : answer(CODE_PENDING),
        ),
      callback: (code, data) => {
        const serversId = isRecord(data) && readId(data.paymentId);
        if (serversId && !findFinalId(purchase)) purchase.paymentId = serversId;
        callback(code, purchase);
      },
    });
  }

  /** The server holds a payment for the id under which it was begun, though the player may have signed in since. */
  private getPath(step: Step, userId: string): string {
    return `/payments/${step}/${encodeURIComponent(this.source)}/${encodeURIComponent(userId)}`;
  }
}
