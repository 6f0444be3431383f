import { ConnectorRestClient } from '../../core/ConnectorRestClient';
import { connector } from '../../core/connector';
import { CODE_FAILED, CODE_PENDING, CODE_SUCCEED, PLUGIN_IDS, SOURCES } from '../../core/constants';
import { CountryManager } from '../../core/environment/CountryManager';
import { ERRORS } from '../../core/errors';
import { isRecord, parseInterval } from '../../core/utils/values';
import { encodeUserId, type PurchaseCallback, type PurchaseOptions } from '../Payments';
import { nameForLog, readId } from '../paymentIds';
import type { PaymentCode, PurchaseRecord, StoreProduct } from '../types';
import { Pinger } from './Pinger';
import { RestPayments } from './RestPayments';

const CHANNEL = 'YooKassaPayments';
const EMAIL_PARAMETER = 'receipt.customer.email';
const PAID: unknown[] = ['waiting_for_capture', 'succeeded'];
const WIDGET_FAILED: unknown[] = ['initialize_error', 'fail'];
const WIDGET_FINISHED: unknown[] = ['finished', 'success'];

interface PaymentAnswer {
  error?: unknown;
  parameter?: unknown;
  payment?: {
    paymentId?: unknown;
    /** The payment service's word. */
    status?: unknown;
    /** The widget's. */
    purchaseState?: unknown;
    confirmation?: { confirmation_token?: unknown };
  };
}

/** Card payments in roubles: the server creates the payment, the host shows its widget, the page asks how it went. */
export class YooKassaPayments extends RestPayments {
  static readonly WAIT_PURCHASE_STATE_TIMEOUT = '2 seconds';
  static readonly WAIT_SUCCEEDED_TIMEOUT = '60 seconds';
  /** Shows the widget where there is no host, and returns what takes it away. Only the script for the web has it. */
  static openFrame?: (address: string, onClosed: () => void) => () => void;

  statusPinger?: Pinger<PaymentCode>;
  onWidgetClosedListener?: () => void;
  /** The purchase that the player still waits for. */
  private wanted?: PurchaseRecord;
  private closeFrame?: () => void;

  constructor() {
    super(PLUGIN_IDS.YOOKASSA);
  }

  static isAppropriate(): boolean {
    const { platform, _countryManager } = connector;
    const isInRussia = _countryManager.country === CountryManager.RU;
    return (
      platform.oneOf(SOURCES.OMBRISK) || (isInRussia && platform.oneOf(SOURCES.ANDROID, SOURCES.VANDREL))
    );
  }

  override onCreated(): void {
    connector.platform.subscribeNative(CHANNEL, (name) => this.onNativeEvent(name));
  }

  override onRemoved(): void {
    connector.platform.unsubscribeNative(CHANNEL);
  }

  onNativeEvent(name: string): void {
    if (name === 'widgetClosed') this.onWidgetClosed();
  }

  override getDefaultCurrency(): string {
    return CountryManager.RUB;
  }

  override purchase(
    product: StoreProduct,
    callback: PurchaseCallback,
    { email, onCreated }: PurchaseOptions = {},
  ): void {
    if (product.type === 'subscription') {
      callback(ERRORS.PURCHASE.UNKNOWN);
      return;
    }
    const purchase = this.createPurchase(undefined, product);
    this.wanted = purchase;
    console.log(`YooKassaPayments.create ${nameForLog(purchase)}`);
    ConnectorRestClient.post(
      '/yookassapayments/create',
      { purchase, email, merchantCustomerId: createCustomerId(email), version: 2 },
      (answer) => this.onPaymentCreated(purchase, readAnswer(answer), callback, onCreated),
      () => callback(CODE_FAILED),
    );
  }

  private onPaymentCreated(
    purchase: PurchaseRecord,
    { error, parameter, payment }: PaymentAnswer,
    callback: PurchaseCallback,
    onCreated?: PurchaseOptions['onCreated'],
  ): void {
    const { CANCEL, INVALID_EMAIL, UNKNOWN } = ERRORS.PURCHASE;
    if (error && parameter === EMAIL_PARAMETER) {
      callback(INVALID_EMAIL);
      return;
    }
    if (error || !payment) {
      // Only the code of an error record: its description may quote the player's address.
      const problem = JSON.stringify((isRecord(error) ? (error.code ?? 'error') : error) || 'empty payment');
      this.trigger('stream:error', `YooKassaPayments.purchase productId:${purchase.productId} ${problem}`);
      callback(UNKNOWN);
      return;
    }
    purchase.paymentId = readId(payment.paymentId);
    onCreated?.(purchase);
    if (PAID.includes(payment.status)) callback(CODE_SUCCEED, purchase);
    else if (payment.status === 'canceled') callback(CANCEL);
    else if (payment.status !== 'pending' || !purchase.paymentId) callback(UNKNOWN);
    // The player has given up meanwhile, and must not be asked for money now.
    else if (purchase !== this.wanted) callback(CANCEL);
    else this.openWidget(purchase, readId(payment.confirmation?.confirmation_token) ?? '', callback);
  }

  /** Where the widget leads at its end; that page leads back into the app. */
  getFinishUrl({ paymentId }: PurchaseRecord): string {
    const { payApiURL, projectId, debugMode } = connector.config;
    const query = new URLSearchParams();
    if (connector.info.isNative) query.set('app_link', `vandrel://${projectId}${debugMode ? 'staging' : ''}`);
    if (paymentId) query.set('paymentId', paymentId);
    const page = `${payApiURL}/yookassapayments/finish/${encodeUserId()}`;
    return String(query) ? `${page}?${query}` : page;
  }

  getWidgetUrl(purchase: PurchaseRecord, token: string): string {
    const query = new URLSearchParams({
      confirmation_token: token,
      payment_id: purchase.paymentId ?? '',
      finish_url: this.getFinishUrl(purchase),
      modal: String(connector.platform.oneOf(SOURCES.VANDREL, SOURCES.OMBRISK, SOURCES.TEST)),
    });
    return `${connector.calcBaseUrl()}res/yookassa/yookassa-widget.html?${query}`;
  }

  openWidget(purchase: PurchaseRecord, token: string, callback: PurchaseCallback): void {
    this.onWidgetClosedListener = () => {
      console.log(`YooKassaPayments.onWidgetClosedListener - ${this.purchaseState}`);
      if (this.purchaseState === 'purchase') this.startStatusPinger(purchase, callback);
    };
    // The host's event can get lost, but whoever touches the game has left the widget.
    this.setNotifyActiveListener(() => this.onWidgetClosed());
    const { platform } = connector;
    const widgetUrl = this.getWidgetUrl(purchase, token);
    if (platform.oneOf(SOURCES.ANDROID)) platform.callNative('YooKassaPlugin.openWidget', { widgetUrl });
    else this.closeFrame = YooKassaPayments.openFrame?.(widgetUrl, () => this.onWidgetClosed());
  }

  onWidgetClosed(): void {
    const listener = this.onWidgetClosedListener;
    this.onWidgetClosedListener = undefined;
    listener?.();
  }

  startStatusPinger(purchase: PurchaseRecord, callback: PurchaseCallback): void {
    this.stopStatusPinger();
    const path = `/yookassapayments/get/${encodeURIComponent(purchase.paymentId ?? '')}`;
    const widgetDueTime = Date.now() + parseInterval(YooKassaPayments.WAIT_PURCHASE_STATE_TIMEOUT);
    this.statusPinger = new Pinger<PaymentCode>({
      timeout: parseInterval(YooKassaPayments.WAIT_SUCCEEDED_TIMEOUT),
      action: (answer) => {
        console.log(`YooKassaPayments.statusCheck: ${purchase.paymentId}`);
        ConnectorRestClient.get(path, {}, (reply) => {
          const status = readAnswer(reply);
          if (PAID.includes(status.payment?.status)) return answer(CODE_SUCCEED);
          const failure = findFailure(status);
          if (failure) return answer(CODE_FAILED, failure);
          const isFinished = WIDGET_FINISHED.includes(status.payment?.purchaseState);
          if (!status.payment || isFinished || Date.now() < widgetDueTime) return answer(CODE_PENDING);
          // Closed without a word, it was left unpaid. Should the bank know better, the payment comes as a restore.
          console.log('YooKassaPayments.statusCheck wait purchaseState timeout');
          connector._paymentsManager.restoreSoon();
          answer(CODE_FAILED, ERRORS.PURCHASE.CANCEL);
        });
      },
      callback: (code, failure) => callback(failure ?? code, purchase),
    });
    this.statusPinger.start();
  }

  stopStatusPinger(): void {
    this.statusPinger?.stop();
    this.statusPinger = undefined;
  }

  override stopPurchaseActions(): void {
    super.stopPurchaseActions();
    this.stopStatusPinger();
    this.onWidgetClosedListener = undefined;
    this.wanted = undefined;
    this.closeFrame?.();
    this.closeFrame = undefined;
  }
}

function readAnswer(answer: unknown): PaymentAnswer {
  return isRecord(answer) ? answer : {};
}

/** The error of a payment that will never be paid. Undefined while the bank may still answer. */
function findFailure({ error, payment }: PaymentAnswer): PaymentCode | undefined {
  if (payment?.status === 'canceled' || payment?.purchaseState === 'cancel') return ERRORS.PURCHASE.CANCEL;
  return error || WIDGET_FAILED.includes(payment?.purchaseState) ? ERRORS.PURCHASE.UNKNOWN : undefined;
}

/** The service remembers cards under it, so a player who cannot be told from others has none. */
function createCustomerId(email?: string): string | undefined {
  const { platform, info } = connector;
  if (platform.withTmpID() && !info.deviceID) return undefined;
  return `${platform.getUserID()}_${info.deviceID ?? ''}_${email}`;
}
