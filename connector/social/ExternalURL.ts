import { connector } from '../core/connector';
import type { Payload } from '../core/platform/Platform';
import { isRecord, isTextList } from '../core/utils/values';
import type { MetricParameters } from '../metrics/EventQueue';

export interface TrackingOptions {
  /** The promoted game. */
  to?: string;
  /** At most once for this promotion, game and `onceId`. */
  once?: boolean;
  onceId?: string;
  itemId?: string;
}

/** Where a player came from, and their payer bracket there. */
export interface Origin {
  from: unknown;
  fromPayerTier?: unknown;
}

/** Values that follow the player from device to device. */
interface TrackerStorage {
  load(key: string): unknown;
  save(key: string, value: unknown): void;
  getInfo(): Record<string, unknown>;
  remove(key: string): void;
}

interface EventLogger {
  logEvent(name: string, parameters?: MetricParameters): void;
}

const TRACKER_SUFFIX = '_tracker';
const LOGGED_KEY = 'promo_events_source';
/** A promotion's name comes from outside, and becomes part of a key and of event names. */
const PROMO_NAME = /^[a-z][a-z0-9_]*$/;

/** Leads players to the maker's other games, and counts who goes, who comes, and what those who came spend. */
export class ExternalURL {
  private storage?: TrackerStorage;
  private getPayerTier?: () => number;
  private metrics?: EventLogger;

  initialize(storage: TrackerStorage, getPayerTier: () => number, metrics?: EventLogger): void {
    this.storage = storage;
    this.getPayerTier = getPayerTier;
    this.metrics = metrics;
    connector.platform.parsePayload((payload) => this.noteArrival(payload ?? {}));
    connector.payments.on('purchase', ({ purchase }) => {
      for (const { promo, from, payerTier } of this.listTrackers()) {
        if (payerTier === undefined) continue;
        this.onPurchase(promo, { from, fromPayerTier: payerTier, value: purchase.realPrice });
      }
    });
  }

  isExternalURLAllowed(): boolean {
    return connector.platform.canSwitchGame();
  }

  open(address: string, payload?: unknown, callback?: (code: unknown) => void): void {
    connector.platform.switchGame(address, payload, callback);
  }

  createTrackingPayload(promo: string, data?: Payload, payerTier?: unknown): Payload {
    return { ...data, promo, from: connector.config.projectId, payerTier };
  }

  /** Another player has signed in. */
  reset(): void {
    for (const { promo } of this.listTrackers()) this.storage?.remove(promo + TRACKER_SUFFIX);
    this.storage?.remove(LOGGED_KEY);
  }

  onAvailable(promo: string, options?: TrackingOptions): void {
    this.logSourceEvent('available', promo, options);
  }

  onShown(promo: string, options?: TrackingOptions): void {
    this.logSourceEvent('shown', promo, options);
  }

  onLaunch(promo: string, options?: TrackingOptions): void {
    this.logSourceEvent('firstlaunch', promo, options);
  }

  onArrive(promo: string, { from, fromPayerTier }: Origin): void {
    const tier = fromPayerTier === undefined ? '' : `_${fromPayerTier}`;
    this.log(`${promo}_arrive${tier}`, { itemId: from });
  }

  onPurchase(promo: string, sale: Origin & { value: number; productId?: string }): void {
    const { from, fromPayerTier, value, productId } = sale;
    this.log(`${promo}_pay_${fromPayerTier}_${this.getPayerTier?.()}`, { value, itemId: from });
    if (!productId) return;
    const itemId = connector._paymentsManager.getPlugin()?.getProduct(productId)?.itemId ?? productId;
    this.log(`${promo}_product-${itemId}`, { value, itemId: from });
  }

  private noteArrival({ promo, from, payerTier }: Payload): void {
    if (typeof promo !== 'string' || !PROMO_NAME.test(promo) || !from) return;
    if (this.listTrackers().some((tracker) => tracker.promo === promo && tracker.from === from)) return;
    this.storage?.save(promo + TRACKER_SUFFIX, { from, payerTier });
    this.onArrive(promo, { from, fromPayerTier: payerTier ?? undefined });
  }

  private listTrackers(): { promo: string; from: unknown; payerTier: unknown }[] {
    return Object.entries(this.storage?.getInfo() ?? {}).flatMap(([key, record]) => {
      if (!key.endsWith(TRACKER_SUFFIX) || !isRecord(record) || !record.from) return [];
      const promo = key.slice(0, -TRACKER_SUFFIX.length);
      return [{ promo, from: record.from, payerTier: record.payerTier ?? undefined }];
    });
  }

  private logSourceEvent(kind: string, promo: string, options: TrackingOptions = {}): void {
    const { to, once, onceId, itemId } = options;
    if (once) {
      const stored = this.storage?.load(LOGGED_KEY);
      const logged = isRecord(stored) ? stored : {};
      const key = JSON.stringify([promo, to, onceId]);
      const entry = logged[key];
      const kinds = isTextList(entry) ? entry : [];
      if (kinds.includes(kind)) return;
      this.storage?.save(LOGGED_KEY, { ...logged, [key]: [...kinds, kind] });
    }
    this.log(`${promo}_${kind}-${to}`, itemId === undefined ? undefined : { itemId });
  }

  private log(name: string, parameters?: MetricParameters): void {
    (this.metrics ?? connector.metrics).logEvent(name, parameters);
  }
}
