/*
 * Passes conversions, purchases and ad revenue to the host's Adjust plugin by native calls.
 * `create` checks the source, has the table fetched or taken from the global one, picks the part
 * for this source and hands over a logger only if that part has a purchase token. The logger then
 * takes its event and purchase tokens from this one table, while ad revenue needs none.
 */
import { connector } from '../../core/connector';
import { SOURCES } from '../../core/constants';
import { describeSafely } from '../../core/platform/secrets';
import { REMOTE_PREFIX } from '../../core/start/loadConfig';
import { waitNoMore } from '../../core/utils/callbacks';
import { isRecord, isText } from '../../core/utils/values';
import type { AdjustTable } from './adjustTable';
import type { AdDetails, Logger, PurchaseDetails } from './Logger';

const LOAD_LATEST_MS = 10000;
const ADJUST_SOURCES: readonly string[] = [SOURCES.ANDROID, SOURCES.AMAZON, SOURCES.IOS, SOURCES.MICROSOFT];

/** The host's attribution service. It knows an event only by its token. */
export class AdjustLogger implements Logger {
  readonly config = { lifetime: '180 days' };

  constructor(private readonly table: AdjustTable) {}

  /** Calls back only where the service applies, once its table is there. */
  static create(callback: (logger: AdjustLogger) => void): void {
    const { config, info } = connector;
    if (!ADJUST_SOURCES.includes(info.source)) return;
    loadTable((loaded) => {
      config.adjust = loaded;
      const own = loaded[info.source];
      // An entry for the source is used whole, with nothing merged from the outer table: if it
      // lacks `purchaseToken`, no logger is made, even when the outer table has one.
      const table: AdjustTable = isRecord(own) ? own : loaded;
      if (table.purchaseToken) callback(new AdjustLogger(table));
      else console.error('empty adjust config');
    });
  }

  trackEvent(name: string): void {
    // The table decides which conversions reach the service: a name without a token is dropped
    // silently.
    const eventToken = this.table.events?.[name];
    if (isText(eventToken)) connector.platform.callNative('AdjustPlugin.logEvent', { eventToken });
  }

  trackPurchase(_product: unknown, _purchase: unknown, details: PurchaseDetails): void {
    const { transactionId, price, currency } = details;
    const options = { eventToken: this.table.purchaseToken, transactionId, amount: price, currency };
    connector.platform.callNative('AdjustPlugin.logPurchase', options);
  }

  trackAdRevenue(_adType: string, revenue: number, { source }: AdDetails): void {
    connector.platform.callNative('AdjustPlugin.logAdRevenue', { revenue, source });
  }
}

function loadTable(callback: (table: AdjustTable) => void): void {
  const finish = (loaded?: unknown) => {
    // The event tokens stand under names that tell nothing, so they are left out as a whole.
    const shown = isRecord(loaded) ? Object.keys(loaded) : loaded;
    console.log(`loaded adjust config - ${describeSafely(shown)}`);
    if (!isRecord(loaded))
      console.log('[connector] Failed to load adjust config, falling back to local config');
    callback(isRecord(loaded) ? loaded : (globalThis.CONNECTOR_ADJUST ?? {}));
  };
  const address = findAddress();
  if (address) connector._loadConfig(address, waitNoMore(LOAD_LATEST_MS, finish));
  else finish();
}

function findAddress(): string | undefined {
  const { remoteConfigURL, payApiURL } = connector.config;
  const remote = globalThis.CONNECTOR_ADJUST?.remote;
  if (remote?.startsWith(REMOTE_PREFIX) && remoteConfigURL) return remote;
  // Only an undefined `remoteConfigURL` leads here. If one is set but the global table names no
  // remote address with the right prefix, nothing is fetched and the global table serves.
  return payApiURL && remoteConfigURL === undefined ? `${payApiURL}/adjust.json` : undefined;
}
