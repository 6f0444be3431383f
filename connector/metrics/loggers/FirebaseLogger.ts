/*
 * Hands conversions, purchases, ad impressions and the user id to the host's Firebase plugin. The
 * tracking methods end in one private queue, which appends to a shared list and asks for a send.
 * The sender empties that list into a single native call, so the events arrive in the order in
 * which they were tracked.
 */
import { connector } from '../../core/connector';
import { PLUGIN_IDS, SOURCES } from '../../core/constants';
import { accumulate } from '../../core/utils/callbacks';
import type { AdDetails, ConversionOptions, Logger, PurchaseDetails } from './Logger';

export type FirebaseCall =
  { method: 'logEvent'; name: string; data: object } | { method: 'setUserID'; id: string | undefined };

const MAX_NAME_LENGTH = 40;
const BATCH_MS = 1000;
const AD_PLATFORMS: Record<string, string> = {
  [PLUGIN_IDS.APP_LOVIN]: 'appLovin',
  [PLUGIN_IDS.YANDEX_APP_ADS]: 'yandex',
};

/** The host's analytics. Calls cross the bridge together, once a second at most. */
export class FirebaseLogger implements Logger {
  readonly config = { lifetime: '180 days' };
  private readonly calls: FirebaseCall[] = [];
  private readonly sendSoon = accumulate(BATCH_MS, () => {
    // `splice(0)` takes all calls out and leaves the same array empty, so nothing is sent twice
    // and later calls gather for the next batch.
    connector.platform.callNative('FirebasePlugin.sendBatch', { batch: this.calls.splice(0) });
  });

  constructor() {
    // The field initialisers have run by now, so the list and the sender exist. Queued here, the
    // id stands ahead of every event in the first batch.
    this.trackUserId();
  }

  static isApplicable(): boolean {
    const sources: string[] = [SOURCES.AMAZON, SOURCES.ANDROID, SOURCES.IOS];
    return sources.includes(connector.info.source);
  }

  trackEvent(name: string, data: ConversionOptions): void {
    if (name.length > MAX_NAME_LENGTH) {
      console.warn(
        `Invalid event name: ${name}!. It must be between 1 and 40 characters, and must be contain only alphanumerics, , - or spaces, starting with alphanumeric or _.`,
      );
    }
    this.queue({ method: 'logEvent', name, data });
  }

  trackPurchase(_product: unknown, _purchase: unknown, details: PurchaseDetails): void {
    const { currency, price, transactionId } = details;
    this.trackEvent('purchase', { currency, value: price, transaction_id: transactionId });
  }

  trackAdRevenue(adType: string, value: number, { source = '' }: AdDetails): void {
    // That network reports its impressions to the same service itself.
    if (source === PLUGIN_IDS.AD_MOB) return;
    // A plugin without an entry in the table is reported under its own id.
    const platform = AD_PLATFORMS[source] ?? source;
    this.trackEvent('ad_impression', { ad_platform: platform, ad_format: adType, value, currency: 'USD' });
  }

  trackUserId(): void {
    this.queue({ method: 'setUserID', id: connector.platform.getUserID() });
  }

  private queue(call: FirebaseCall): void {
    this.calls.push(call);
    this.sendSoon();
  }
}
