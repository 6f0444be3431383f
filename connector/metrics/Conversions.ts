/*
 * Hands events, purchases, ad revenue, user ids and consents to a map of loggers, filled in the
 * constructor and, for Adjust, by a callback. `trackEvent` picks its loggers by the caller's list,
 * `enabled` and the player's age, while `tell` serves the simpler reports and reaches no logger
 * while `enabled` is false.
 */
import { connector } from '../core/connector';
import { attempt } from '../core/utils/throwAsync';
import { isRecord, isText, parseInterval } from '../core/utils/values';
import type { PurchaseRecord, StoreProduct } from '../payments/types';
import { AdjustLogger } from './loggers/AdjustLogger';
import { ConversionsMetricsLogger } from './loggers/ConversionsMetricsLogger';
import { FirebaseLogger } from './loggers/FirebaseLogger';
import type { AdDetails, ConversionOptions, Logger, PurchaseDetails } from './loggers/Logger';
import { UETLogger } from './loggers/UETLogger';
import { DAY_MS } from './Metrics';

export type { AdDetails, PurchaseDetails };

/** The key of the maker's own logger. */
const OWN = 'metrics';

/** Tells the analytics services what a player is worth. One that throws keeps neither the others nor the caller from going on. */
export class Conversions {
  readonly loggers: Record<string, Logger> = { [OWN]: new ConversionsMetricsLogger() };
  /** While false, only the maker's own metrics hear of anything. */
  enabled = !connector.info.isGoogleTestDevice;

  constructor() {
    if (UETLogger.isApplicable()) this.loggers.uet = new UETLogger();
    // `trackEvent` and `tell` read the map at each call, so this logger takes part from the moment
    // its callback runs.
    AdjustLogger.create((logger) => {
      this.loggers.adjust = logger;
    });
    if (FirebaseLogger.isApplicable()) this.loggers.firebase = new FirebaseLogger();
  }

  trackEvent(name: string, given: object | number = {}): void {
    if (!name) {
      console.error('analytics logEvent: empty name');
      return;
    }
    const options = (typeof given === 'number' ? { value: given } : given) as ConversionOptions;
    // Whole days only: with a lifetime of one day the age stays 0 for 24 hours, then equals the
    // limit, and the logger hears no more.
    const ageMs = connector._metrics.getDaysSinceRegistration() * DAY_MS;
    const nicknames = options.nickname ? options.nickname.split(',') : [];
    for (const [key, logger] of Object.entries(this.loggers)) {
      const isWanted = (options.loggers?.includes(key) ?? true) && (this.enabled || key === OWN);
      if (!isWanted || ageMs >= findLifetimeMs(key, logger, options)) continue;
      // The own logger gets the plain name only. For the others a nickname of
      // `'d180a_visit,d7a_visit'` adds two more calls with the same options.
      for (const each of key === OWN ? [name] : [name, ...nicknames])
        attempt(() => logger.trackEvent?.(each, options));
    }
  }

  trackPurchase(product: StoreProduct, purchase: PurchaseRecord, details: PurchaseDetails = {}): void {
    this.tell((logger) => logger.trackPurchase?.(product, purchase, details));
  }

  trackAdRevenue(adType: string, valueUSD: number, details: AdDetails = {}): void {
    this.tell((logger) => logger.trackAdRevenue?.(adType, valueUSD, details));
  }

  trackUserId(): void {
    this.tell((logger) => logger.trackUserId?.());
  }

  setEnabled(isEnabled: boolean): void {
    this.enabled = isEnabled;
  }

  /** By the loggers' keys. */
  setConsent(consents: Record<string, unknown>): void {
    // `enabled` is not asked here, and a key without a logger is passed over.
    for (const [key, consent] of Object.entries(consents))
      attempt(() => this.loggers[key]?.setConsent?.(consent));
  }

  private tell(call: (logger: Logger) => void): void {
    if (!this.enabled) return;
    for (const logger of Object.values(this.loggers)) attempt(() => call(logger));
  }
}

/**
 * The nearest text wins: the event's options for this logger, then its options for all, then the
 * logger's own setting. Without one the event never expires.
 */
function findLifetimeMs(key: string, logger: Logger, options: ConversionOptions): number {
  const own = options[key];
  const lifetime = [isRecord(own) && own.lifetime, options.lifetime, logger.config.lifetime].find(isText);
  return lifetime ? parseInterval(lifetime) : Infinity;
}
